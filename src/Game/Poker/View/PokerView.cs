using System.Numerics;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Tables.View;

namespace Quillfern.Game.Poker.View;

/// <summary>The cards, chips and players of a poker table. <see cref="TableShow"/> plays what happens on it.</summary>
public sealed class PokerView : TableView
{
    private const float BUTTON = 50;

    private readonly Image m_Button = new("chips/dealer_button", BUTTON) { Name = "DealerButton", Active = false };
    private int m_ButtonPlace = -1;

    public PokerView(PokerGame game) : base(game)
    {
        var lowestChip = ChipsCalculator.LowestKind(game.Tournament.SmallBlind);
        Cards = new PokerTableCardsView(CardBack);
        Pot = new PokerPotView(lowestChip);
        Places = new SeatViews(lowestChip, CardBack, player => MakeSeat(player, Text.Key("WAIT_FOR_NEXT_HAND")));
        Lay(Cards, Places.Bets, Pot, Places.Free, Lights, Places.HiddenCards, Places.Seats, m_Button, Ribbon, Places.OpenCards, Chips, Effects);
        TableShow.Begin(this, game);
    }

    public PokerTableCardsView Cards { get; }
    public PokerPotView Pot { get; }
    public ChipsParticlesManager Chips { get; } = new();
    public WinRibbon Ribbon { get; } = new();
    public override IEnumerable<PokerPlayerView> Seats => Places.All.Select(static parts => parts.Seat);

    public override bool IsShowdown => Places.All.Any(static parts => parts.Cards.IsShown);

    public override bool IsChoosingAmount => Answers?.IsRaising == true;

    internal SeatViews Places { get; }

    private PokerDecisionView? Answers => Above.Find<PokerDecisionView>().FirstOrDefault();

    public override bool StepBack() => Answers?.CloseRaiseBar() == true;

    /// <summary>Shows or hides the players. They are hidden while a popup shows them instead. Their empty chairs stay.</summary>
    public void ShowPlayers(bool shown) => Places.Seats.TweenAlpha(shown ? 1 : 0, 0.33f, Ease.Linear).Replacing();

    internal void MoveButton(int place, bool instant)
    {
        var isNew = !m_Button.Active;
        (m_ButtonPlace, m_Button.Active) = (place, place >= 0);
        if (place >= 0) m_Button.TweenPosition(Layout[place].Button, instant || isNew ? 0 : 0.5f, Ease.InOutQuad).Replacing();
    }

    /// <summary>
    /// Names the player's best hand. After a fold, the name stays until the next table card, which could make it wrong.
    /// </summary>
    internal void ShowHandRanking(PokerTable table) => UserSeat?.SetHandRanking(
        table.Seats.User is { HasCards: true } user ? Text.Key(BestHand.KeyOf(user.UserCards, table.TableCards)) : "");

    protected override void PlaceAll()
    {
        var groups = new Vector2(Layout.GroupScale);
        (Pot.Position, Pot.Scale, Ribbon.Position, Ribbon.Scale) = (Layout.Pot, groups, Layout.Ribbon, groups);
        Cards.Place(Layout);
        Places.Place(Layout);
        MoveButton(m_ButtonPlace, instant: true);
        m_Button.Scale = groups;
    }
}
