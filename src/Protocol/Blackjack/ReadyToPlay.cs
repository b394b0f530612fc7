using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Blackjack;

/// <summary>The client is ready to take its seat at a blackjack table. The message also says what the client supports.</summary>
public sealed class ReadyToPlay : SocketRecord
{
    public long Buyin;
    public string LocationName = "";
    public string LocationUid = "";
    public string TemplateId = "";
    public bool AutoTopoff;
    public string ClientVersion = "";

    protected override void Fields(SocketKeys keys)
    {
        Buyin = keys.Long("buyin", Buyin);
        keys.Text("deltaSessionID", "");
        LocationName = keys.Text("locationName", LocationName);
        LocationUid = keys.Text("locationUid", LocationUid);
        TemplateId = keys.Text("templateId", TemplateId);
        keys.Bool("canReconnect", true);
        keys.Bool("piggyBankEnabled", true);
        keys.Bool("personalTeamProgression", true);
        AutoTopoff = keys.Bool("autoTopoff", AutoTopoff);
        keys.Int("version", 1);
        keys.Bool("supportSFM", true);
        ClientVersion = keys.Text("clientVersion", ClientVersion);
    }
}
