using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>The parameters of <see cref="LoginRequest"/>, which say who the player is.</summary>
public sealed class PlayerLogin : SocketRecord
{
    public int UserId;
    public string Token = "";
    public string Version = "";

    protected override void Fields(SocketKeys keys)
    {
        UserId = keys.Int("userId", UserId);
        Token = keys.Text("token", Token);
        Version = keys.Text("version", Version);
    }
}

/// <summary>The client is ready to take its seat. The message also says what the client supports.</summary>
public sealed class ReadyToSit : SocketRecord
{
    public long Buyin;
    public string LocationName = "";
    public string LocationUid = "";
    public string TemplateId = "";
    public bool AutoTopoff;
    public string Version = "";

    protected override void Fields(SocketKeys keys)
    {
        Buyin = keys.Long("buyin", Buyin);
        keys.Text("deltaSessionID", "");
        LocationName = keys.Text("locationName", LocationName);
        LocationUid = keys.Text("locationUid", LocationUid);
        TemplateId = keys.Text("templateId", TemplateId);
        keys.Bool("newStatusUpdate", true);
        keys.Int("errorVersion", 2);
        AutoTopoff = keys.Bool("autoTopoff", AutoTopoff);
        keys.Bool("piggyBankEnabled", true);
        keys.Bool("leaguesEnabled", true);
        keys.Bool("personalTeamProgression", true);
        keys.Bool("supportSFM", true);
        Version = keys.Text("version", Version);
    }
}

/// <summary>The move that the player has chosen in their turn.</summary>
public sealed class MoveRequest : SocketRecord
{
    public PokerPlayer.Action Action;
    /// <summary>For a raise, the chips that the player puts in now; otherwise 0.</summary>
    public long Value;

    protected override void Fields(SocketKeys keys)
    {
        Action = (PokerPlayer.Action)keys.Int("action", (int)Action);
        Value = keys.Long("value", Value);
    }
}

/// <summary>Checks whether the server still answers, and asks for its time.</summary>
public sealed class PingRequest : SocketRecord
{
    /// <summary>The client's time, in milliseconds since 1970. The answer contains it again.</summary>
    public double ClientTime;

    protected override void Fields(SocketKeys keys) => ClientTime = keys.Double("clientTime", ClientTime);
}

public sealed class PingAnswer : SocketRecord
{
    /// <summary>The time that the client has sent, unchanged.</summary>
    public double ClientTime;
    public double ServerTime;

    /// <summary>Whether the player's token counts as confirmed, so that the client needs no heartbeat.</summary>
    public bool TokenUpdated;

    protected override void Fields(SocketKeys keys)
    {
        ClientTime = keys.Double("clientTime", ClientTime);
        ServerTime = keys.Double("serverTime", ServerTime);
        TokenUpdated = keys.Bool("tokenUpdated", TokenUpdated);
    }
}
