using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Lobby.Tables;

/// <summary>A choice that makes sense only while the player sits at a table.</summary>
public sealed record MultiTableChoice : FleetingArguments, IPopupArguments<MultiTableTournamentSelectorPopup>
{
    public bool IsAboutTable => true;

    /// <param name="buyIn">The chips that the player has brought to the table on the screen.</param>
    public MultiTableChoice(long buyIn)
    {
        (BuyIn, Seats) = (buyIn, MultiTableSuggestions.GetMultiTableRecommendedTournaments(buyIn));
        ClosesWith = GamesControllerEvents.OnAllGameSessionsEnded;
    }

    public long BuyIn { get; }

    /// <summary>The seats to choose from. By default, those that suit the player.</summary>
    public IReadOnlyList<MultiTableTournament> Seats { get; init; }
}

/// <summary>Offers one more table to somebody who already plays at one.</summary>
public sealed class MultiTableTournamentSelectorPopup : BasePopup<MultiTableChoice>
{
    private const float SPACING = 14, FEWEST = 3, SIDES = 76;
    private const float CARD = 280, CARD_HEIGHT = 560;

    /// <summary>
    /// The greatest width and the rightmost edge of the popup. Beyond it are the tiles of the open tables. In tall windows these lie above
    /// the popup.
    /// </summary>
    private const float WIDEST = 1672, RIGHTMOST = 742;

    private float CardWidth => Math.Min(CARD, (WIDEST - SIDES) / Math.Max(1, Arguments.Seats.Count) - SPACING);

    public override bool CloseOnPokerGameDeactivated => true;
    public override bool ShowsPurse => true;
    public override bool LeadsToTable => true;

    /// <summary>The countdown of a cup begins below the choice. The tile of the cup's table counts, too.</summary>
    public override bool StaysOnTop => true;

    protected override Node Build()
    {
        var cards = new Row { Spacing = SPACING };
        foreach (var seat in Arguments.Seats) cards.Add(Card(seat));
        var width = Math.Max(FEWEST, Arguments.Seats.Count) * (CardWidth + SPACING) + SIDES;
        return new PopupPanel(Text.Key("START_ANOTHER_TABLE"), Hide)
        {
            Size = new Vector2(width, 0),
            Content =
            {
                new Column { Padding = new Edges(44, 88, 44, 56), Content = { cards } },
                new RoundButton("ui/btn_round_blue", "icons/help", static () => TipManager.Instance.ShowTip(TipId.MultiTable, force: true), 96)
                {
                    Name = "HelpButton",
                    Anchor = Anchors.TopLeft,
                    Pivot = Anchors.Centre,
                    Position = new Vector2(26, -26),
                },
            },
        };
    }

    protected override void Arrange()
    {
        base.Arrange();
        foreach (var panel in Children.OfType<PopupPanel>()) panel.X = WindowShape.IsTall ? 0 : Math.Min(0, RIGHTMOST - panel.Size.X / 2);
    }

    protected override void OnEnable() => Hear(TournamentManager.Instance.Changed, Renew);

    /// <summary>Opens the popup again, since one of its tables may have closed or been replaced.</summary>
    private void Renew() => Show(new MultiTableChoice(Arguments.BuyIn));

    private Frame Card(MultiTableTournament seat)
    {
        var (table, why) = (seat.Tournament, seat.WhyNot);
        var isOpen = why is null && !seat.IsClosed;
        var isCurrent = GamesController.Instance.Active is { } active && active.Tournament.Uid == table.Uid
            && (table.Type != TournamentType.SpinAndPlay || active.BuyIn == seat.BuyIn);
        var (kind, thing, width) = table.Type switch
        {
            TournamentType.SitNGo => ("SIT_AND_GO_HUB", "lobby/feature_sitngo", 168),
            TournamentType.SpinAndPlay => ("SPIN_AND_PLAY_HUB", "lobby/feature_spin", 168),
            _ => ("CASH_GAME_HUB", TableFacts.PileOf(table), 190),
        };
        var inside = CardWidth - 32;
        // The picture makes room for the badge, which would cover its upper end.
        var badge = TableBadge.Of(table);
        var (size, y) = badge is null ? (width, 8) : (0.8f * width, -16);
        var card = new Frame(isCurrent ? "ui/frame_lit" : "ui/frame_sheet")
        {
            Size = new Vector2(CardWidth, CARD_HEIGHT),
            Content =
            {
                new Frame("ui/frame_felt")
                {
                    Size = new Vector2(CardWidth - 28, 188),
                    Y = 166,
                    Content = { new Image(thing, size) { Y = y, Alpha = isOpen ? 1 : 0.6f, Grey = isOpen ? 0 : 0.7f } },
                },
                new Label(Text.Key(isCurrent ? "YOU_PLAY_HERE" : kind), TextLook.Faint, 24) { Y = 50, MaxWidth = inside },
                new Label(TableFacts.NameOf(table), TextLook.DarkBold, 32)
                { Y = 8, Size = new Vector2(inside, 60), Wraps = true, PrefersOneLine = true, LineHeight = 1 },
                new Button(
                    isOpen ? "ui/btn_green" : seat.IsClosed ? "ui/btn_grey" : "ui/btn_naked",
                    seat.IsClosed ? Text.Key("MAINTENANCE") : why?.Reason ?? Text.Key("PLAY"), () => Choose(seat), 34)
                {
                    Name = $"Play {table.Uid} {seat.BuyIn}",
                    Interactable = seat.IsClosed || why is null or { HasHelp: true },
                    Size = new Vector2(inside, 92),
                    Y = -216,
                },
            },
        };
        foreach (var (i, (name, value)) in FactsOf(seat).Index())
        {
            card.Add(new Label(name, TextLook.Faint, 22) { Y = -34 - 70 * i, MaxWidth = inside });
            card.Add(new Label(value, TextLook.DarkBold, 28) { Y = -66 - 70 * i, MaxWidth = inside });
        }
        if (badge is not null)
        {
            (badge.Y, badge.Scale) = (250, new Vector2(Math.Min(1, (CardWidth - 36) / TableBadge.WIDTH)));
            card.Add(badge);
        }
        card.Add(new TableMarks(table) { Position = new Vector2(CardWidth / 2 - 56, 112), Scale = new Vector2(0.8f) });
        foreach (var item in Features.Bring(feature => feature.ToWinAt(table)))
        {
            (item.Position, item.Grey) = (new Vector2(56 - CardWidth / 2, 112), isOpen ? 0 : 1);
            card.Add(item);
        }
        return card;
    }

    private static IReadOnlyList<(Text Name, Text Value)> FactsOf(MultiTableTournament seat) => seat.Tournament is { IsKnockout: true } cup
        ? TableFacts.OfCup(cup, seat.BuyIn)
        : [TableFacts.Stakes(seat.Tournament), (Text.Key("BUY_IN"), TableFacts.Range(BuyInRange.Of(seat.Tournament)))];

    private void Choose(MultiTableTournament seat)
    {
        Hide();
        var table = seat.Tournament;
        if (table.IsKnockout) HubEvents.OnCupWanted.Raise(table, seat.BuyIn);
        else Show(new CashGameBuyIn(table));
    }
}
