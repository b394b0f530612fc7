using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>The parameters of the log-in to a zone, which say who the player is.</summary>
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

/// <summary>The client is ready to take its seat. Also says what the client supports.</summary>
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

/// <summary>The player's decision in their turn.</summary>
public sealed class MoveRequest : SocketRecord
{
    public PokerPlayer.Action Action;
    /// <summary>The chips to put in now, for a raise; otherwise 0.</summary>
    public long Value;

    protected override void Fields(SocketKeys keys)
    {
        Action = (PokerPlayer.Action)keys.Int("action", (int)Action);
        Value = keys.Long("value", Value);
    }
}

/// <summary>Asks whether the server still answers, and what time it is there.</summary>
public sealed class PingRequest : SocketRecord
{
    /// <summary>Milliseconds since 1970, as are all times of pings.</summary>
    public double ClientTime;

    protected override void Fields(SocketKeys keys) => ClientTime = keys.Double("clientTime", ClientTime);
}

public sealed class PingAnswer : SocketRecord
{
    /// <summary>The client's time, exactly as the server has received it.</summary>
    public double ClientTime;
    public double ServerTime;
    public bool TokenUpdated;

    protected override void Fields(SocketKeys keys)
    {
        ClientTime = keys.Double("clientTime", ClientTime);
        ServerTime = keys.Double("serverTime", ServerTime);
        TokenUpdated = keys.Bool("tokenUpdated", TokenUpdated);
    }
}
