using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Blackjack.Hud;
using Quillfern.Game.Blackjack.Table;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Blackjack.View;

/// <summary>The cards, chips and players of a blackjack table. <see cref="BlackjackShow"/> plays what happens on it.</summary>
public sealed class BlackjackView : TableView
{
    private const float SHOE = 176;

    private readonly BlackjackTable m_Table;
    private readonly int m_LowestChip;
    private readonly Node m_Rings = new(), m_Stakes = new(), m_Hands = new(), m_Free = new(), m_Seats = new();
    private readonly Image m_Shoe = new("table/shoe", SHOE);
    private readonly Dictionary<int, PokerPlayerView> m_SeatViews = [];

    // The places for hands, by the player's place on the screen. The part is 0 for a first hand, and 1 for the second hand of a split.
    private readonly Dictionary<(int Place, int Part), HandPlace> m_Places = [];

    public BlackjackView(BlackjackGame game) : base(game)
    {
        m_Table = game.Table;
        m_LowestChip = ChipsCalculator.LowestKind(game.Tournament.Template.BlackjackLevels.FirstOrDefault()?.Value ?? 0);
        DealerHand = new BlackjackHandView(BlackjackLayout.DEALER, CardBack);
        m_Hands.Add(DealerHand);
        for (var place = 0; place < m_Table.Seats.Size; place++)
        {
            m_Free.Add(new BlackjackInviteToTableButtonView());
            At(place, 0);
        }
        Lay(m_Shoe, m_Rings, m_Stakes, Lights, m_Hands, m_Free, m_Seats, Effects, Balloon);
        BlackjackShow.Begin(this, game);
    }

    public override IEnumerable<PokerPlayerView> Seats => m_SeatViews.Values;
    public override bool IsChoosingAmount => Above.Find<BlackjackDecisionView>().Any(static answers => answers.IsBetting);

    /// <summary>The balloon with the dealer's words.</summary>
    public TipBalloon Balloon { get; } = new();

    internal BlackjackHandView DealerHand { get; }

    internal IEnumerable<HandPlace> Places => m_Places.Values;

    /// <summary>The position on the canvas of the bet button that the player has pressed. Their chips fly from there.</summary>
    internal Vector2? PressedStake { get; set; }

    /// <summary>The position on the canvas where cards come from.</summary>
    internal Vector2 Shoe => m_Shoe.WorldPosition;

    /// <summary>To the right of the player's face, since the buttons for bets reach under the seat.</summary>
    protected override Vector2 PlaceOfTopOff => new(108, -14);

    private BlackjackLayout Spots => new(Layout, m_Table.Seats.UserPlace);

    internal PokerPlayerView? SeatOf(int serverSeat) => m_SeatViews.GetValueOrDefault(m_Table.Seats.PlaceOf(serverSeat));

    /// <summary>Returns the place of a player's hand.</summary>
    internal HandPlace Of(BlackjackHandData hand) =>
        At(m_Table.Seats.PlaceOf(hand.playerIndex), m_Table.HandsOf(hand.playerIndex).Any(other => other.id < hand.id) ? 1 : 0);

    internal BlackjackHandView CardsOf(BlackjackHandData hand) => hand.playerIndex == m_Table.Seats.Size ? DealerHand : Of(hand).Cards;

    internal IEnumerable<HandPlace> PlacesOf(PokerPlayerData player) =>
        m_Places.Where(place => place.Key.Place == player.SeatIndex).Select(static place => place.Value);

    /// <summary>Celebrates what the local player has won.</summary>
    internal void Celebrate(long amount, bool isBlackjack)
    {
        Shine(m_Table.Seats.UserPlace, 2, isBlackjack);
        if (isBlackjack) Dealer.React();
        var spot = SeatAt(m_Table.Seats.UserPlace) + new Vector2(98 * Layout.GroupScale, 4);
        var gain = new Label("", TextLook.Hero, 52 * Layout.GroupScale) { Pivot = Anchors.Left, Position = spot };
        Effects.Add(gain);
        Tween.Count(0, amount, 0.6f, shown => gain.Text = "+" + Amounts.Written(shown), Ease.OutQuad).Of(gain);
        gain.TweenAlpha(0, 0.3f, Ease.Linear).Delay(2).OnComplete(gain.Destroy);
    }

    internal void Seat(PokerPlayerData player, bool instant)
    {
        Unseat(player, instant: true);
        var seat = m_SeatViews[player.SeatIndex] = MakeSeat(player, Text.Key("WAIT_FOR_NEXT_ROUND"));
        m_Seats.Add(seat);
        PlaceSeat(player.SeatIndex);
        seat.Appear(instant);
    }

    internal void Unseat(PokerPlayerData player, bool instant)
    {
        if (m_SeatViews.Remove(player.SeatIndex, out var seat)) seat.Disappear(instant);
        PlaceSeat(player.SeatIndex);
        if (!instant) ((BlackjackInviteToTableButtonView)m_Free.Children[player.SeatIndex]).Appear(Layout.GroupScale);
    }

    /// <summary>Divides a player's place for two hands, or makes it one place again.</summary>
    internal void Split(int place, bool isSplit, float seconds)
    {
        if (!isSplit && !m_Places.ContainsKey((place, 1))) return;
        var (first, second) = (At(place, 0), At(place, 1));
        if (isSplit && !second.Ring.Active) second.Place(Spots.Hand(place), Spots.CardScale, 0);
        second.Ring.Active = isSplit;
        first.Place(Spots.Hand(place, isSplit ? -1 : 0), Spots.CardScale, seconds);
        second.Place(Spots.Hand(place, 1), Spots.CardScale, seconds);
    }

    protected override Vector2 SeatAt(int place) => Spots.Seat(place);

    protected override void PlaceAll()
    {
        var cards = new Vector2(Spots.CardScale);
        (m_Shoe.Position, m_Shoe.Scale, DealerHand.Position, DealerHand.Scale) = (Spots.Shoe, cards, Spots.Dealer, cards);
        Balloon.Position = Spots.Balloon;
        for (var place = 0; place < m_Table.Seats.Size; place++)
        {
            PlaceSeat(place);
            var isSplit = m_Places.TryGetValue((place, 1), out var second) && second.Ring.Active;
            At(place, 0).Place(Spots.Hand(place, isSplit ? -1 : 0), Spots.CardScale, 0);
            if (isSplit) second?.Place(Spots.Hand(place, 1), Spots.CardScale, 0);
        }
    }

    private HandPlace At(int place, int part)
    {
        if (m_Places.TryGetValue((place, part), out var found)) return found;
        var isOwn = place == m_Table.Seats.UserPlace;
        var made = m_Places[(place, part)] = new HandPlace(isOwn, m_LowestChip, CardBack);
        made.Ring.Active = part == 0;
        m_Rings.Add(made.Ring);
        Put(m_Stakes, made.Stake);
        Put(m_Hands, made.Cards);
        return made;

        // Where space is tight, the local player's hands lie on top of those of neighbours.
        void Put(Node layer, Node thing) => layer.Insert(isOwn ? layer.Children.Count : 0, thing);
    }

    private void PlaceSeat(int place)
    {
        var (free, spot, scale) = (m_Free.Children[place], Spots.Seat(place), new Vector2(Layout.GroupScale));
        (free.Position, free.Scale, free.Active) = (spot, scale, !m_SeatViews.ContainsKey(place));
        if (m_SeatViews.TryGetValue(place, out var seat)) (seat.Position, seat.Scale) = (spot, scale);
    }
}
