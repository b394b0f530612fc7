using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;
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
        Add(m_FriendsOnly = new Toggle(changed: _ => Show(0), width: 116)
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
            OfferPeriods(0);
            Show(0);
        };
        m_Periods.OnSelectedSliderOptionIndexChanged += period => Show(period == 0 ? 1 : -1);
        Show(null);
    }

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
        m_Periods.Active = chosen.Boards.Count(static board => board is not null) > 1;
    }

    /// <param name="side">
    /// The direction in which the leaderboard slides in: 1 to the right, -1 to the left, 0 if it only fades in. Null: it appears
    /// immediately.
    /// </param>
    private void Show(int? side)
    {
        if (m_Categories.Chosen is not { } chosen || chosen.Boards[m_Periods.SelectedIndex] is not { } board) return;
        m_Shown?.Destroy();
        // The list of friends includes the player, so a list of one contains no friend.
        m_FriendsOnly.Active = board.Friends.Count > 1;
        Add(m_Shown = new LeaderboardDisplayView(board, m_FriendsOnly is { Active: true, IsOn: true } ? board.Friends : board.Players, chosen.Icon));
        if (side is null) return;
        var rest = m_Shown.X;
        (m_Shown.X, m_Shown.Alpha) = (rest - STEP * side.Value, 0);
        m_Shown.TweenX(rest, TURN_SECONDS, Ease.OutQuad);
        m_Shown.TweenAlpha(1, TURN_SECONDS, Ease.Linear);
    }
}
