using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Missions;
using Quillfern.Server.Missions;
using Quillfern.Server.Tables;

namespace Quillfern.Server.GiftCalendar;

/// <summary>A task that opens a door. All tasks are done at tables, and they repeat every week.</summary>
/// <param name="Title">The text key of the task.</param>
/// <param name="Target">How often the task has to be done; for tasks in units, how many prize units have to be won.</param>
/// <param name="Count">Returns how much a hand of the player counts.</param>
internal sealed record DoorTask(string Title, long Target, Func<PlayedHand, PlayerHand, long> Count)
{
    private DoorTask(string title, long target, string keyword)
        : this(title, target, (hand, player) => MissionCounts.Of(hand, player).GetValueOrDefault(keyword)) { }

    public static IReadOnlyList<DoorTask> All { get; } =
    [
        new("CALENDAR_PLAY_HANDS", 20, MissionKeywords.PLAY_HANDS),
        new("CALENDAR_WIN_HANDS", 5, MissionKeywords.WIN_HANDS),
        new("CALENDAR_WIN_CHIPS", 20, static (hand, player) => hand.IsForMoney && hand.Saloon != SaloonTypes.BLACKJACK ? player.Won : 0)
        { IsInUnits = true },
        new("CALENDAR_SEE_FLOPS", 10, MissionKeywords.SEE_FLOPS),
        new("CALENDAR_PLAY_BLACKJACK", 10, MissionKeywords.PLAY_BLACKJACK) { Game = MissionGroupType.Blackjack },
        new("CALENDAR_WIN_TWO_PAIRS", 1, MissionKeywords.WIN_TWO_PAIRS),
        new("CALENDAR_PLAY_TABLES", 3, static (_, _) => 1) { IsOncePerTable = true },
    ];

    /// <summary>The game to which the task's button leads. Most tasks can also be done in other games.</summary>
    public MissionGroupType Game { get; private init; } = MissionGroupType.CashGame;
    public bool IsInUnits { get; private init; }
    public bool IsOncePerTable { get; private init; }
}
