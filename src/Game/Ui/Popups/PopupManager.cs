using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Scenes;

namespace Quillfern.Game.Ui;

/// <summary>
/// The popups of the whole game, the queue of those that can wait, and the Escape key. Each table has popups of its own.
/// <see cref="ActivePopupManager"/> is where the player sees the answer to what he has pressed.
/// </summary>
public sealed class PopupManager : Singleton<PopupManager>, IPopupManager, IUpdate
{
    private readonly PopupLayer m_Popups = new() { Name = "Popups", Layer = UiLayers.Popups };
    private readonly PopupLayer m_Notices = new() { Name = "Notices", Layer = UiLayers.Popups };
    private readonly HUDLoader m_Loader = new() { GivesUp = false, Layer = UiLayers.Hud };
    private readonly List<PokerPopupManager> m_Tables = [];
    private readonly PopupQueue m_Queue = new();
    private readonly LatePopups m_Late = new();
    private ITableOnScreen? m_TableOnScreen;
    private IDisposable? m_Escape;
    private bool m_IsUncovering;

    /// <summary>Set by whoever brings tables onto the screen; null in the lobby.</summary>
    public ITableOnScreen? TableOnScreen
    {
        get => m_TableOnScreen;
        set
        {
            m_TableOnScreen = value;
            foreach (var table in m_Tables.ToArray()) Place(table);
            if (value is null) return;
            m_Popups.HideThoseOfThisTable();
            m_Notices.HideThoseOfThisTable();
            foreach (var table in m_Tables.ToArray())
                if (!table.IsOnScreen) table.HideThoseOfThisTable();
        }
    }

    /// <summary>For what the player asks for: it comes over whatever he has open, and else belongs to the table on the screen.</summary>
    public IPopupManager ActivePopupManager =>
        m_Notices is { IsOnScreen: true, IsAPopupOpen: true } ? m_Notices : m_Popups.IsAPopupOpen ? this : TablePopups;

    /// <summary>For what the table on the screen brings by itself: it waits under whatever the player has open.</summary>
    public IPopupManager TablePopups => m_Tables.Find(static table => table.IsOnScreen) ?? (IPopupManager)this;

    /// <summary>
    /// For what comes unasked while the player may sit at a table. It keeps out of sight as long as he has to act there, and comes, or comes
    /// back, when he has.
    /// </summary>
    public IPopupManager Notices => m_Notices;

    public bool IsAPopupOpen => m_Popups.IsAPopupOpen || m_Notices.IsAPopupOpen;
    public bool IsAnyFullScreenPopupOpen => m_Popups.IsAnyFullScreenPopupOpen || m_Notices.IsAnyFullScreenPopupOpen;
    public bool HidesLobby => m_Popups.HidesLobby || m_Notices.HidesLobby;

    /// <summary>The popup that the player sees over all others.</summary>
    public BasePopup? Top => (m_Notices.IsOnScreen ? m_Notices.Top : null) ?? m_Popups.Top;

    /// <summary>The popup that the player sees over all others, be it one of the table on the screen.</summary>
    public BasePopup? TopInSight => Top ?? m_Tables.Find(static table => table.IsOnScreen)?.Top;

    /// <summary>The player can't reach his answers at the table on the screen.</summary>
    public bool IsTableCovered => m_Popups.Covering is not null || m_Tables.Exists(static table => table is { IsOnScreen: true, Covering: not null });

    /// <summary>The player has to act at the table on the screen, and nothing that he has opened lies over it.</summary>
    public bool IsCalled => m_IsUncovering || TableOnScreen is { WaitsForPlayer: true, IsTutorial: false } && !IsTableCovered;

    public bool IsPopupOpen<TPopup>() where TPopup : BasePopup => m_Popups.IsPopupOpen<TPopup>() || m_Notices.IsPopupOpen<TPopup>();

    public void Show<TPopup>() where TPopup : BasePopup, new() => Show<TPopup>(null, static layer => layer.Show<TPopup>());
    public void Show<TPopup>(IPopupArguments<TPopup> arguments) where TPopup : BasePopup, new() => Show<TPopup>(arguments, layer => layer.Show(arguments));

    /// <summary>Shows a message that needs no more than a title and a text.</summary>
    public void ShowMessage(Text title, Text message) => Show(new MessagePopupParams { Title = title, Message = message });

    public void Hide<TPopup>() where TPopup : BasePopup
    {
        m_Late.Remove<TPopup>();
        m_Popups.Hide<TPopup>();
        m_Notices.Hide<TPopup>();
    }

    public Action? PutOffChoice() => m_Popups.PutOffChoice();

    public void HideAllPopups(bool closeAll)
    {
        m_Popups.HideAllPopups(closeAll);
        m_Notices.HideAllPopups(closeAll);
    }

    /// <summary>Nothing is to be read, now or in a moment.</summary>
    public bool IsQuiet => m_Queue.IsEmpty && MayCome;

    /// <summary>The tables' scene stands before the first table is in it.</summary>
    private bool MayCome =>
        !IsAPopupOpen && TableOnScreen is null && Stage.Current.Scenes.Current != SceneNames.POKER_SCENE && !SceneLoadManager.Instance.IsLoadingScene;

    /// <summary>
    /// Shows a popup when the player is in the lobby, no other is open, and all that come before it have been read. What arrives in the same
    /// place of the order keeps its own.
    /// </summary>
    public void EnqueuePopup<TPopup>(IPopupArguments<TPopup> arguments, Arrival order = Arrival.Event) where TPopup : BasePopup, new() =>
        m_Queue.Add(order, () => Show(arguments));

    /// <inheritdoc cref="EnqueuePopup{TPopup}(IPopupArguments{TPopup}, Arrival)"/>
    public void EnqueuePopup<TPopup>(Arrival order = Arrival.Event) where TPopup : BasePopup, new() => m_Queue.Add(order, Show<TPopup>);

    /// <summary>Calls <paramref name="show"/> when its turn has come, for who finds out only then whether he has something to show, and what.</summary>
    public void Enqueue(Action show, Arrival order = Arrival.Event) => m_Queue.Add(order, show);

    /// <summary>
    /// Keeps everything from this place of the order on waiting until the result is disposed of: for whoever still finds out what he has to
    /// show, or shows several things one after the other.
    /// </summary>
    public IDisposable HoldQueue(Arrival from = Arrival.Event) => m_Queue.HoldFrom(from);

    public void Update()
    {
        m_Notices.IsOnScreen = TableOnScreen is not { WaitsForPlayer: true };
        m_Late.Update(TableOnScreen, isFree: !IsAPopupOpen);
        if (m_Queue.HasNext && MayCome) m_Queue.ShowNext();
    }

    /// <summary>
    /// Ends whatever lies over the player's answers at the table on the screen, at once. What he had asked for and still comes waits until he has
    /// acted, and what was to follow waits for the lobby.
    /// </summary>
    public void UncoverTable()
    {
        m_IsUncovering = true;
        m_Late.Call();
        m_Popups.MakeWay();
        m_Tables.Find(static table => table.IsOnScreen)?.MakeWay();
        m_IsUncovering = false;
    }

    /// <summary>Turns a wheel under all popups while a table is being opened.</summary>
    public void ShowLoader(bool isLoading)
    {
        if (isLoading) m_Loader.Show();
        else m_Loader.Hide();
    }

    public void AskToLeave() => AskToLeave(isKey: false);

    internal void Register(PokerPopupManager table)
    {
        m_Tables.Add(table);
        Place(table);
    }

    internal void Unregister(PokerPopupManager table) => m_Tables.Remove(table);

    protected override void OnCreate()
    {
        Node.Stretch = 0;
        Node.Add(m_Popups);
        Node.Add(m_Notices);
        Node.Add(m_Loader);
        Node.Add(new AnswerSign { Layer = UiLayers.Effects });
        m_Escape = Stage.Current.Keyboard.OnEscape(Escape);
        Hear(Stage.Current.Keyboard.WentOn, () => TopInSight?.ReadOnByKey());
        Hear(Stage.Current.Scenes.Loaded, HideForScene);
        Hear(GameEvents.OnRestart, Reset);
        // Whatever has ended with the last player's scene may have left him something to read. Now anybody may come.
        Hear(GameEvents.OnShowLoginScreen, m_Queue.Clear);
    }

    protected override void OnDestroy()
    {
        m_Escape?.Dispose();
    }

    private void Show<TPopup>(object? arguments, Action<PopupLayer> show) where TPopup : BasePopup, new()
    {
        if (m_IsUncovering) m_Queue.Add(Arrival.Event, Open);
        else if (m_Popups.IsPopupOpen<TPopup>() || !m_Late.Keeps<TPopup>(TableOnScreen, m_Popups.Covering is not null, arguments, Open)) Open();

        // What a notice leads to comes over it, and goes with it while the player has to act.
        void Open() => show(m_Notices is { IsOnScreen: true, IsAPopupOpen: true } && !LatePopups.ComesAtOnce<TPopup>() ? m_Notices : m_Popups);
    }

    private void AskToLeave(bool isKey)
    {
        var scenes = SceneLoadManager.Instance;
        if (scenes.IsLoadingScene && scenes.CurrentSceneName != SceneNames.START_SCENE) return;
        if (TableOnScreen is { } table) LeaveQuestion.Ask(ActivePopupManager, table, isKey);
        else Show<QuitGamePopup>();
    }

    private void Place(PokerPopupManager table) => table.IsOnScreen = table.GameId == m_TableOnScreen?.GameId;

    private void Escape()
    {
        if (TopInSight is null && m_Popups.IsLeaving || TopInSight?.Dismiss() == true) return;
        // Over a popup that bars the way there is only one way out.
        if (Top is not null) Show<QuitGamePopup>();
        else if (TableOnScreen?.StepBack() != true) AskToLeave(isKey: true);
    }

    /// <summary>Behind the cover, so that nothing of the last scene is seen in the new one.</summary>
    private void HideForScene(string scene)
    {
        HideAllPopups(closeAll: false);
        m_Popups.FinishLeaving();
        m_Notices.FinishLeaving();
    }

    private void Reset()
    {
        m_Queue.Clear();
        m_Late.Clear();
        m_Loader.Hide();
        TableOnScreen = null;
        // Whatever went wrong before is over, or will be told anew.
        m_Popups.HideWithQueue<ErrorMessagePopup>();
        m_Notices.HideWithQueue<ErrorMessagePopup>();
        // So are the tables that had something to tell.
        m_Notices.HideWithQueue<MessagePopup>();
        Hide<ConnectionPopup>();
        Hide<ReconnectingPopup>();
        m_Popups.ForgetPlayer();
        m_Notices.ForgetPlayer();
    }
}
