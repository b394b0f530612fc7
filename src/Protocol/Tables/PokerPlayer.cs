namespace Quillfern.Protocol.Tables;

public static class PokerPlayer
{
    /// <summary>
    /// The codes for actions of players at a table. Only 1 to 5 are sent; the others aren't used, and other programs may give them other
    /// meanings. A check is a call, a bet is a raise.
    /// </summary>
    public enum Action
    {
        NONE = 0,
        SMALLBLIND = 1,
        BIGBLIND = 2,
        CALL = 3,
        RAISE = 4,
        FOLD = 5,
        SHOWCARDS = 6,
        HIDECARDS = 7,
        ISBACK = 8,
        LEAVE = 9,
        XPDOUBLER = 10,
        BUSTBOMB = 11,
        REBUY = 12,
        EXITROOM = 13,
    }
}
