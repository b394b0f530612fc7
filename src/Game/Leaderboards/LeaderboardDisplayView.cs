using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Leaderboards;

namespace Quillfern.Game.Leaderboards;

/// <summary>
/// Shows one leaderboard: the podium, and all other players in a list. While the player's own row is scrolled out of sight, a copy of it is
/// shown under the list.
/// </summary>
internal sealed class LeaderboardDisplayView : Node
{
    private const int ON_PODIUM = 3;
    private const float PIN_Y = -118, FALL = 113, ROOM = 94, FADE = 0.1f;

    /// <summary>The upper edge of the column titles, and their height. The list begins below them.</summary>
    private const float TOP = 213, TITLES = 32;
    private const float WIDTH = 1052, HEIGHT = 240;

    private readonly ScrollWell m_List = new();
    private readonly LeaderboardEntryView? m_Pinned;
    private readonly LeaderboardEntryView? m_Own;
    private bool m_IsInSight = true;

    /// <param name="board">The leaderboard, whose remaining time is shown.</param>
    /// <param name="players">All players of the leaderboard, or only the player and their friends.</param>
    /// <param name="icon">The picture of what is counted.</param>
    public LeaderboardDisplayView(Leaderboard board, IReadOnlyList<LeaderboardUser> players, string icon)
    {
        Position = new Vector2(182, -180);
        var rows = new Column { Spacing = 6, Padding = new Edges(10, 8, 4, 8), FillsAcross = true, Size = new Vector2(1008, 0), Anchor = Anchors.TopLeft };
        var onPodium = players.Take(ON_PODIUM).ToArray();
        foreach (var user in players.Skip(onPodium.Length))
        {
            var row = new LeaderboardEntryView(user, icon);
            rows.Add(row);
            if (LeaderboardEntryView.IsOwn(user)) m_Own = row;
        }
        m_List.Content.Add(rows);
        Add(new LeaderboardPodium(onPodium) { Y = 392 });
        Add(m_List);
        Add(ColumnTitles(board.Type));
        Add(new Row
        {
            Spacing = 10,
            Pivot = Anchors.Right,
            Position = new Vector2(520, -194),
            Content =
            {
                new Image("icons/clock", 42),
                new TimeLabel(() => TimeOf(board), TextLook.Faint, 24)
                { Name = "RemainingTime", MaxWidth = 226, Wraps = true, PrefersOneLine = true, LineHeight = 1.05f },
            },
        });
        LayList();
        if (players.Count == 0) Add(new Label(Text.Key("NOBODY_RANKED_YET"), TextLook.Faint, 30) { Y = m_List.Y, MaxWidth = WIDTH - 80 });
        if (m_Own is null) return;
        var own = players.Last(LeaderboardEntryView.IsOwn);
        Add(m_Pinned = new LeaderboardEntryView(own, icon, isPinned: true)
        {
            Name = "OwnPlace",
            Size = new Vector2(WIDTH, 84),
            Y = PIN_Y - FALL,
            Alpha = 0,
            Interactable = false,
        });
        m_List.View.Moved += _ => Pin();
    }

    protected override void OnStart() => this.ActionOnEndOfFrames(Pin, 2);

    /// <summary>Names what stands in the rows under the podium.</summary>
    private static Node ColumnTitles(string type)
    {
        var (name, score) = type switch
        {
            LeaderboardTypes.ALL_TIME => ("PLAYER", "CHIPS_WON"),
            LeaderboardTypes.COMMUNITY_POINTS => ("COMMUNITY", "COMMUNITY_POINTS"),
            LeaderboardTypes.COMMUNITY_POINTS_PERSONAL => ("PLAYER", "COMMUNITY_POINTS"),
            _ => ("PLAYER", "RINGS_WON"),
        };
        return new Node
        {
            Size = new Vector2(WIDTH, TITLES),
            Y = TOP - TITLES / 2,
            Content =
            {
                new Label(Text.Key(name), TextLook.Faint, 21) { Anchor = Anchors.Left, X = 200, MaxWidth = 380 },
                new Label(Text.Key(score), TextLook.Faint, 21) { Anchor = Anchors.Right, X = -70, MaxWidth = 380 },
            },
        };
    }

    private static Text TimeOf(Leaderboard board) => board.ResetTime < 1
        ? Text.Key("RUNS_FOR_EVER")
        : Text.Key(
            "REMAINING_TIME_X",
            ("TIME", Times.ShortFormatTimeForTimers(TimeManager.Instance.SecondsUntil(board.ResetTime))));

    /// <summary>Sets the height of the list. It is shorter while the player's own row is under it.</summary>
    private void LayList()
    {
        m_List.Size = new Vector2(WIDTH, m_IsInSight ? HEIGHT + ROOM : HEIGHT);
        m_List.Y = TOP - TITLES - m_List.Size.Y / 2;
    }

    private void Pin()
    {
        if (m_Pinned is null || m_Own is null || m_List.View.Shows(m_Own) == m_IsInSight) return;
        m_IsInSight = !m_IsInSight;
        LayList();
        m_Pinned.Interactable = !m_IsInSight;
        m_Pinned.TweenAlpha(m_IsInSight ? 0 : 1, FADE, Ease.Linear).Replacing();
        m_Pinned.TweenY(m_IsInSight ? PIN_Y - FALL : PIN_Y, FADE, m_IsInSight ? Ease.InQuad : Ease.OutQuad).Replacing();
    }
}
