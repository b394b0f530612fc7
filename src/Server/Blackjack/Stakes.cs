using Quillfern.Server.Tables;

namespace Quillfern.Server.Blackjack;

/// <summary>A player's bets and winnings in a round. They can buy chips during the round.</summary>
internal sealed class Stakes(Seat seat) : IHandPart
{
    public long PutIn { get; set; }

    public long Won { get; set; }

    public long Chips => seat.Chips - PutIn + Won;
}
