using Quillfern.Server.Tables;

namespace Quillfern.Server.Blackjack;

/// <summary>What somebody has on the table in a round. He may buy chips meanwhile.</summary>
internal sealed class Stakes(Seat seat) : IHandPart
{
    public long PutIn { get; set; }

    public long Won { get; set; }

    public long Chips => seat.Chips - PutIn + Won;
}
