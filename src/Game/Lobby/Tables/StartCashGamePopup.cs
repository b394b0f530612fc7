using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lobby.Tables;

/// <param name="Tournament">The kind of table.</param>
/// <param name="Rebuy">The table at which the player has lost all his chips; null when he sits down anew.</param>
public sealed record CashGameBuyIn(Tournament Tournament, PokerGame? Rebuy = null) : IPopupArguments<StartCashGamePopup>;

/// <summary>Asks how many chips the player takes to a table, or buys again where he has lost them.</summary>
public sealed class StartCashGamePopup : BasePopup<CashGameBuyIn>
{
    private Label? m_SelectedBuyinText;
    private Button? m_PlayButton;
    private BuyInRange m_Range = new(0, 0, 1);
    private long m_SelectedBuyin;

    /// <summary>Without chips there is nothing to go back to at the table: he buys in or leaves.</summary>
    public override bool DontHideOnQuit => Arguments.Rebuy is not null;
    public override bool ShowsPurse => true;

    private Tournament Table => Arguments.Tournament;
    private static UserInformation User => UserManager.Instance.Information;

    protected override Node Build()
    {
        m_Range = BuyInRange.Of(Table);
        m_SelectedBuyinText = new Label("", TextLook.Hero, 84) { Name = "SelectedBuyIn", Position = new Vector2(210, 194), MaxWidth = 500 };
        m_PlayButton = new Button("ui/btn_orange", Text.Key("TAKE_A_SEAT"), Play, 46) { Name = "PlayButton", Size = new Vector2(400, 116) };
        var slider = new StepSlider(676, m_Range.Last, m_Range.PlaceFor(Wallet.Instance.Chips, User.Level), Select) { Y = -102 };
        Select(slider.Place);
        slider.Add(slider.Ticks());
        var isBeginner = BuyInRange.IsBeginner(User.Level);
        m_PlayButton.Position = new Vector2(isBeginner ? 0 : 240, -266);
        return new PopupPanel(TableFacts.NameOf(Table), OnCloseClicked)
        {
            Size = new Vector2(1100, 760),
            Y = -8,
            Content =
            {
                new Frame("ui/frame_felt")
                {
                    Size = new Vector2(400, 310),
                    Position = new Vector2(-280, 141),
                    Content = { new Image(TableFacts.PileOf(Table), 340) { Y = 13 } },
                },
                new Label(Text.Key("YOU_SIT_DOWN_WITH"), TextLook.Faint, 28) { Position = new Vector2(210, 264), MaxWidth = 460 },
                m_SelectedBuyinText,
                Place(88, TableFacts.Sheet(new Vector2(216, 104), Text.Key("BLINDS"), TableFacts.Value(TableFacts.Blinds(Table), 190, 30, -21))),
                Place(332, TableFacts.Sheet(new Vector2(216, 104), Text.Key("PLAYERS"), TableFacts.Value(Players, 190, 30, -21))),
                slider,
                End(m_Range.Least, -340, Anchors.Left),
                End(m_Range.Most, 340, Anchors.Right),
                TopOffSwitch(!isBeginner),
                m_PlayButton,
            },
        };
    }

    private Text Players => Arguments.Rebuy?.Table.Seats is { } seats
        ? Text.Key("X_OF_Y", ("X", Written(seats.Players.Count)), ("Y", Written(seats.Size)))
        : Text.Key("UP_TO_X", ("X", Written(Table.Template.SeatCount)));

    private static string Written(long amount) => Amounts.StringFormatCurrencyWithoutSymbol(amount);

    private static Node Place(float x, Node sheet)
    {
        sheet.Position = new Vector2(x, 66);
        return sheet;
    }

    private static Label End(long amount, float x, Vector2 pivot) => new(Written(amount), TextLook.Faint, 26) { Pivot = pivot, Position = new Vector2(x, -164) };

    private static Node TopOffSwitch(bool shown) => new()
    {
        Active = shown,
        Content =
        {
            new Toggle(TournamentManager.Instance.AutoTopOff, static on => TournamentManager.Instance.AutoTopOff = on, width: 148)
            { Name = "AutoTopOffToggle", Position = new Vector2(-412, -264) },
            new Label(Text.Key("AUTO_TOP_OFF"), TextLook.DarkBold, 28) { Pivot = Anchors.Left, Position = new Vector2(-326, -250), MaxWidth = 340 },
            new Label(Text.Key("AUTO_TOP_OFF_WHEN"), TextLook.Faint, 24) { Pivot = Anchors.Left, Position = new Vector2(-326, -284), MaxWidth = 340 },
        },
    };

    private void Select(int place)
    {
        m_SelectedBuyin = m_Range.At(place);
        m_SelectedBuyinText?.Text = Written(m_SelectedBuyin);
    }

    private void Play()
    {
        if (!SeatChecks.Pass(Table, m_SelectedBuyin)) return;
        if (Arguments.Rebuy is { } game) game.Decisions.Rebuy(m_SelectedBuyin);
        else TableStarter.Instance.StartTournament(new TournamentRequest(Table, m_SelectedBuyin));
        // From the lobby the next scene takes the popup away.
        if (Stage.Current.Scenes.Current == SceneNames.POKER_SCENE) Hide();
        else m_PlayButton?.IsWaiting = true;
    }

    private void OnCloseClicked()
    {
        Hide();
        Arguments.Rebuy?.RequestLeave();
    }
}
