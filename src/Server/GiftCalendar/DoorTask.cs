using Quillfern.Cards;
using Quillfern.Protocol.Catalogue;
using Quillfern.Protocol.Missions;
using Quillfern.Server.Tables;

namespace Quillfern.Server.GiftCalendar;

/// <summary>What is to be done for a door. All of them count at tables only, and come again each week.</summary>
/// <param name="Title">A key of the client's texts.</param>
/// <param name="Target">How often, or in prize units how much.</param>
/// <param name="Count">What a hand counts for.</param>
internal sealed record DoorTask(string Title, long Target, Func<PlayedHand, PlayerHand, long> Count)
{
    public static IReadOnlyList<DoorTask> All { get; } =
    [
        new("CALENDAR_PLAY_HANDS", 20, static (hand, _) => Poker(hand)),
        new("CALENDAR_WIN_HANDS", 5, static (hand, player) => player.HasWon ? Poker(hand) : 0),
        new("CALENDAR_WIN_CHIPS", 20, static (hand, player) => hand.IsForMoney ? Poker(hand) * player.Won : 0) { IsInUnits = true },
        new("CALENDAR_SEE_FLOPS", 10, static (hand, player) => player.SawFlop ? Poker(hand) : 0),
        new("CALENDAR_PLAY_BLACKJACK", 10, static (hand, _) => 1 - Poker(hand)) { Game = MissionGroupType.Blackjack },
        new("CALENDAR_WIN_TWO_PAIRS", 1, static (hand, player) => player is { HasWon: true, HeldCategory: >= HandCategory.TwoPairs } ? Poker(hand) : 0),
        new("CALENDAR_PLAY_TABLES", 3, static (_, _) => 1) { IsOncePerTable = true },
    ];

    /// <summary>The game at whose tables the task counts.</summary>
    public MissionGroupType Game { get; private init; } = MissionGroupType.CashGame;
    public bool IsInUnits { get; private init; }
    public bool IsOncePerTable { get; private init; }

    private static long Poker(PlayedHand hand) => hand.Saloon == SaloonTypes.BLACKJACK ? 0 : 1;
}
