using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>What one open table looks like: who sits there, what lies on the cloth, and the dealer. <see cref="TableShow"/> plays on it.</summary>
public sealed class PokerView : Node
{
    private readonly int m_SeatCount;
    private readonly int m_LowestKind;
    private readonly Node m_Table;
    private readonly Node m_Bets = new(), m_Backs = new(), m_Seats = new(), m_Shown = new();
    private readonly Image m_Rug = new("table/rug"), m_Cloth = new("table/felt_fern"), m_Rail = new("table/rail");
    private readonly Dictionary<int, SeatParts> m_Parts = [];

    public PokerView(PokerGame game)
    {
        Stretch = 0;
        m_SeatCount = game.Tournament.Template.SeatCount;
        m_LowestKind = ChipsCalculator.LowestKind(game.Tournament.SmallBlind);
        Pot = new PokerPotView(m_LowestKind);
        m_Table = new Node
        {
            Size = Screen.Design,
            Content = { m_Rug, m_Cloth, Dealer.View, m_Rail, Dealer.View.Front, Cards, m_Bets, Pot, Button, m_Backs, m_Seats, m_Shown },
        };
        Add(new Image("scenes/garden") { Stretch = 0, Scaling = Scaling.Cover });
        Add(m_Table);
        Add(Above);
        _ = new TableShow(this, game);
    }

    /// <summary>For what belongs to this table and lies over it: answers, raise bar and the like.</summary>
    public Node Above { get; } = new() { Stretch = 0 };

    public TableLayout Layout { get; private set; } = new(9, Screen.Design);
    public GamesDealerView Dealer { get; } = new();
    public PokerTableCardsView Cards { get; } = new();
    public PokerPotView Pot { get; }
    public Image Button { get; } = new("chips/dealer_button", 50) { Active = false };
    public IEnumerable<PokerPlayerView> Seats => m_Parts.Values.Select(static parts => parts.Seat);

    /// <summary>The own player's seat, once he sits there.</summary>
    public PokerUserView? UserSeat => m_Parts.Values.Select(static parts => parts.Seat).OfType<PokerUserView>().FirstOrDefault();

    /// <summary>All that belongs to one seat, or null when nobody sits there.</summary>
    internal SeatParts? At(int place) => m_Parts.GetValueOrDefault(place);

    internal SeatParts AddSeat(PokerPlayerData player)
    {
        RemoveSeat(player.SeatIndex);
        var seat = player.IsClientUser ? new PokerUserView(player) : new PokerPlayerView(player);
        var parts = new SeatParts(seat, new HoleCards(player.IsClientUser), new PokerBetView(m_LowestKind));
        m_Parts[player.SeatIndex] = parts;
        m_Seats.Add(seat);
        (player.IsClientUser ? m_Shown : m_Backs).Add(parts.Cards);
        m_Bets.Add(parts.Bet);
        Place(player.SeatIndex, parts);
        return parts;
    }

    internal void RemoveSeat(int place)
    {
        if (!m_Parts.Remove(place, out var parts)) return;
        parts.Seat.Destroy();
        parts.Cards.Destroy();
        parts.Bet.Destroy();
    }

    internal void BringCardsForward(SeatParts parts, bool forward)
    {
        if (parts.Seat is not PokerUserView) parts.Cards.MoveTo(forward ? m_Shown : m_Backs);
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        Layout = new TableLayout(m_SeatCount, Extent);
        (m_Table.Position, m_Table.Scale) = (Layout.Place, new Vector2(Layout.Scale));
        m_Cloth.Show(Layout.IsTall ? "table/felt_fern_tall" : "table/felt_fern");
        m_Rail.Show(Layout.IsTall ? "table/rail_tall" : "table/rail");
        (m_Cloth.Position, m_Rail.Position, m_Rug.Position) = (Layout.Cloth, Layout.Cloth, Layout.Rug);
        (Dealer.View.Position, Pot.Position, Pot.Scale) = (Layout.Dealer, Layout.Pot, new Vector2(Layout.GroupScale));
        Cards.Place(Layout);
        foreach (var (place, parts) in m_Parts) Place(place, parts);
    }

    private void Place(int place, SeatParts parts)
    {
        var spot = Layout[place];
        var scale = new Vector2(Layout.GroupScale);
        (parts.Seat.Position, parts.Seat.Scale) = (spot.Seat, scale);
        (parts.Cards.Position, parts.Cards.Scale) = (spot.Seat, scale);
        (parts.Bet.Position, parts.Bet.Scale) = (spot.Bet, scale);
        parts.Cards.Place(spot.BackSide, spot.ShownSide);
        parts.Bet.Place(spot.Side, Layout.IsTall);
    }
}

/// <summary>What belongs to one seat and lies in different depths of the table.</summary>
internal sealed record SeatParts(PokerPlayerView Seat, HoleCards Cards, PokerBetView Bet);
