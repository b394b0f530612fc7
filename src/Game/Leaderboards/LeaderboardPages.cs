using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Leaderboards;

namespace Quillfern.Game.Leaderboards;

/// <summary>
/// The categories on the left, and the chosen leaderboard beside them: for a week, a month or all time, with all players or only friends.
/// </summary>
internal sealed class LeaderboardPages : Node
{
    private const float TURN_SECONDS = 0.15f, STEP = 20;

    private readonly LeaderboardCategoriesView m_Categories;
    private readonly Toggle m_FriendsOnly;
    private readonly OptionsSlider m_Periods = new(420, Text.Key("THIS_WEEK"), Text.Key("THIS_MONTH"), Text.Key("ALL_TIME"))
    { Name = "Periods", Position = new Vector2(190, -374) };
    private Node? m_Shown;

    public LeaderboardPages(IReadOnlyList<Leaderboard> boards, LeaderboardToSee asked)
    {
        Stretch = 0;
        Add(m_Categories = new LeaderboardCategoriesView(boards) { Size = new Vector2(328, 776), Position = new Vector2(-532, -8) });
        Add(m_FriendsOnly = new Toggle(changed: _ => Show(-1), width: 116)
        {
            Name = "FriendsOnly",
            Position = new Vector2(-280, -374),
            Content =
            {
                new Label(Text.Key("FRIENDS_ONLY"), TextLook.DarkBold, 25)
                {
                    Anchor = Anchors.Right,
                    Pivot = Anchors.Left,
                    X = 14,
                    MaxWidth = 190,
                    Wraps = true,
                    LineHeight = 1.1f,
                },
            },
        });
        Add(m_Periods);
        m_Categories.Choose(asked);
        OfferPeriods(asked.Period);
        m_Categories.OnCategoryChanged += _ =>
        {
            var before = m_Periods.SelectedIndex;
            OfferPeriods(0);
            Show(before > 0 && m_Periods.SelectedIndex == 0 ? 1 : -1);
        };
        m_Periods.OnSelectedSliderOptionIndexChanged += period => Show(period == 0 ? 1 : -1);
        Show(-1);
    }

    /// <summary>Whether there is no leaderboard to choose.</summary>
    public bool IsEmpty => m_Categories.Chosen is null;

    /// <summary>The leaderboard that the player is looking at.</summary>
    public LeaderboardToSee Seen => m_Categories.Chosen?.Boards[m_Periods.SelectedIndex] is { } board
        ? new(board.ItemID, m_Periods.SelectedIndex) { Type = board.ItemID < 0 ? board.Type : "" }
        : new();

    /// <summary>Enables the periods for which there is a leaderboard. If the wanted period has none, the next one is chosen.</summary>
    private void OfferPeriods(int period)
    {
        if (m_Categories.Chosen is not { } chosen) return;
        for (var i = 0; i < chosen.Boards.Count; i++) m_Periods.SetOptionEnabled(i, chosen.Boards[i] is not null);
        while (chosen.Boards[period % chosen.Boards.Count] is null) period++;
        m_Periods.SetAsSelected(period % chosen.Boards.Count, animated: false, invokeOptionChangedEvents: false);
    }

    /// <summary>Shows the chosen leaderboard. The first one appears immediately.</summary>
    /// <param name="side">The direction in which the previous leaderboard slides out and the next one in: 1 to the right, -1 to the left.</param>
    private void Show(int side)
    {
        if (m_Categories.Chosen is not { } chosen || chosen.Boards[m_Periods.SelectedIndex] is not { } board) return;
        m_FriendsOnly.Active = !LeaderboardCategoriesView.IsAboutClubs(board);
        // After a look at the clubs, all players are shown again.
        if (!m_FriendsOnly.Active) m_FriendsOnly.Show(false);
        var before = m_Shown;
        Add(m_Shown = new LeaderboardDisplayView(board, m_FriendsOnly.IsOn ? board.Friends : board.Players, chosen.Icon));
        if (before is null) return;
        Tween.Kill(before);
        before.Interactable = false;
        before.TweenAlpha(0, TURN_SECONDS, Ease.Linear);
        before.TweenX(before.X + STEP * side, TURN_SECONDS, Ease.InQuad).OnComplete(before.Destroy);
        var rest = m_Shown.X;
        (m_Shown.X, m_Shown.Alpha) = (rest - STEP * side, 0);
        m_Shown.TweenX(rest, TURN_SECONDS, Ease.OutQuad).Delay(TURN_SECONDS);
        m_Shown.TweenAlpha(1, TURN_SECONDS, Ease.Linear).Delay(TURN_SECONDS);
    }
}
