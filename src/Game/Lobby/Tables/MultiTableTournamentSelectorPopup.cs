using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lobby.Tables;

/// <param name="BuyIn">What the player has brought to the table on the screen.</param>
public sealed record MultiTableChoice(long BuyIn) : IPopupArguments<MultiTableTournamentSelectorPopup>
{
    /// <summary>All cash tables unless given.</summary>
    public IReadOnlyList<Tournament> Tables { get; init; } = [.. TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame)];
}

/// <summary>Offers one more table to somebody who plays already.</summary>
public sealed class MultiTableTournamentSelectorPopup : BasePopup<MultiTableChoice>
{
    private const float SPACING = 32;

    private static readonly Vector2 m_Card = new(460, 560);

    public override bool CloseOnPokerGameDeactivated => true;

    protected override Node Build()
    {
        var cards = new Row { Spacing = SPACING };
        var offered = MultiTableSuggestions.Offer(Arguments.Tables, Arguments.BuyIn, static table => SeatChecks.MissingFor(table) is null);
        foreach (var table in offered) cards.Add(Card(table));
        return new PopupPanel(Text.Key("ONE_MORE_TABLE"), Hide)
        {
            Size = new Vector2(Math.Max(2, offered.Count) * (m_Card.X + SPACING) + 116, 0),
            Content = { new Column { Padding = new Edges(48, 88, 48, 64), Content = { cards } } },
        };
    }

    private Frame Card(Tournament table)
    {
        var missing = SeatChecks.MissingFor(table);
        var isOpen = missing is null;
        var isCurrent = GamesController.Instance.Active?.Tournament.Uid == table.Uid;
        var card = new Frame(isCurrent ? "ui/frame_lit" : "ui/frame_sheet")
        {
            Size = m_Card,
            Content =
            {
                new Frame("ui/frame_felt")
                {
                    Size = new Vector2(412, 220),
                    Y = 146,
                    Content = { new Image(TableFacts.PileOf(table), 240) { Y = 6, Alpha = isOpen ? 1 : 0.6f, Grey = isOpen ? 0 : 0.7f } },
                },
                new Label(TableFacts.NameOf(table), TextLook.DarkBold, 34) { MaxWidth = 412 },
                Fact(Text.Key("BLINDS"), TableFacts.Blinds(table), -56),
                Fact(Text.Key("BUY_IN"), TableFacts.Range(BuyInRange.Of(table)), -100),
                Action(table, missing),
            },
        };
        if (isCurrent) card.Add(new Label(Text.Key("YOU_PLAY_HERE"), TextLook.Light, 22) { Y = 232 });
        return card;
    }

    private static Node Fact(Text name, Text value, float y) => new()
    {
        Size = new Vector2(396, 40),
        Y = y,
        Content = { new Label(name, TextLook.Faint, 24) { Anchor = Anchors.Left }, new Label(value, TextLook.DarkBold, 26) { Anchor = Anchors.Right, MaxWidth = 260 } },
    };

    private Button Action(Tournament table, Text? missing) => new(missing is null ? "ui/btn_green" : "ui/btn_orange", missing ?? Text.Key("PLAY"), () => Choose(table), 38)
    {
        Name = "Play " + table.Uid,
        Interactable = missing is null,
        Size = new Vector2(340, 100),
        Y = -200,
    };

    private void Choose(Tournament table)
    {
        Hide();
        ParentPopupManager.Show(new CashGameBuyIn(table));
    }
}
