using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Lobby.Tables;

/// <param name="Preselected">The table that is shown first. Null for the one that suits the player.</param>
public sealed record CashGameChoice(Tournament? Preselected = null) : IPopupArguments<SelectCashGamePopup>
{
    /// <summary>The tables to choose from. Null for all cash tables that are open now.</summary>
    public IReadOnlyList<Tournament>? Tables { get; init; }
}

/// <summary>
/// Lets the player choose a cash table, and leads on to the buy-in. Players who always bring the highest buy-in go straight to the table.
/// </summary>
public sealed class SelectCashGamePopup : BasePopup<CashGameChoice>, IIntroduced
{
    private const string MAX_BUYIN_ENABLED = "maxBuyinEnabled";
    private const float LABELS_Y = -60;

    /// <summary>The distance from the first place of the slider to the last, and the room that each label below it needs.</summary>
    private const float WIDTH = 700, LABEL = 72;

    private readonly List<(Label Blind, Image Lock)> m_Places = [];
    private IReadOnlyList<Tournament> m_Tables = [];
    private TableDetails? m_Details;
    private Node? m_Foot;
    private int m_Selected;

    public override bool ShowsPurse => true;
    public override bool LeadsToTable => true;
    public TipId? Introduction => TipId.CashGameIntro;

    private static UserInformation User => UserManager.Instance.Information;
    private static bool IsBeginner => BuyInRange.IsBeginner(User.Level);
    private Tournament Selected => m_Tables[m_Selected];

    private static bool TakesMost
    {
        get => SaveAndLoadProxy.Instance.LoadBool(MAX_BUYIN_ENABLED);
        set => SaveAndLoadProxy.Instance.SaveBool(MAX_BUYIN_ENABLED, value);
    }

    /// <summary>Events after which the popup is redrawn, since tables may have appeared, disappeared or opened for the player.</summary>
    protected override IEnumerable<IEvent> Follows => [TournamentManager.Instance.Changed, UserEvents.OnChipsChanged];

    protected override Node Build()
    {
        // An event may have begun or ended since the player chose the table.
        var first = (IsRedrawn ? Selected : Arguments.Preselected) is { } chosen ? TournamentManager.Instance.GetGameEventTournament(chosen)
            : TournamentManager.Instance.GetRecommendedCashGameTournament();
        m_Tables = Arguments.Tables ?? [.. TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).Where(static table => table.IsActive)];
        m_Selected = m_Tables.Index().FirstOrDefault(table => table.Item.Uid == first?.Uid).Index;
        var panel = new PopupPanel(Text.Key("CHOOSE_TABLE"), Hide) { Size = new Vector2(1180, 848), Y = -16 };
        var slider = new StepSlider(WIDTH, m_Tables.Count - 1, m_Selected, Choose, showsPlaces: true) { PlacesOf = string.Join(' ', m_Tables), Y = -50 };
        AddBlinds(slider);
        panel.Add(slider);
        panel.Add(new Shade("#B8935F60") { Size = new Vector2(1036, 3), Y = -148 });
        panel.Add(m_Details = new TableDetails());
        panel.Add(m_Foot = new Node());
        panel.Add(new RoundButton("ui/btn_round_blue", "icons/help", static () => TipManager.Instance.ShowTip(TipId.CashGameTable, force: true), 112)
        {
            Name = "HelpButton",
            Position = new Vector2(-568, 402),
        });
        Show(isDearer: false, animated: false);
        return panel;
    }

    /// <summary>Labels each place of the slider with the table's big blind, or with a lock if the table is locked.</summary>
    private void AddBlinds(StepSlider slider)
    {
        m_Places.Clear();
        for (var i = 0; i < m_Tables.Count; i++)
        {
            var place = new Vector2(slider.XOf(i), LABELS_Y);
            var blind = new Label(TableFacts.Short(m_Tables[i].BigBlind, 1_000), TextLook.Faint, 24) { Position = place };
            var padlock = new Image("icons/lock", 34) { Position = place };
            m_Places.Add((blind, padlock));
            slider.Add(blind);
            slider.Add(padlock);
        }
    }

    private void Choose(int place)
    {
        var isDearer = place > m_Selected;
        m_Selected = place;
        Show(isDearer, animated: true);
    }

    private void Show(bool isDearer, bool animated)
    {
        // If the places lie close together, only some have a label, so that each can be read.
        var each = Math.Max(1, (int)MathF.Ceiling(LABEL * (m_Places.Count - 1) / WIDTH));
        for (var i = 0; i < m_Places.Count; i++)
        {
            var (blind, padlock) = m_Places[i];
            (blind.Look, blind.Type) = i == m_Selected ? (TextLook.DarkBold, 28) : (TextLook.Faint, 24);
            var (isShown, isLocked) = ((i - m_Selected) % each == 0, m_Tables[i].Locked && i != m_Selected);
            (blind.Active, padlock.Active) = (isShown && !isLocked, isShown && isLocked);
        }
        var number = Text.Key("TABLE_X_OF_Y", ("X", Amounts.Written(m_Selected + 1)), ("Y", Amounts.Written(m_Tables.Count)));
        m_Details?.Show(Selected, number, m_Tables, animated, isDearer);
        if (m_Foot is null) return;
        foreach (var old in m_Foot.Children.ToArray()) old.DestroyNow();
        m_Foot.Add(Selected.Locked ? Lock() : Options());
    }

    private static Node Switch(string text, bool isOn, Action<bool> changed, float y) => new()
    {
        Y = y,
        Content =
        {
            new Toggle(isOn, changed) { Name = text, X = -460 },
            new Label(Text.Key(text), TextLook.DarkBold, 26)
            { Pivot = Anchors.Left, X = -386, MaxWidth = 500, Wraps = true, PrefersOneLine = true, LineHeight = 1.2f },
        },
    };

    /// <summary>Makes the button, and the switches, which beginners don't have.</summary>
    private Node Options()
    {
        var select = new Button("ui/btn_orange", Text.Key("SELECT"), OnClick, 48)
        { Name = "SelectButton", Size = new Vector2(380, 124), Position = new Vector2(IsBeginner ? 0 : 328, -266) };
        return IsBeginner
            ? new Node { select }
            : new Node
            {
                select,
                Switch("MAX_BUYIN", TakesMost, static on => TakesMost = on, -220),
                Switch("AUTO_TOP_OFF_AFTER_HAND", TournamentManager.Instance.ShownAutoTopOff, static on => TournamentManager.Instance.AutoTopOff = on, -310),
            };
    }

    private Node Lock()
    {
        var level = Selected.Template.Level;
        var missing = level - User.Level;
        var progress = new ProgressBar(560) { FillPicture = "ui/progress_fill_fern", Position = new Vector2(-238, -309) };
        progress.SetProgress(User.Level, level);
        return new Node
        {
            new Label(Text.Key("LEVEL_X_REQUIRED", ("LEVEL", Amounts.Written(level))), TextLook.DarkBold, 34)
            { Pivot = Anchors.Left, Position = new Vector2(-518, -220), MaxWidth = 620 },
            new Label(missing == 1 ? Text.Key("ONE_LEVEL_TO_GO") : Text.Key("X_LEVELS_TO_GO", ("LEVELS", Amounts.Written(missing))),
                TextLook.Faint, 24)
            { Pivot = Anchors.Left, Position = new Vector2(-518, -264), MaxWidth = 620 },
            progress,
            new Button("ui/btn_orange", Text.Key("LOCKED"), static () => { }, 44)
            { Name = "SelectButton", Icon = "icons/lock", Interactable = false, Size = new Vector2(380, 124), Position = new Vector2(328, -266) },
        };
    }

    private void OnClick()
    {
        var takesMost = !IsBeginner && TakesMost;
        SeatChecks.SitDown(Selected, BuyInRange.Of(Selected), takesMost ? Selected.MaxBuyin : Selected.MinBuyin, buyIn =>
        {
            if (takesMost) TableStarter.Instance.StartTournament(new TournamentRequest(Selected, buyIn));
            else Show(new CashGameBuyIn(Selected) { Choice = Arguments with { Preselected = Selected } });
            Hide();
        });
    }
}
