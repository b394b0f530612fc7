using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Community;

/// <summary>What the arguments of the club's own lines are called.</summary>
public static class TalkArguments
{
    /// <summary>By which a line is taken back.</summary>
    public const string ID = "zMessageId";

    public const string SENDER = "senderName";
    public const string RECEIVER = "receiverName";

    /// <summary>Of somebody who isn't a member yet: a drawing of the client, and his level.</summary>
    public const string SENDER_FACE = "senderAvatar", SENDER_LEVEL = "senderLevel";
    public const string RANK = "newRank";
    public const string GAME = "gameId";
    public const string LOCATION = "locationId";

    /// <summary>What everybody pays there, where it is the same for all.</summary>
    public const string BUY_IN = "buyin";
    public const string HAND = "handType";
    public const string CHIPS = "chips";

    /// <summary>The metal or the size that has been reached.</summary>
    public const string TIER = "languageKeyTierName";
    public const string LEVEL = "title";

    /// <summary>Where the club came in among all, from 1 on.</summary>
    public const string PLACE = "teamRank";
}

public sealed class CommunityLineRemoved : SocketRecord
{
    public string Id = "";

    protected override void Fields(SocketKeys keys) => Id = keys.Text(TalkArguments.ID, Id);
}

/// <summary>Calls all members to a table where the player sits.</summary>
public sealed class CallMembersToTable : SocketRecord
{
    public int GameId;

    protected override void Fields(SocketKeys keys) => GameId = keys.Int(TalkArguments.GAME, GameId);
}
