using System.Text.Json;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core.Player;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Net.Socket;

// The commands that every server may send in any room, and the answers to them.
public abstract partial class BaseClientServerServiceComponent
{
    static BaseClientServerServiceComponent() => SocketRecord.OnMissingKey += Log.Warning;

    public event Action<ErrorMessageObject>? OnError;
    public event Action<AutoTopoffData>? OnAutoTopoff;
    public event Action? OnMaintenanceMode;

    /// <summary>The member that contains a message as JSON text.</summary>
    protected const string JSON = "jsonformat";

    /// <summary>
    /// A task that ends when the server has answered the player's request for chips, or when that takes too long. Null if no such request
    /// is waiting for its answer.
    /// </summary>
    public Task? Rebuying => Outbox.Instance.Awaited(this, TableRequest.REBUY);

    /// <summary>The command with which a table sends chips that the player has bought.</summary>
    protected virtual string RebuyAnswer => TableCommands.ON_REBUY_ACTIVATED;

    public void DoRebuy(long buyin) => Outbox.Instance.Ask(
        this, TableRequest.REBUY, new RebuyRequest { Buyin = buyin }.ToSocketObject(), lapses: true, answer: RebuyAnswer);

    /// <summary>
    /// Sends a payment or something that the player says, even if an equal request hasn't been answered yet. If the request has to be sent
    /// twice, the server still carries it out once.
    /// </summary>
    public void Say(string request, SocketObject payload) => Outbox.Instance.Ask(this, request, payload, isNew: true, lapses: true);

    /// <summary>Changes at a running table whether the player's chips are topped up automatically.</summary>
    public void SetTopOff(bool isOn) => SendRequest(new TopOffRequest { AutoTopoff = isOn }.ToSocketObject(), TableRequest.TOP_OFF);

    /// <summary>Reports to the server that chips from the player's purse have been added to their stack.</summary>
    public void ConfirmTopOff(AutoTopoffData topOff) =>
        SendRequest(new TopOffConfirmation { Chips = topOff.deducted_amount }.ToSocketObject(), TableRequest.CONSUME_AUTO_TOPOFF_BANK);

    /// <summary>Handles the commands that every server may send. Returns false for any other command.</summary>
    protected virtual bool OnExtensionResponse(string command, SocketObject payload)
    {
        switch (command)
        {
            case TableCommands.ON_PING_PONG: ReceivePingAnswer(SocketRecord.Read<PingAnswer>(payload.WithLooseNumbers())); return true;
            case TableCommands.ON_ERROR: OnError.Raise(ReadError(SocketRecord.Read<ErrorNotice>(payload).Json)); return true;
            case TableCommands.ON_AUTO_TOPOFF: OnAutoTopoff.Raise(SocketRecord.Read<AutoTopoffData>(payload.WithLooseNumbers())); return true;
            case TableCommands.ON_MAINTENANCE_MODE: OnMaintenanceMode.Raise(); return true;
            default: return false;
        }
    }

    /// <summary>Returns the content of a message. Some servers send it in another form.</summary>
    protected virtual SocketObject Unpack(string command, SocketObject payload) => payload;

    /// <summary>Handles a message from the server. The gallery shows its sample tables by such messages.</summary>
    public void Receive(string command, SocketObject payload)
    {
        m_Pings.MessageReceived();
        payload = Unpack(command, payload);
        if (Balance.In(payload) is { } balance) Wallet.Instance.Apply(balance);
        if (Outbox.Instance.Accept(this, command, payload)) OnExtensionResponse(command, payload);
        Outbox.Instance.CompleteAnswered();
    }

    private static ErrorMessageObject ReadError(string json)
    {
        try
        {
            return HttpRecord.Read<ErrorMessageObject>(JsonText.Parse(json));
        }
        catch (JsonException fault)
        {
            // The server has reported an error, so the game has to handle one even if the reason can't be read.
            Log.Error("The server's error can't be read.", fault);
            return new ErrorMessageObject();
        }
    }
}
