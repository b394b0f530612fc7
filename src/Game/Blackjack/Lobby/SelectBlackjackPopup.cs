using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Lobby;

namespace Quillfern.Game.Blackjack.Lobby;

public sealed record BlackjackChoice : IPopupArguments<SelectBlackjackPopup>
{
    public bool IsAboutTable => true;

    /// <summary>The tables to choose from, cheapest first. Null for all blackjack tables.</summary>
    public IReadOnlyList<Tournament>? Tables { get; init; }
}

/// <summary>Lets the player choose a blackjack table, and leads on to the buy-in.</summary>
public sealed class SelectBlackjackPopup : BasePopup<BlackjackChoice>, IInsidePlace
{
    /// <summary>The beginning of the pictures' names. The colour of the table follows.</summary>
    private const string PICTURE = "lobby/blackjack_";
    private const int MOST_IN_SIGHT = 3;
    private const float STEP = 436, PICTURE_Y = 156;

    private static readonly Vector2 m_Card = new(412, 622);

    /// <summary>The places of the sparks on a card.</summary>
    private static readonly Vector2[] m_Sparks = [new(118, 226), new(-126, 196), new(44, 74)];

    public override bool ShowsPurse => true;
    public override bool LeadsToTable => true;
    public HudPlace Inside => HudPlace.Blackjack;

    /// <summary>Returns the most expensive table whose highest buy-in the player can easily pay, otherwise the first one.</summary>
    /// <param name="tables">The tables to choose from, cheapest first.</param>
    internal static Tournament? Suiting(IReadOnlyList<Tournament> tables)
    {
        var spare = DataPairManager.Instance.GetFloat(BlackjackSettings.SPARE_BUY_INS, 1.5f);
        return tables.LastOrDefault(table => !table.Locked && spare * table.MaxBuyin <= Wallet.Instance.Chips) ?? tables.FirstOrDefault();
    }

    protected override IEnumerable<IEvent> Follows => [TournamentManager.Instance.Changed, UserEvents.OnChipsChanged];

    protected override void OnShown() => BlackjackHUDButton.IsKnown = true;

    protected override Node Build()
    {
        var tables = Arguments.Tables ?? [.. TournamentManager.Instance.GetTournamentsByType(TournamentType.Blackjack).OrderBy(static table => table.MinBuyin)];
        var suits = Suiting(tables);
        var cards = new Row { Spacing = STEP - m_Card.X };
        cards.Add([.. tables.Select(table => Card(table, table == suits))]);
        // Light runs over the picture of the most expensive table.
        cards.Children.LastOrDefault()?.Add(new Shine { Size = new Vector2(356, 254), Y = PICTURE_Y });
        var panel = new PopupPanel(Text.Key("BLACKJACK"), Hide)
        {
            Size = new Vector2(1420, 820),
            Y = -20,
            Content = { new Label(Text.Key("BLACKJACK_RULE"), TextLook.Faint, 28) { Y = 308, MaxWidth = 1280 } },
        };
        if (tables.Count > MOST_IN_SIGHT)
        {
            var view = new ScrollView(isHorizontal: true, isVertical: false)
            {
                // The edge of the next card shows that there are more.
                Size = new Vector2(MOST_IN_SIGHT * STEP + 50, m_Card.Y + 20),
                Y = -50,
                Content = { cards },
            };
            panel.Add(view);
            if (tables.Index().FirstOrDefault(table => table.Item == suits) is { Item: not null } suiting) view.Reveal(cards.Children[suiting.Index]);
        }
        else
        {
            cards.Y = -50;
            panel.Add(cards);
        }
        panel.Add(new RoundButton("ui/btn_round_blue", "icons/help", static () => TipManager.Instance.ShowTip(TipId.BlackjackExplanation, force: true), 112)
        {
            Name = "HelpButton",
            Position = new Vector2(-688, 388),
        });
        return panel;
    }

    private Frame Card(Tournament table, bool suits)
    {
        var isClosed = table.Locked || table.State != TournamentState.Open;
        var card = new Frame(suits ? "ui/frame_lit" : "ui/frame_sheet")
        {
            Size = m_Card,
            Content =
            {
                new Image(PICTURE + TableLook.Of(table).Colour) { Y = PICTURE_Y, Grey = isClosed ? 0.75f : 0, Alpha = isClosed ? 0.55f : 1 },
                new Label(TableFacts.NameOf(table), TextLook.DarkBold, 38) { Y = -24, MaxWidth = 370 },
                Fact(TableFacts.Stakes(table), -72),
                Fact((Text.Key("BUY_IN"), TableFacts.Range(BuyInRange.Of(table))), -110),
                isClosed ? Closed(table) : Open(table, suits),
            },
        };
        if (isClosed) card.Add(new Image("icons/lock", 120) { Y = 140 });
        else card.Add(new TableMarks(table) { Position = new Vector2(142, 244) });
        if (!table.Locked) card.Add(TableFacts.AddMultipliers(new Row { Spacing = 20, Y = -147 }, table));
        if (!isClosed && table.Visuals is { } look) card.Add(Sparks(look));
        return card;
    }

    /// <summary>Makes sparks that begin to shine one after the other.</summary>
    private static Node Sparks(TournamentVisuals look)
    {
        var (sparks, tint, wait) = (new Node(), TintOf(look.TournamentSparkleSkinName), 0f);
        foreach (var place in m_Sparks.Take((int)look.TournamentSparkleAmount))
        {
            wait += 0.3f + 0.5f * Random.Shared.NextSingle();
            var spark = new Image("fx/spark", 92) { Position = place, Scale = Vector2.Zero, Light = true, Tint = tint };
            sparks.Add(spark);
            spark.TweenScale(1, 0.7f, Ease.InOutSine).Delay(wait).Forever(Rounds.Yoyo);
        }
        return sparks;
    }

    private static Colour TintOf(SparkleSkin skin) => skin switch
    {
        SparkleSkin.Blue => "#8FC8FF",
        SparkleSkin.Green => "#9CE8A8",
        SparkleSkin.Pink => "#FFA8D8",
        SparkleSkin.Purple => "#CDA8FF",
        SparkleSkin.Red => "#FF9A8A",
        SparkleSkin.Yellow => "#FFE27A",
        _ => Colour.White,
    };

    private static Node Fact((Text Name, Text Value) fact, float y) => new()
    {
        Y = y,
        Content =
        {
            new Label(fact.Name, TextLook.Faint, 26) { Pivot = Anchors.Left, X = -172, MaxWidth = 130 },
            new Label(fact.Value, TextLook.DarkBold, 28) { Pivot = Anchors.Right, X = 172, MaxWidth = 210 },
        },
    };

    /// <summary>
    /// Makes the button for a closed table. During maintenance it can be pressed, since the server doesn't report when maintenance ends.
    /// </summary>
    private Button Closed(Tournament table) =>
        new("ui/btn_grey", table.Locked ? Text.Key("LEVEL_X", ("LEVEL", $"{table.Template.Level}")) : Text.Key("MAINTENANCE"), () => Choose(table), 38)
        { Icon = "icons/lock", Size = new Vector2(340, 108), Y = -232, Interactable = table is { Locked: false, State: TournamentState.Maintenance } };

    private Button Open(Tournament table, bool suits) =>
        new(suits ? "ui/btn_orange" : "ui/btn_green", Text.Key(suits ? "PLAY_NOW" : "PLAY"), () => Choose(table), 40)
        { Name = "Play " + table.Uid, Size = new Vector2(340, 108), Y = -232 };

    private void Choose(Tournament table) => SeatChecks.SitDown(table, BuyInRange.Of(table), table.MinBuyin, _ =>
    {
        Show(new BlackjackBuyIn(table) { Choice = Arguments });
        Hide();
    });
}
