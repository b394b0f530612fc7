using Quillfern.Cards;
using Quillfern.Protocol.Missions;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Missions;

/// <summary>What a hand counts for, and how much.</summary>
internal static class Deeds
{
    private const string BLACKJACK = "BLACKJACK_SALOON";

    public static IReadOnlyDictionary<string, long> Of(PlayedHand hand, PlayerHand player) => hand.Saloon == BLACKJACK ? AtBlackjack(player) : new Dictionary<string, long>
    {
        [MissionKeywords.PLAY_HANDS] = 1,
        [MissionKeywords.SEE_FLOPS] = player.SawFlop ? 1 : 0,
        [MissionKeywords.WIN_HANDS] = player.HasWon ? 1 : 0,
        [MissionKeywords.WIN_BIG_BLINDS] = player.Won / hand.BigBlind,
        [MissionKeywords.WIN_TWO_PAIRS] = WinsWith(player, HandCategory.TwoPairs),
        // Nothing was left beside what he won.
        [MissionKeywords.WIN_ALL_IN] = player.HasWon && player.Stack == player.Won ? 1 : 0,
        [MissionKeywords.WIN_STRAIGHT] = WinsWith(player, HandCategory.Straight),
        [MissionKeywords.WIN_FLUSH] = WinsWith(player, HandCategory.Flush),
        [MissionKeywords.WIN_FULL_HOUSE] = WinsWith(player, HandCategory.FullHouse),
    };

    private static Dictionary<string, long> AtBlackjack(PlayerHand player) => new()
    {
        [MissionKeywords.PLAY_BLACKJACK] = 1,
        [MissionKeywords.WIN_BLACKJACK] = player.HasWon ? 1 : 0,
        [MissionKeywords.GET_BLACKJACK] = player.IsBlackjack ? 1 : 0,
    };

    /// <summary>With that or better, and shown.</summary>
    private static long WinsWith(PlayerHand player, HandCategory least) => player.HasWon && player.Category >= least ? 1 : 0;
}
