using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Poker.Table;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>
/// What one open table looks like: who sits there, what lies on the cloth, and the dealer. <see cref="TableShow"/> plays on it.
/// </summary>
public sealed class PokerView : Node, IUpdate
{
    private const float BUTTON = 50;

    private readonly string m_GameId;
    private readonly int m_SeatCount;
    private readonly TableLook m_Look;
    private readonly Node m_Table;
    private readonly Node m_Entrance = new(), m_Lights = new(), m_Effects = new();
    private readonly Image m_Rug = new("table/rug") { Scaling = Scaling.Stretched }, m_Cloth = new(), m_Rail = new("table/rail");
    private readonly Image m_Button = new("chips/dealer_button", BUTTON) { Active = false };
    private int m_ButtonPlace = -1;

    public PokerView(PokerGame game)
    {
        Stretch = 0;
        m_GameId = game.GameId;
        m_SeatCount = game.Tournament.Template.SeatCount;
        Layout = new TableLayout(m_SeatCount, default);
        var lowestChip = ChipsCalculator.LowestKind(game.Tournament.SmallBlind);
        m_Look = TableLook.Of(game.Tournament);
        Dealer = new GamesDealerView(m_Look.Dress, sound => PlaySound(sound));
        Cards = new PokerTableCardsView(m_Look.CardBack);
        Pot = new PokerPotView(lowestChip);
        Places = new SeatViews(lowestChip, m_Look.CardBack, MakeSeat);
        m_Table = new Node
        {
            Size = Screen.Design,
            Content =
            {
                m_Rug, m_Cloth, Dealer.View, m_Rail, Dealer.View.Front, Cards, Places.Bets, Pot, Places.Free, m_Lights,
                Places.HiddenCards, Places.Seats, m_Button, Places.OpenCards, Chips, m_Effects, Ribbon,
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
    public IEnumerable<PokerPlayerView> Seats => Places.All.Select(static parts => parts.Seat);

    /// <summary>The own player's seat, once he sits there.</summary>
    public PokerUserView? UserSeat => Seats.OfType<PokerUserView>().FirstOrDefault();

    /// <summary>Other tables are out of the window: they play on unseen and unheard.</summary>
    public override bool IsInSight => Math.Abs(WorldPosition.Y) < Extent.Y;

    internal SeatViews Places { get; }

    public void PlaySound(string name, bool oneShot = false)
    {
        if (IsInSight) SoundManager.Instance.PlaySound(name, oneShot);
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
        var above = new Vector2(0, 108 * Layout.GroupScale);
        var text = new RewardTextAnimation(amount, 44 * Layout.GroupScale) { Position = Layout[place].Seat + above };
        m_Effects.Add(text);
        text.Animate(0.4f);
    }

    internal void ShowHandRanking(PokerTable table)
    {
        if (table.Seats.User is not { HasCards: true, UserHasFolded: false } user) return;
        UserSeat?.SetHandRanking(Text.Key(BestHand.KeyOf(user.UserCards, table.TableCards)));
    }

    private PokerPlayerView MakeSeat(PokerPlayerData player)
    {
        var seat = player.IsClientUser ? new PokerUserView(player, m_GameId, sound => PlaySound(sound)) : new PokerPlayerView(player);
        seat.Ring.RunsOut += PlayTimer;
        return seat;
    }

    private void PlayTimer(bool runsOut)
    {
        if (runsOut) PlaySound(SoundNames.DECISION_TIMER);
        else if (IsInSight) SoundManager.Instance.FadeOutSound(SoundNames.DECISION_TIMER, 0.2f);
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
        Turn(m_Cloth, m_Look.Cloth(Layout.IsTall));
        Turn(m_Rail, TableLook.Rail(Layout.IsTall));
        (m_Cloth.Position, m_Rail.Position, m_Rug.Position, Dealer.View.Position) = (Layout.Cloth, Layout.Cloth, Layout.Rug, Layout.Dealer);
        (Pot.Position, Pot.Scale, Ribbon.Position, Ribbon.Scale) = (Layout.Pot, groups, Layout.Ribbon, groups);
        (m_Rug.Size, Dealer.View.Scale) = (Layout.RugSize, new Vector2(Layout.DealerScale));
        Cards.Place(Layout);
        Places.Place(Layout);
        MoveButton(m_ButtonPlace, instant: true);
        m_Button.Scale = groups;
    }

    /// <summary>The table stays in sight while its other shape is drawn for the first time.</summary>
    private static void Turn(Image part, string name)
    {
        var before = part.Picture;
        part.Show(name);
        if (part.Picture is { } now && now != before && before is not null) now.StandIn = before;
    }
}
