using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Tables.View;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>The parts of one seat, which lie in different layers of the table.</summary>
internal sealed record SeatParts(PokerPlayerView Seat, HoleCards Cards, PokerBetView Bet);

/// <summary>
/// All places round the table, taken or free. Their parts are sorted into layers, so that the table can put other things between them.
/// </summary>
/// <param name="makeSeat">Makes the seat of a player.</param>
internal sealed class SeatViews(int lowestKind, Picture cardBack, Func<PokerPlayerData, PokerPlayerView> makeSeat)
{
    /// <summary>Seconds until the cards of a player who has left have reached the dealer, and their chips the pot.</summary>
    private const float LONGEST_WAY = 0.6f;

    private readonly Dictionary<int, SeatParts> m_Parts = [];
    private TableLayout? m_Layout;

    public Node Free { get; } = new();
    public Node Bets { get; } = new();
    public Node HiddenCards { get; } = new();
    public Node Seats { get; } = new();
    public Node OpenCards { get; } = new();

    public IEnumerable<SeatParts> All => m_Parts.Values;

    /// <summary>Returns the parts of one seat, or null if nobody sits there.</summary>
    public SeatParts? At(int place) => m_Parts.GetValueOrDefault(place);

    public SeatParts Add(PokerPlayerData player, Vector2 dealer)
    {
        Remove(player.SeatIndex, dealer, instant: true);
        var parts = new SeatParts(makeSeat(player), new HoleCards(player.IsClientUser, cardBack), new PokerBetView(lowestKind));
        m_Parts[player.SeatIndex] = parts;
        Seats.Add(parts.Seat);
        (player.IsClientUser ? OpenCards : HiddenCards).Add(parts.Cards);
        Bets.Add(parts.Bet);
        if (m_Layout is not null) Place(m_Layout, player.SeatIndex);
        return parts;
    }

    /// <param name="dealer">The dealer's hand, to which the cards go back.</param>
    public void Remove(int place, Vector2 dealer, bool instant)
    {
        if (!m_Parts.Remove(place, out var parts)) return;
        parts.Cards.Sweep(dealer, instant);
        Tween.Between(0f, 1f, instant ? 0 : LONGEST_WAY, static _ => { }).OnComplete(() =>
        {
            parts.Cards.Destroy();
            parts.Bet.Destroy();
        });
        parts.Seat.Disappear(instant);
        if (m_Layout is not null) Place(m_Layout, place);
    }

    /// <summary>
    /// Puts open cards over the seats and hidden ones under them. Chips that the open cards would cover move aside. The local player's cards
    /// always lie over the seats.
    /// </summary>
    public void BringForward(SeatParts parts, bool forward, bool instant)
    {
        if (parts.Seat.Player.IsClientUser) return;
        parts.Cards.MoveTo(forward ? OpenCards : HiddenCards);
        if (m_Layout is not null) parts.Bet.TweenPosition(PlaceOfBet(parts, m_Layout[parts.Seat.Player.SeatIndex]), instant ? 0 : 0.3f).Replacing();
    }

    public void Place(TableLayout layout)
    {
        m_Layout = layout;
        while (Free.Children.Count < layout.SeatCount) Free.Add(new Image("ui/seat_free", 154));
        for (var place = 0; place < layout.SeatCount; place++) Place(layout, place);
    }

    private void Place(TableLayout layout, int place)
    {
        var (spot, free, scale) = (layout[place], Free.Children[place], new Vector2(layout.GroupScale));
        (free.Active, free.Position, free.Scale) = (!m_Parts.ContainsKey(place), spot.Seat, scale);
        if (At(place) is not { } parts) return;
        (parts.Seat.Position, parts.Seat.Scale) = (spot.Seat, scale);
        (parts.Cards.Position, parts.Cards.Scale) = (spot.Seat, scale);
        // The bet may be moving aside for open cards.
        Tween.Kill(parts.Bet);
        (parts.Bet.Position, parts.Bet.Scale) = (PlaceOfBet(parts, spot), scale);
        parts.Cards.Place(spot.BackSide, spot.ShownSide, layout.RoomForHandName);
        parts.Seat.PlaceEnd(onTheRight: spot.Bet.X < spot.Seat.X && !parts.Seat.Player.IsClientUser);
        parts.Bet.Place(spot.Side, spot.AmountIsBelow);
    }

    private Vector2 PlaceOfBet(SeatParts parts, SeatSpot spot) =>
        parts.Cards.Parent == OpenCards && !parts.Seat.Player.IsClientUser ? spot.BetBesideCards ?? spot.Bet : spot.Bet;
}
