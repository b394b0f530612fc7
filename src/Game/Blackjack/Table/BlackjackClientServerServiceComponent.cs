using Quillfern.Game.Net.Socket;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Blackjack.Table;

/// <summary>The connection of one blackjack table: hands out what its room is told, and sends the player's requests.</summary>
public sealed class BlackjackClientServerServiceComponent : TableClientServerServiceComponent
{
    private readonly Dictionary<string, Action<SocketObject>> m_Handlers = [];

    public BlackjackClientServerServiceComponent() => Zone = "Blackjackzone";

    protected override string ReadyRequest => TableRequest.READY_TO_PLAY;

    /// <summary>Has a command taken by whoever knows it.</summary>
    public void On<T>(string command, Action<T> take) where T : SocketRecord, new() =>
        m_Handlers[command] = payload => take(SocketRecord.Read<T>(payload));

    /// <param name="handId">-1 for a stake.</param>
    public void ProcessAction(string action, int handId, long betAmount) => SendRequest(
        new BlackjackActionRequest { Action = action, HandId = handId, BetAmount = betAmount }.ToSocketObject(), BlackjackRequest.PROCESS_ACTION);

    /// <summary>The server asks first when a stake lies on the table.</summary>
    public void RequestExitBlackjack() => SendRequest([], BlackjackRequest.EXIT);

    public override void RequestToLeave() => SendRequest([], BlackjackRequest.EXIT_NOW);

    protected override bool OnTableResponse(string command, SocketObject payload)
    {
        if (!m_Handlers.TryGetValue(command, out var take)) return false;
        take(payload);
        return true;
    }
}
