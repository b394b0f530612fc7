using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Poker.Table;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>What one open table looks like: who sits there, what lies on the cloth, and the dealer. <see cref="TableShow"/> plays on it.</summary>
public sealed class PokerView : Node, IUpdate
{
    private const float BUTTON = 50;

    private readonly string m_GameId;
    private readonly int m_SeatCount;
    private readonly int m_LowestKind;
    private readonly TableLook m_Look;
    private readonly Node m_Table;
    private readonly Node m_Entrance = new(), m_FreeSeats = new(), m_Bets = new(), m_Lights = new(), m_Backs = new(), m_Seats = new(), m_Shown = new(), m_Effects = new();
    private readonly Image m_Rug = new("table/rug") { Scaling = Scaling.Stretched }, m_Cloth = new(), m_Rail = new("table/rail");
    private readonly Image m_Button = new("chips/dealer_button", BUTTON) { Active = false };
    private readonly Dictionary<int, SeatParts> m_Parts = [];
    private int m_ButtonPlace = -1;

    public PokerView(PokerGame game)
    {
        Stretch = 0;
        m_GameId = game.GameId;
        m_SeatCount = game.Tournament.Template.SeatCount;
        Layout = new TableLayout(m_SeatCount, default);
        m_LowestKind = ChipsCalculator.LowestKind(game.Tournament.SmallBlind);
        m_Look = TableLook.Of(game.Tournament);
        Dealer = new GamesDealerView(m_Look.Dress, sound => PlaySound(sound));
        Cards = new PokerTableCardsView(m_Look.CardBack);
        Pot = new PokerPotView(m_LowestKind);
        for (var place = 0; place < m_SeatCount; place++) m_FreeSeats.Add(new Image("ui/seat_free", 154));
        m_Table = new Node
        {
            Size = Screen.Design,
            Content =
            {
                m_Rug, m_Cloth, Dealer.View, m_Rail, Dealer.View.Front, Cards, m_Bets, Pot, m_Button, m_FreeSeats, m_Lights, m_Backs, m_Seats,
                m_Shown, Chips, m_Effects, Ribbon,
            },
        };
        Add(Backdrop);
        m_Entrance.Add(m_Table);
        Add(m_Entrance);
        Add(Above);
        TableShow.Begin(this, game);
    }

    /// <summary>For what belongs to this table and lies over it: answers, raise bar and the like.</summary>
    public Node Above { get; } = new() { Stretch = 0 };

    public TableLayout Layout { get; private set; }
    public TableBackdrop Backdrop { get; } = new();
    public GamesDealerView Dealer { get; }
    public PokerTableCardsView Cards { get; }
    public PokerPotView Pot { get; }
    public ChipsParticlesManager Chips { get; } = new();
    public WinRibbon Ribbon { get; } = new();
    public IEnumerable<PokerPlayerView> Seats => m_Parts.Values.Select(static parts => parts.Seat);

    /// <summary>The own player's seat, once he sits there.</summary>
    public PokerUserView? UserSeat { get; private set; }

    /// <summary>Other tables are out of the window: they play on unseen and unheard.</summary>
    public override bool IsInSight => Math.Abs(WorldPosition.Y) < Extent.Y;

    internal IEnumerable<SeatParts> Parts => m_Parts.Values;

    public void PlaySound(string name, bool oneShot = false)
    {
        if (IsInSight) SoundManager.Instance.PlaySound(name, oneShot);
    }

    /// <summary>All that belongs to one seat, or null when nobody sits there.</summary>
    internal SeatParts? At(int place) => m_Parts.GetValueOrDefault(place);

    internal SeatParts AddSeat(PokerPlayerData player)
    {
        RemoveSeat(player.SeatIndex, instant: true);
        var seat = player.IsClientUser ? new PokerUserView(player, m_GameId, sound => PlaySound(sound)) : new PokerPlayerView(player);
        var parts = new SeatParts(seat, new HoleCards(player.IsClientUser, m_Look.CardBack), new PokerBetView(m_LowestKind));
        m_Parts[player.SeatIndex] = parts;
        UserSeat = seat as PokerUserView ?? UserSeat;
        seat.Ring.RunsOut += PlayTimer;
        m_Seats.Add(seat);
        (player.IsClientUser ? m_Shown : m_Backs).Add(parts.Cards);
        m_Bets.Add(parts.Bet);
        Place(player.SeatIndex, parts);
        return parts;
    }

    internal void RemoveSeat(int place, bool instant)
    {
        if (!m_Parts.Remove(place, out var parts)) return;
        if (parts.Seat == UserSeat) UserSeat = null;
        m_FreeSeats.Children[place].Active = true;
        parts.Cards.Sweep(Dealer.Hand, instant);
        Tween.Between(0f, 1f, instant ? 0 : 0.4f, static _ => { }).OnComplete(parts.Cards.Destroy);
        parts.Bet.Destroy();
        parts.Seat.Disappear(instant);
    }

    /// <summary>Open cards lie over the seats, hidden ones under them.</summary>
    internal void BringCardsForward(SeatParts parts, bool forward)
    {
        if (!parts.Seat.Player.IsClientUser) parts.Cards.MoveTo(forward ? m_Shown : m_Backs);
    }

    internal void MoveButton(int place, bool instant)
    {
        var isNew = !m_Button.Active;
        (m_ButtonPlace, m_Button.Active) = (place, place >= 0);
        if (place >= 0) m_Button.TweenPosition(Layout[place].Button, instant || isNew ? 0 : 0.5f, Ease.InOutQuad).Replacing();
    }

    /// <param name="isShowdown">The cards have decided: reason for more than a light.</param>
    internal void Shine(int place, float seconds, bool isShowdown)
    {
        var light = new WinnerLight { Position = Layout[place].Seat, Scale = new Vector2(Layout.GroupScale) };
        m_Lights.Add(light);
        if (isShowdown) light.Celebrate(seconds, m_Effects);
        else light.Shine(seconds);
    }

    /// <summary>An amount rises over a seat.</summary>
    internal void Float(string amount, int place)
    {
        var text = new RewardTextAnimation(amount, 44 * Layout.GroupScale) { Position = Layout[place].Seat + new Vector2(0, 108 * Layout.GroupScale) };
        m_Effects.Add(text);
        text.Animate(0.4f);
    }

    internal void ShowHandRanking(PokerTable table)
    {
        if (table.Seats.User is not { HasCards: true, UserHasFolded: false } user) return;
        UserSeat?.SetHandRanking(BestHand.NameOf(user.UserCards, table.TableCards) is { } key ? Text.Key(key) : "");
    }

    internal void TellToWait(bool waits) => UserSeat?.TellToWait(waits);

    private void PlayTimer(bool runsOut)
    {
        if (runsOut) PlaySound(SoundNames.DECISION_TIMER);
        else SoundManager.Instance.FadeOutSound(SoundNames.DECISION_TIMER, 0.2f, stopPlayingOnComplete: true);
    }

    public void Update()
    {
        // Nobody needs a dealer who moves out of sight.
        Dealer.View.Active = IsInSight;
        Backdrop.Active = IsInSight;
    }

    protected override void OnStart()
    {
        if (!IsInSight) return;
        Alpha = 0;
        this.TweenAlpha(1, 0.2f, Ease.Linear).Delay(0.05f);
        m_Entrance.Scale = new Vector2(0.85f);
        m_Entrance.TweenScale(1, 0.5f, Ease.OutExpo);
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        // Called for every change below, too.
        if (Layout.Canvas == Extent) return;
        Layout = new TableLayout(m_SeatCount, Extent);
        var groups = new Vector2(Layout.GroupScale);
        (m_Table.Position, m_Table.Scale) = (Layout.Place, new Vector2(Layout.Scale));
        m_Cloth.Show(m_Look.Cloth(Layout.IsTall));
        m_Rail.Show(Layout.IsTall ? "table/rail_tall" : "table/rail");
        (m_Cloth.Position, m_Rail.Position, m_Rug.Position, Dealer.View.Position) = (Layout.Cloth, Layout.Cloth, Layout.Rug, Layout.Dealer);
        (Pot.Position, Pot.Scale, Ribbon.Position, Ribbon.Scale) = (Layout.Pot, groups, Layout.Ribbon, groups);
        (m_Rug.Size, Dealer.View.Scale) = (Layout.RugSize, new Vector2(Layout.DealerScale));
        Cards.Place(Layout);
        for (var place = 0; place < m_SeatCount; place++)
            (m_FreeSeats.Children[place].Position, m_FreeSeats.Children[place].Scale) = (Layout[place].Seat, groups);
        foreach (var (place, parts) in m_Parts) Place(place, parts);
        MoveButton(m_ButtonPlace, instant: true);
        m_Button.Scale = groups;
    }

    private void Place(int place, SeatParts parts)
    {
        var spot = Layout[place];
        var scale = new Vector2(Layout.GroupScale);
        m_FreeSeats.Children[place].Active = false;
        (parts.Seat.Position, parts.Seat.Scale) = (spot.Seat, scale);
        (parts.Cards.Position, parts.Cards.Scale) = (spot.Seat, scale);
        (parts.Bet.Position, parts.Bet.Scale) = (spot.Bet, scale);
        parts.Cards.Place(spot.BackSide, spot.ShownSide);
        parts.Bet.Place(spot.Side, spot.AmountIsBelow);
    }
}

/// <summary>What belongs to one seat and lies in different depths of the table.</summary>
internal sealed record SeatParts(PokerPlayerView Seat, HoleCards Cards, PokerBetView Bet);
