using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Community;

/// <summary>Names of the arguments of messages that the server writes into a club's chat.</summary>
public static class TalkArguments
{
    /// <summary>The number by which a message is removed later.</summary>
    public const string ID = "zMessageId";

    public const string SENDER = "senderName";
    public const string RECEIVER = "receiverName";

    /// <summary>The member who has earned the most points in the last week.</summary>
    public const string BEST = "playerName";

    /// <summary>
    /// The portrait and level of a player who wants to join the club. The portrait is the address of one of the client's drawings.
    /// </summary>
    public const string SENDER_FACE = "senderAvatar", SENDER_LEVEL = "senderLevel";

    /// <summary>The member's new rank, after a <see cref="MessageType.PlayerPromoted"/> or <see cref="MessageType.PlayerDemoted"/>.</summary>
    public const string RANK = "newRank";

    /// <summary>The table of a <see cref="MessageType.JoinTable"/>.</summary>
    public const string GAME = "gameId";
    public const string LOCATION = "locationId";

    /// <summary>The price that everybody pays to play at the table; 0 if players can choose their buy-in.</summary>
    public const string BUY_IN = "buyin";

    /// <summary>The hand of a <see cref="MessageType.GoodHandWon"/>, and the chips that it has won.</summary>
    public const string HAND = "handType";
    public const string CHIPS = "chips";

    /// <summary>
    /// The key of the name of the table where the hand was won. Empty for the small table that players without chips get, and missing in lines
    /// of earlier versions. Some servers send main_cash_game or main_spin_n_play, which stand for any such table.
    /// </summary>
    public const string TABLE = "saloonName";

    /// <summary>
    /// The metal that the sender's own chest has reached. <see cref="LEVEL"/> is the size that the chests of all members have reached.
    /// </summary>
    public const string TIER = "languageKeyTierName";
    public const string LEVEL = "title";

    /// <summary>The key of a mission's name, and the number in that name.</summary>
    public const string MISSION = "missionTitle", MISSION_TARGET = "missionTarget";

    /// <summary>The club's place among all clubs, from 1 on.</summary>
    public const string PLACE = "teamRank";
}

public sealed class CommunityLineRemoved : SocketRecord
{
    public string Id = "";

    protected override void Fields(SocketKeys keys) => Id = keys.Text(TalkArguments.ID, Id);
}

/// <summary>Invites all members to a table where the player sits.</summary>
public sealed class CallMembersToTable : SocketRecord
{
    public int GameId;

    /// <summary>What the player has paid to play there.</summary>
    public long BuyIn;
    public int LocationId;

    protected override void Fields(SocketKeys keys)
    {
        GameId = keys.Int(TalkArguments.GAME, GameId);
        BuyIn = keys.Long(TalkArguments.BUY_IN, BuyIn, unless: 0);
        LocationId = keys.Int(TalkArguments.LOCATION, LocationId, unless: 0);
    }
}
