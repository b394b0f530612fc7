using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Leaderboards;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leaderboards;

namespace Quillfern.Game.Cups;

/// <summary>
/// Lists the players who have won the most rings of a table: the best three of the week, then the best three of the month. For the rings of
/// an event, the best of all time are shown instead of those of the month. A press opens the whole leaderboard.
/// </summary>
internal sealed class RingPoster : Node
{
    private const int ROWS = 3;
    private const float READ = 5, TURN = 0.15f, ROW = 50, FALL = 260;

    private static readonly (string Type, string Title)[] m_Periods =
    [
        (LeaderboardTypes.ITEM_WEEKLY, "BEST_OF_THE_WEEK"),
        (LeaderboardTypes.ITEM_MONTHLY, "MONTHLY_BEST"),
        (LeaderboardTypes.ITEM_ALL_TIME, "ALL_TIME_BEST"),
    ];

    private readonly Tournament m_Table;
    private readonly ItemData m_Ring;
    private readonly Frame m_Paper = new("ui/frame_sheet") { Name = "RingPoster", Size = new Vector2(336, 236) };
    private readonly Node m_Sheet;

    /// <summary>The index of the period that the poster shows now.</summary>
    private int m_Period;

    public RingPoster(Tournament table, ItemData ring)
    {
        (m_Table, m_Ring) = (table, ring);
        m_Sheet = new Node
        {
            Active = false,
            Content = { m_Paper, new PressArea(OpenLeaderboard) { Name = "RingLeaderboard", Size = m_Paper.Size } },
        };
        Add(m_Sheet);
        foreach (var x in (float[])[-148, 148]) m_Sheet.Add(new Image("wheel/pin", 26) { Position = new Vector2(x, 102) });
    }

    /// <summary>The end of the table's event, in server seconds; 0 if the table always stays.</summary>
    private long EventEnd => TournamentManager.EventOf(m_Table)?.Data.EndDate ?? (m_Table.LimitedTime ? m_Table.EndTime : 0);

    protected override void OnEnable()
    {
        var boards = LeaderboardManager.Instance;
        Hear(boards.Updated, Show);
        if (boards.CanFetchLeaderboardData) _ = boards.FetchLeaderboardData();
        Show();
    }

    /// <summary>Shows the latest lists. As long as nobody has won a ring, the poster stays hidden.</summary>
    private void Show()
    {
        var all = LeaderboardManager.Instance.GetLeaderboardsByItemID(m_Ring.ItemId);
        var unwanted = m_Ring.HasTag(ItemTags.SPECIAL_RING) ? LeaderboardTypes.ITEM_MONTHLY : LeaderboardTypes.ITEM_ALL_TIME;
        var shown = m_Periods.Index()
            .Where(period => period.Item.Type != unwanted && all.TryGetValue(period.Item.Type, out var board) && BestOf(board).Any())
            .Select(period => (period.Index, all[period.Item.Type])).ToArray();
        StopRoutines();
        var hasBest = shown.Length > 0;
        if (hasBest) Run(Turn(shown));
        if (hasBest == m_Sheet.Active) return;
        (m_Sheet.Active, m_Sheet.Y) = (hasBest, FALL);
        m_Sheet.TweenY(0, 0.4f, Ease.OutBack).Replacing();
    }

    private IEnumerator Turn((int Period, Leaderboard Board)[] shown)
    {
        for (var i = 0; ; i = (i + 1) % shown.Length)
        {
            Write(shown[i].Period, shown[i].Board);
            m_Paper.TweenScale(1, TURN, Ease.OutQuad).Replacing();
            yield return new Seconds(READ);
            if (shown.Length == 1) yield break;
            m_Paper.TweenScale(new Vector2(0, 1), TURN, Ease.InQuad);
            yield return new Seconds(TURN);
        }
    }

    private void OpenLeaderboard() => PopupManager.Instance.Show(new LeaderboardToSee(m_Ring.ItemId, m_Period));

    private void Write(int period, Leaderboard board)
    {
        m_Period = period;
        m_Paper.Clear();
        m_Paper.Add(new Label(Text.Key(m_Periods[period].Title), TextLook.DarkBold, 25)
        { Y = 92, MaxWidth = 260, Smallest = 16 });
        foreach (var (i, user) in BestOf(board).Index())
        {
            var y = 52 - i * ROW;
            m_Paper.Add(new Label($"{user.Rank}", TextLook.DarkBold, 26) { Position = new Vector2(-144, y) });
            m_Paper.Add(new Node { Position = new Vector2(-108, y), Content = { LeaderboardEntryView.PictureOf(user, 44, 34) } });
            m_Paper.Add(new Label(LeaderboardEntryView.NameOf(user), TextLook.DarkBold, 24)
            { Pivot = Anchors.Left, Position = new Vector2(-78, y), MaxWidth = 152 });
            m_Paper.Add(new Label(Amounts.Written(user.Score), TextLook.DarkBold, 26)
            {
                Pivot = Anchors.Right,
                Position = new Vector2(120, y),
                MaxWidth = 40,
            });
            // Without the ring, the number would look like that of cups.
            m_Paper.Add(new Image(m_Ring.Drawing, 30) { Position = new Vector2(139, y) });
        }
        // The list of all time doesn't end, but the ring can only be won until the event is over.
        var (end, ending) = board.ResetTime > 0 ? (board.ResetTime, "REMAINING_TIME_X") : (EventEnd, "EVENT_ENDS_IN_X");
        m_Paper.Add(new TimeLabel(() => Text.Key(ending, ("TIME", TimeUntil(end))), TextLook.Faint, 20) { Y = -94, MaxWidth = 312, Active = end > 0 });
    }

    private static string TimeUntil(long end) => Times.ShortFormatTimeForTimers(TimeManager.Instance.SecondsUntil(end));

    private static IEnumerable<LeaderboardUser> BestOf(Leaderboard board) => board.Players.Where(static user => user.Score > 0).Take(ROWS);
}
