/*
 * Turns one finished hand or cup into an amount for each mission keyword; `MissionsFeature` passes
 * these amounts to the mission book, which returns the missions that advanced. A hand yields
 * either the blackjack or the poker keywords, depending on its saloon. The `Saloons` table goes
 * the other way, from keyword to saloons, and `MissionDesk` sends it to players along with the
 * manias. Nothing here changes after start-up, so a result depends on the arguments alone.
 */
using Quillfern.Cards;
using Quillfern.Protocol.Missions;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Missions;

/// <summary>Calculates how much a player's hand or cup counts for each keyword of missions.</summary>
internal static class MissionCounts
{
    private static readonly string[] m_Cups = [MissionGroupType.SitNGo.Saloon, MissionGroupType.SpinAndPlay.Saloon];
    /// <summary>
    /// Must stay below `m_Cups` and above `Saloons`: static fields are initialised in textual
    /// order, and the spread would fail on a null array.
    /// </summary>
    private static readonly string[] m_Poker = [MissionGroupType.CashGame.Saloon, .. m_Cups];
    private static readonly string[] m_Blackjack = [MissionGroupType.Blackjack.Saloon];

    /// <summary>The types of tables at which each keyword counts.</summary>
    public static IReadOnlyDictionary<string, IReadOnlyList<string>> Saloons { get; } = new Dictionary<string, IReadOnlyList<string>>
    {
        [MissionKeywords.PLAY_HANDS] = m_Poker,
        [MissionKeywords.SEE_FLOPS] = m_Poker,
        [MissionKeywords.WIN_HANDS] = m_Poker,
        [MissionKeywords.WIN_BIG_BLINDS] = m_Poker,
        [MissionKeywords.WIN_TWO_PAIRS] = m_Poker,
        [MissionKeywords.WIN_ALL_IN] = m_Poker,
        [MissionKeywords.WIN_STRAIGHT] = m_Poker,
        [MissionKeywords.WIN_FLUSH] = m_Poker,
        [MissionKeywords.WIN_FULL_HOUSE] = m_Poker,
        [MissionKeywords.PLAY_CUPS] = m_Cups,
        [MissionKeywords.WIN_CUPS] = m_Cups,
        [MissionKeywords.PLAY_BLACKJACK] = m_Blackjack,
        [MissionKeywords.WIN_BLACKJACK] = m_Blackjack,
        [MissionKeywords.GET_BLACKJACK] = m_Blackjack,
    };

    /// <summary>
    /// A lost cup still has an entry for the win, with the amount 0.
    /// </summary>
    public static IReadOnlyDictionary<string, long> OfCup(bool hasWon) => new Dictionary<string, long>
    {
        [MissionKeywords.PLAY_CUPS] = 1,
        [MissionKeywords.WIN_CUPS] = hasWon ? 1 : 0,
    };

    /// <summary>
    /// Any saloon other than blackjack gets the poker keywords. The big blinds come from a
    /// whole-number division that drops the rest: a win of 250 at a big blind of 100 counts 2. The
    /// big blind must not be 0 there; blackjack hands never reach the division.
    /// </summary>
    public static IReadOnlyDictionary<string, long> Of(PlayedHand hand, PlayerHand player) =>
        m_Blackjack.Contains(hand.Saloon) ? AtBlackjack(player) : new Dictionary<string, long>
        {
            [MissionKeywords.PLAY_HANDS] = 1,
            [MissionKeywords.SEE_FLOPS] = player.SawFlop ? 1 : 0,
            [MissionKeywords.WIN_HANDS] = player.HasWon ? 1 : 0,
            [MissionKeywords.WIN_BIG_BLINDS] = player.Won / hand.BigBlind,
            [MissionKeywords.WIN_TWO_PAIRS] = WinsWith(player, HandCategory.TwoPairs),
            [MissionKeywords.WIN_ALL_IN] = player is { HasWon: true, IsAllIn: true } ? 1 : 0,
            [MissionKeywords.WIN_STRAIGHT] = WinsWith(player, HandCategory.Straight),
            [MissionKeywords.WIN_FLUSH] = WinsWith(player, HandCategory.Flush),
            [MissionKeywords.WIN_FULL_HOUSE] = WinsWith(player, HandCategory.FullHouse),
        };

    /// <summary>
    /// A blackjack counts for `GET_BLACKJACK` even if the player hasn't won the hand.
    /// </summary>
    private static Dictionary<string, long> AtBlackjack(PlayerHand player) => new()
    {
        [MissionKeywords.PLAY_BLACKJACK] = 1,
        [MissionKeywords.WIN_BLACKJACK] = player.HasWon ? 1 : 0,
        [MissionKeywords.GET_BLACKJACK] = player.IsBlackjack ? 1 : 0,
    };

    /// <summary>
    /// Returns 1 if the player has won with a hand of at least this category, even if they haven't shown it. Otherwise 0.
    /// </summary>
    private static long WinsWith(PlayerHand player, HandCategory least) => player.HasWon && player.HeldCategory >= least ? 1 : 0;
}
