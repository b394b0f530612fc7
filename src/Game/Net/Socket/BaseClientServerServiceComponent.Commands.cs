using System.Text.Json;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Net.Http;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Net.Socket;

// The commands that every server may send, whichever room they name, and their answers.
public abstract partial class BaseClientServerServiceComponent
{
    static BaseClientServerServiceComponent() => SocketRecord.OnMissingKey += Log.Warning;

    public event Action<ErrorMessageObject>? OnError;
    public event Action<AutoTopoffData>? OnAutoTopoff;
    public event Action? OnMaintenanceMode;

    /// <summary>The chips that the player has asked for and that haven't come yet; null when he waits for none.</summary>
    public Task? Rebuying => Outbox.Instance.Awaited(this, TableRequest.REBUY);

    public void DoRebuy(long buyin) => Outbox.Instance.Ask(this, TableRequest.REBUY, new RebuyRequest { Buyin = buyin }.ToSocketObject(), lapses: true);

    /// <summary>Sends something that pays or says something, which everybody is to hear once.</summary>
    public void Say(string request, SocketObject payload) => Outbox.Instance.Ask(this, request, payload, isNew: true, lapses: true);

    /// <summary>The player has changed his mind about it at a running table.</summary>
    public void SetTopOff(bool isOn) => SendRequest(new TopOffRequest { AutoTopoff = isOn }.ToSocketObject(), TableRequest.TOP_OFF);

    /// <summary>Called for every command. True when it was one of those that all connections know.</summary>
    protected virtual bool OnExtensionResponse(string command, SocketObject payload)
    {
        switch (command)
        {
            case TableCommands.ON_PING_PONG: ReceivePingAnswer(SocketRecord.Read<PingAnswer>(payload)); return true;
            case TableCommands.ON_ERROR: OnError.Raise(ReadError(SocketRecord.Read<ErrorNotice>(payload).Json)); return true;
            case TableCommands.ON_AUTO_TOPOFF: OnAutoTopoff.Raise(new AutoTopoffData(payload)); return true;
            case TableCommands.ON_MAINTENANCE_MODE: OnMaintenanceMode.Raise(); return true;
            default: return false;
        }
    }

    internal void Receive(string command, SocketObject payload)
    {
        m_Pings.MessageReceived();
        if (Balance.In(payload) is { } balance) Wallet.Instance.Apply(balance);
        if (Outbox.Instance.Accept(command, payload)) OnExtensionResponse(command, payload);
        Outbox.Instance.CompleteAnswered();
    }

    private static ErrorMessageObject ReadError(string json)
    {
        try
        {
            return ErrorMessageObject.Read(JsonText.Parse(json));
        }
        catch (JsonException fault)
        {
            // An error it is all the same, only without its reason.
            Log.Error("The server's error can't be read.", fault);
            return new ErrorMessageObject();
        }
    }
}
