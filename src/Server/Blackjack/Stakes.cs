using Quillfern.Server.Tables;

namespace Quillfern.Server.Blackjack;

/// <summary>
/// A player's bets and winnings in a round. The player can buy chips during the round, so their stack is always calculated from the seat.
/// </summary>
internal sealed class Stakes(Seat seat) : IHandPart
{
    public long PutIn { get; set; }

    public long Won { get; set; }

    public long Chips => seat.Chips - PutIn + Won;
}
