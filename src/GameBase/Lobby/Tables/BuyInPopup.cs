using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Lobby.Tables;

/// <summary>Asks how many chips the player takes to a cash or blackjack table, or how many more they buy there.</summary>
public abstract class BuyInPopup<TArguments> : BasePopup<TArguments> where TArguments : class
{
    private Label? m_SelectedBuyinText;
    private Label? m_Left;
    private Button? m_PlayButton;
    private StepSlider? m_Slider;
    private BuyInRange m_Range = new(0, 0, 1);
    private long m_SelectedBuyin;

    public override bool ShowsPurse => true;
    public override bool LeadsToTable => Rebuy is null;

    protected abstract Tournament Table { get; }

    /// <summary>The table at which the player buys more chips. Null if they are about to sit down.</summary>
    protected abstract BaseGame? Rebuy { get; }

    /// <summary>Reopens the popup in which the player has chosen the table. Null if they haven't come from such a popup.</summary>
    protected virtual Action? Back => null;

    protected static UserInformation User => UserManager.Instance.Information;

    /// <summary>
    /// The buy-in that the player has asked for at the table but can't pay any more. 0 if there is none. Otherwise the popup immediately
    /// explains what the player can do.
    /// </summary>
    protected virtual long Missed => 0;

    /// <summary>The chips that the player still has at the table, in addition to those that they buy.</summary>
    protected virtual long Stack => 0;

    /// <summary>What Mr Halvestra says about the chips that the player takes to the table.</summary>
    protected virtual TipId Help => TipId.CashGameBuyIn;

    /// <summary>The switches at the lower left, such as the one for filling up the stack. Empty if there are none.</summary>
    protected abstract IReadOnlyList<Node> Options { get; }

    protected override Node Build()
    {
        m_Range = BuyInRange.Of(Table);
        var stakes = TableFacts.Stakes(Table);
        var badge = TableBadge.Of(Table) ?? new Node();
        badge.Y = 118;
        m_SelectedBuyinText = new Label("", TextLook.Hero, 76) { Name = "SelectedBuyIn", Position = new Vector2(210, 217), MaxWidth = 500 };
        m_Left = new Label("", TextLook.Faint, 24) { Name = "LeftInPurse", Position = new Vector2(210, 150), MaxWidth = 460 };
        m_PlayButton = new Button("ui/btn_orange", Text.Key(Rebuy is null ? "JOIN_TABLE" : "PLAY_ON"), () => Play(m_SelectedBuyin), 46)
        { Name = "PlayButton", Size = new Vector2(400, 116) };
        m_Slider = new StepSlider(676, m_Range.Last, m_Range.PlaceFor(Wallet.Instance.Chips, User.Level), Select) { Y = -102, Active = m_Range.Last > 0 };
        m_Slider.Mark();
        m_Slider.Add(End(Stack + m_Range.Least, -340, Anchors.Left));
        m_Slider.Add(End(Stack + m_Range.Most, 340, Anchors.Right));
        ShowReach();
        var options = Options;
        // If there is only one amount to choose, the button takes the room of the slider.
        m_PlayButton.Position = options.Count > 0 ? new Vector2(240, -266) : new Vector2(0, m_Slider.Active ? -266 : -190);
        var panel = new PopupPanel(TableFacts.NameOf(Table), OnCloseClicked)
        {
            Size = new Vector2(1100, 760),
            Y = -8,
            Content =
            {
                new Frame("ui/frame_felt")
                {
                    Size = new Vector2(400, 310),
                    Position = new Vector2(-280, 141),
                    Content =
                    {
                        new Image(TableFacts.PileOf(Table), 340) { Y = 13 },
                        badge,
                        new TableMarks(Table) { Position = new Vector2(158, 114), Scale = new Vector2(0.66f) },
                    },
                },
                new Label(Text.Key(Rebuy is null ? "YOU_SIT_DOWN_WITH" : "YOU_PLAY_ON_WITH"), TextLook.Faint, 28)
                { Position = new Vector2(210, 279), MaxWidth = 460 },
                m_SelectedBuyinText,
                m_Left,
                Place(71, TableFacts.Sheet(new Vector2(182, 104), stakes.Name, TableFacts.Value(stakes.Value, 162, 30, -21))),
                Place(246, TableFacts.Sheet(new Vector2(144, 104), Text.Key("PLAYERS"), TableFacts.Value(Players, 122, 30, -21))),
                Place(385, TableFacts.Multipliers(Table)),
                m_Slider,
                m_PlayButton,
                new RoundButton("ui/btn_round_blue", "icons/help", () => TipManager.Instance.ShowTip(Help, force: true), 112)
                { Name = "HelpButton", Position = new Vector2(-528, 358) },
            },
        };
        panel.Add([.. options]);
        return panel;
    }

    public override bool Dismiss()
    {
        OnCloseClicked();
        return true;
    }

    protected override void OnAppeared()
    {
        if (Missed > Wallet.Instance.Chips) Run(TellWhatIsMissing());
        else if (Rebuy?.Server.Rebuying is { } chips) WaitFor(chips);
    }

    /// <summary>Waits for chips that the player has already bought and that are still on their way.</summary>
    private async void WaitFor(Task chips)
    {
        await m_PlayButton!.Locked(() => chips);
        if (!IsDestroyed) Hide();
    }

    protected override void OnEnable()
    {
        HearAny(UserEvents.OnChipsChanged, ShowReach);
        Hear(Wallet.Instance.Shown, ShowReach);
    }

    protected override void OnShown() => Hear(TournamentManager.Instance.Changed, HideWhenOver);

    /// <summary>
    /// Closes the popup when the table has closed. A player who already sits there can play on, and one who is joining will hear from the server.
    /// </summary>
    private void HideWhenOver()
    {
        if (Rebuy is null && m_PlayButton is not { IsWaiting: true } && TournamentManager.HasClosed(Table)) OnCloseClicked();
    }

    private Text Players => Rebuy?.Table.Seats is { } seats
        ? Text.Key("X_OF_Y", ("X", Amounts.Written(seats.Players.Count)), ("Y", Amounts.Written(seats.Size)))
        : Text.Key("UP_TO_X", ("X", Amounts.Written(Table.Template.SeatCount)));

    private static Node Place(float x, Node sheet)
    {
        sheet.Position = new Vector2(x, 66);
        return sheet;
    }

    private static Label End(long amount, float x, Vector2 pivot) => new(Amounts.Written(amount), TextLook.Faint, 26)
    { Pivot = pivot, Position = new Vector2(x, -62) };

    /// <summary>Makes the switch for filling up the player's stack from their purse.</summary>
    protected static Node TopOffSwitch(bool isOn, Action<bool> keep, string when, float y) =>
        Option("AutoTopOffToggle", isOn, keep, "AUTO_TOP_OFF", when, y);

    protected static Node Option(string name, bool isOn, Action<bool> changed, string key, string when, float y) => new()
    {
        Y = y,
        Content =
        {
            new Toggle(isOn, changed, width: 148) { Name = name, X = -412 },
            new Label(Text.Key(key), TextLook.DarkBold, 28) { Pivot = Anchors.Left, Position = new Vector2(-326, 14), MaxWidth = 340 },
            new Label(Text.Key(when), TextLook.Faint, 24) { Pivot = Anchors.Left, Position = new Vector2(-326, -20), MaxWidth = 340 },
        },
    };

    protected virtual TournamentRequest Ask(long chips) => new(Table, chips);

    protected virtual void OnCloseClicked()
    {
        Back?.Invoke();
        Hide();
    }

    /// <summary>Updates what the player can afford, since they may buy chips while they choose.</summary>
    private void ShowReach()
    {
        if (m_Slider is not { } slider) return;
        slider.Reach = m_Range.PlaceWithin(Wallet.Instance.Chips);
        Select(slider.Place);
    }

    private void Select(int place)
    {
        m_SelectedBuyin = m_Range.At(place);
        m_SelectedBuyinText?.Text = Amounts.Written(Stack + m_SelectedBuyin);
        m_SelectedBuyinText?.Grey = Wallet.Instance.Chips < m_SelectedBuyin ? 1 : 0;
        // The counter above may leave out winnings that are still to be presented, such as those of a new level.
        var left = Wallet.Instance.ShownChips - m_SelectedBuyin;
        m_Left?.Text = left < 0 ? default : Text.Key("LEFT_IN_PURSE", ("AMOUNT", Amounts.Written(left)));
    }

    /// <summary>Tells the player what they are missing, one frame later, so that the explanation appears over this popup.</summary>
    private IEnumerator TellWhatIsMissing()
    {
        yield return null;
        Play(Missed);
    }

    private void Play(long chips) => SeatChecks.SitDown(Table, m_Range, chips, SitDown, Rebuy is { } seat ? () => !seat.IsDestroyed : null);

    private void SitDown(long chips)
    {
        // The player may have sat down at the open tables without ever having seen the switch for filling up stacks.
        GamesController.Instance.SendTopOff();
        if (Rebuy is not null) Rebuy.Rebuy(chips);
        else TableStarter.Instance.StartTournament(Ask(chips));
        // In the lobby, the popup stays open until the table scene replaces it.
        if (Stage.Current.Scenes.Current == SceneNames.POKER_SCENE) Hide();
        else m_PlayButton?.IsWaiting = true;
    }
}
