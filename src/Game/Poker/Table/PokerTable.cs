using Quillfern.Engine.Hosting;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Net.Socket;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Table;

/// <summary>What the parts of one table's logic share. All of it lives and ends with the table's node.</summary>
public sealed class PokerTable(string gameId, Tournament tournament, PokerClientServerServiceComponent server, TableQueue queue)
{
    public string GameId { get; } = gameId;
    public Tournament Tournament { get; } = tournament;
    public PokerClientServerServiceComponent Server { get; } = server;
    public TableQueue Queue { get; } = queue;
    public PokerEvents Events { get; } = new();
    public TableSeats Seats { get; } = new(tournament.Template.SeatCount);

    /// <summary>The open cards of the running hand.</summary>
    public List<PokerCardData> TableCards { get; } = [];

    /// <summary>The blinds as the table plays them.</summary>
    public long SmallBlind { get; internal set; } = tournament.SmallBlind;
    public long BigBlind { get; internal set; } = tournament.BigBlind;

    /// <summary>All chips put in during the running hand.</summary>
    public long Pot { get; internal set; }

    /// <summary>The room has been told. Before that there is nobody whom a message could be about.</summary>
    public bool IsReady { get; internal set; }

    /// <summary>The division of the last hand, for those who want to look again.</summary>
    public Division? LastHand { get; internal set; }

    /// <summary>A message doesn't fit what is known here: something before it was lost.</summary>
    internal event Action? TouchLost;

    internal void LoseTouch(TableStep step)
    {
        Log.Warning($"{step} doesn't fit what is known of table {GameId}.");
        step.End();
        TouchLost?.Invoke();
    }

    /// <summary>Queues a message to be shown in its turn.</summary>
    internal void Show(string name, Action<TableStep> play, bool counts = true)
    {
        if (IsReady) Queue.Add(new TableStep(play, counts, name));
    }
}
