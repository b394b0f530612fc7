using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Tables;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// Manages the popups of the whole game, the queue of popups that can wait, and the Escape key. Each table also has a manager for what it
/// reports itself.
/// </summary>
public sealed class PopupManager : Singleton<PopupManager>, IPopupManager, IUpdate
{
    private readonly PopupLayer m_Popups = new() { Name = "Popups", Layer = UiLayers.Popups, AwaitsPictures = true };
    private readonly PopupLayer m_Notices = new() { Name = "Notices", Layer = UiLayers.Popups, AwaitsPictures = true };
    private readonly HUDLoader m_Loader = new() { GivesUp = false, Layer = UiLayers.Hud };
    private readonly List<PokerPopupManager> m_Tables = [];
    private readonly PopupQueue m_Queue = new();
    private readonly LatePopups m_Late = new();
    private readonly AnswerSign m_Sign = new() { Layer = UiLayers.Effects };
    private ITableOnScreen? m_TableOnScreen;
    private IDisposable? m_Escape;
    private double m_IgnoresEscapeUntil;
    private bool m_IsUncovering;

    /// <summary>The last popup from the queue. Players who want to play close such popups quickly, and often press once more.</summary>
    private BasePopup? m_Queued;

    /// <summary>The table that the player is looking at, set by the code that shows tables. Null in the lobby.</summary>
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

    /// <summary>
    /// Returns what the player loses if the game quits now. Empty if quitting costs nothing. Set by the code that manages tables.
    /// </summary>
    public Func<Text> QuittingCost { get; set; } = static () => default;

    /// <summary>The manager of the table on the screen. Null in the lobby.</summary>
    private PokerPopupManager? ActivePopupManager => m_Tables.Find(static table => table.IsOnScreen);

    public bool IsAPopupOpen => m_Popups.IsAPopupOpen || m_Notices.IsAPopupOpen;

    /// <summary>Whether a popup is open that isn't visible yet, because its pictures aren't ready.</summary>
    internal bool IsAwaitingPictures => m_Popups.IsAwaitingPictures;

    public bool IsAnyFullScreenPopupOpen => m_Popups.IsAnyFullScreenPopupOpen || m_Notices.IsAnyFullScreenPopupOpen;
    public bool HidesLobby => m_Popups.HidesLobby || m_Notices.HidesLobby;

    /// <summary>
    /// The topmost popup, without the popups of tables. A banner that darkens nothing doesn't count while a window is open below it or at the
    /// table, unless it lies above a dark notice.
    /// </summary>
    public BasePopup? Top => HasDarkNotice ? m_Notices.Top
        : m_Popups.Top ?? (m_Notices.IsOnScreen && ActivePopupManager?.Top is null ? m_Notices.Top : null);

    /// <summary>The topmost popup, including the popups of the table on screen.</summary>
    public BasePopup? TopInSight => Top ?? ActivePopupManager?.Top;

    /// <summary>Whether a notice is visible that darkens what is behind it.</summary>
    private bool HasDarkNotice => m_Notices is { IsOnScreen: true, Darkens: true };

    /// <summary>Whether a popup is still fading out. A key that is pressed now was meant for that popup.</summary>
    private bool IsClosing => m_Popups.IsLeaving || m_Notices.IsLeaving || ActivePopupManager is { IsLeaving: true };

    /// <summary>Whether a popup covers the player's buttons at the table on screen.</summary>
    public bool IsTableCovered => m_Popups.Covering is not null || ActivePopupManager is { Covering: not null };

    /// <summary>
    /// Whether the player is looking at a table whose buttons no popup covers, or is on the way to a table. Popups that are still open in the
    /// lobby don't count then, since most of them close before the table appears.
    /// </summary>
    public bool IsTableInSight => TableOnScreen is null ? SceneLoadManager.Instance.CurrentSceneName == SceneNames.POKER_SCENE : !IsTableCovered;

    /// <summary>Whether it is the player's turn at the table on screen and no popup covers the player's buttons.</summary>
    public bool IsCalled => m_IsUncovering || TableOnScreen is { WaitsForPlayer: true } && !IsTableCovered;

    /// <summary>Whether the loading screen still hides the popups, so that no key can be meant for them.</summary>
    private static bool IsHidden => LoadingScreen.HasInstance && LoadingScreen.Instance.HidesPopups;

    public bool IsPopupOpen<TPopup>() where TPopup : BasePopup =>
        m_Popups.IsPopupOpen<TPopup>() || m_Notices.IsPopupOpen<TPopup>() || ActivePopupManager?.IsPopupOpen<TPopup>() == true;

    /// <summary>
    /// Shows a popup above all others. If the player has asked for it, and their turn at the table has begun since, it waits until they have
    /// acted. If nobody has asked for it, it is also hidden during each later turn.
    /// </summary>
    public void Show<TPopup>() where TPopup : BasePopup, new() => Show<TPopup>(null, static layer => layer.Show<TPopup>());

    /// <inheritdoc cref="Show{TPopup}()"/>
    public void Show<TPopup>(IPopupArguments<TPopup> arguments) where TPopup : BasePopup, new() => Show(arguments, layer => layer.Show(arguments));

    /// <summary>Shows a message that needs no more than a title and a text.</summary>
    public void ShowMessage(Text title, Text message) => Show(new MessagePopupParams { Title = title, Message = message });

    /// <summary>Shows a general message for errors that have no text of their own.</summary>
    public void ShowSomethingWentWrong(Text buttonText = default, Action? buttonAction = null, Action? closeAction = null) =>
        Show(new ErrorMessagePopupParams
        {
            Title = Text.Key("SOMETHING_WENT_WRONG_TITLE"),
            Message = Text.Key("SOMETHING_WENT_WRONG_MESSAGE"),
            ButtonText = buttonText,
            ButtonAction = buttonAction,
            CloseAction = closeAction,
        });

    public void Hide<TPopup>() where TPopup : BasePopup
    {
        m_Late.Remove<TPopup>();
        ActivePopupManager?.Hide<TPopup>();
        m_Popups.Hide<TPopup>();
        m_Notices.Hide<TPopup>();
    }

    public Action? PutOffChoice() => m_Popups.PutOffChoice();

    public void HideAllPopups(bool closeAll)
    {
        m_Popups.HideAllPopups(closeAll);
        m_Notices.HideAllPopups(closeAll);
    }

    /// <summary>Whether popups wait for the lobby, or may be added in a moment.</summary>
    internal bool HasQueue => !m_Queue.IsEmpty;

    /// <summary>
    /// Shows a popup when the player is in the lobby, no other popup is open, and all popups before it in the queue have been closed.
    /// Popups with the same <paramref name="order"/> appear in the order in which they were added.
    /// </summary>
    public void EnqueuePopup<TPopup>(IPopupArguments<TPopup> arguments, Arrival order = Arrival.Event) where TPopup : BasePopup, new() =>
        m_Queue.Add(order, () => Show(arguments));

    /// <inheritdoc cref="EnqueuePopup{TPopup}(IPopupArguments{TPopup}, Arrival)"/>
    public void EnqueuePopup<TPopup>(Arrival order = Arrival.Event) where TPopup : BasePopup, new() => m_Queue.Add(order, Show<TPopup>);

    /// <summary>
    /// Calls <paramref name="show"/> when its turn in the queue has come. For callers that decide only at that time which popup to show, if
    /// any.
    /// </summary>
    public void EnqueuePopup(Action show, Arrival order = Arrival.Event) => m_Queue.Add(order, show);

    /// <summary>
    /// Holds back all queued popups of the kind <paramref name="from"/> and of later kinds, until the result is disposed of or popups have
    /// waited too long. For callers that still have to find out what to show, or that show several popups in a row.
    /// </summary>
    public IDisposable HoldQueue(Arrival from = Arrival.Event) => m_Queue.HoldFrom(from);

    public void Update()
    {
        m_Notices.IsOnScreen = TableOnScreen is not { WaitsForPlayer: true };
        m_Late.Update(TableOnScreen);
        if (IsCalled) LetPlayerAct();
        if (m_Queue.IsEmpty || !Attention.IsFreeFor(Unasked.QueuedPopup)) return;
        m_Queue.ShowNext(() => m_Popups.IsAPopupOpen);
        // Mr Halvestra's explanation may already lie above the popup.
        m_Queued = m_Popups.Lowest;
    }

    /// <summary>
    /// Closes the popups that cover the player's buttons at the table on screen, except those that must stay open. Popups that the player
    /// has requested but that haven't appeared yet are shown after the player has acted. Popups that the closed ones would have opened wait
    /// until the player is in the lobby.
    /// </summary>
    public void UncoverTable()
    {
        m_IsUncovering = true;
        m_Late.Call();
        m_Popups.MakeWay();
        ActivePopupManager?.MakeWay();
        m_IsUncovering = false;
    }

    /// <summary>Shows a spinner below all popups while a table is being opened.</summary>
    public void ShowLoader(bool isLoading)
    {
        if (isLoading) m_Loader.Show();
        else m_Loader.Hide();
    }

    /// <summary>
    /// Whether it is the player's turn, and began after this time. A popup that isn't visible yet then waits until the player has acted.
    /// </summary>
    internal bool IsCalledSince(double time) => IsCalled && m_Late.CalledAt > time;

    /// <summary>Shows a spinner where the player has pressed, unless the work ends quickly.</summary>
    internal void ShowWaiting(Task work) => m_Sign.Wait(work);

    /// <summary>
    /// Shows a spinner until a request has been answered that the game sends by itself, such as for the contents of a chest that the player has
    /// just won. Requests that follow a press have one anyway.
    /// </summary>
    public void ShowAwaited(Task answer) => m_Sign.WaitAnyway(answer);

    /// <summary>
    /// Lets the player leave the table on screen or, in the lobby, quit the game. Asks for confirmation if necessary. Does nothing while the
    /// player is on their way from one table to the next.
    /// </summary>
    public void AskToLeave()
    {
        var scenes = SceneLoadManager.Instance;
        if (scenes.IsLoadingScene && scenes.CurrentSceneName != SceneNames.START_SCENE) return;
        if (TableOnScreen is { } table) LeaveQuestion.Ask(this, table);
        // The view of the last table is still on the screen while the next one is being joined. A player there doesn't want to quit the game.
        else if (!GamesController.HasInstance || GamesController.Instance is not { IsPlaying: true, Holder.IsCovered: true }) Show<QuitGamePopup>();
    }

    /// <summary>Ignores Escape for a moment, because something has ended by itself and the key may still be meant for it.</summary>
    public void IgnoreEscape(double seconds = Haste.SHORT) => m_IgnoresEscapeUntil = Stage.Current.Time.Real + seconds;

    /// <summary>
    /// Ignores presses and Escape for a moment, because something has ended by itself, such as a scene that the player could also end by a
    /// press, or a table. A press that was meant for it may still come, wherever the pointer is.
    /// </summary>
    public void IgnoreLatePress()
    {
        m_IgnoresEscapeUntil = Stage.Current.Time.Real + Haste.LONG;
        foreach (var popups in (ReadOnlySpan<PopupLayer>)[m_Popups, m_Notices]) popups.Guard.Begin(Haste.LONG, elsewhere: Haste.LONG);
    }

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
        Node.Add(m_Sign);
        m_Escape = Stage.Current.Keyboard.OnEscape(Escape);
        Hear(Stage.Current.Keyboard.ContinuePressed, ReadOn);
        Hear(Stage.Current.Keyboard.Unanswered, key => TopInSight?.ScrollByKey(key.Key));
        Hear(PopupEvents.OnPopupClosed, PauseAfterQueued);
        Hear(PopupEvents.OnPopupClosed, PauseAfterSpeech);
        HearAny(Stage.Current.Scenes.Loaded, HideForScene);
        Hear(GameEvents.OnLoggedOut, ForgetMessages);
        Hear(GameEvents.OnRestart, Reset);
        Hear(GameEvents.OnShowLoginScreen, ForgetWaiting);
    }

    protected override void OnDestroy()
    {
        m_Escape?.Dispose();
    }

    private void Show<TPopup>(IPopupArguments<TPopup>? arguments, Action<PopupLayer> show) where TPopup : BasePopup, new()
    {
        if (m_IsUncovering) m_Queue.Add(Arrival.Event, Open);
        else if (m_Popups.IsPopupOpen<TPopup>() || !m_Late.Keeps<TPopup>(TableOnScreen, m_Popups.Covering is not null, arguments, Open)) Open();

        void Open() => show(LayerFor(arguments));
    }

    private PopupLayer LayerFor<TPopup>(IPopupArguments<TPopup>? arguments) where TPopup : BasePopup, new()
    {
        if (LatePopups.ComesAtOnce<TPopup>()) return m_Popups;
        // If the player opens a popup from a notice, the popup appears above the notice, and both are hidden while it is the player's turn.
        // A banner that only passes by isn't such a notice, but the next banner of its class has to wait for it there.
        if (HasDarkNotice || m_Notices.IsOnScreen && m_Notices.IsPopupOpen<TPopup>()) return m_Notices;
        if (TableOnScreen is null) return m_Popups;
        if (arguments is { IsAboutTable: true } && !m_Popups.IsAPopupOpen) return ActivePopupManager ?? m_Popups;
        var isAsked = Stage.Current.Pointer.AskedAt is not null || m_Popups.Covering is not null;
        return arguments is { IsHiddenInTurns: true } || !isAsked ? m_Notices : m_Popups;
    }

    /// <summary>Ignores presses where the player has closed a popup from the queue, since the board's button often lies there.</summary>
    private void PauseAfterQueued(BasePopup popup)
    {
        if (popup != m_Queued) return;
        m_Queued = null;
        m_Popups.Guard.Begin(Haste.LONG);
    }

    /// <summary>Ignores Escape for a moment, as presses at the same place, if the player may still be reading on by it.</summary>
    private void PauseAfterSpeech(BasePopup popup)
    {
        if (popup.PausesAfter) m_IgnoresEscapeUntil = Stage.Current.Time.Real + Haste.LONG;
    }

    /// <summary>Lets the player press their buttons at the table although popups still await their pictures.</summary>
    private void LetPlayerAct()
    {
        m_Popups.Uncover();
        foreach (var table in m_Tables) table.Uncover();
    }

    private void Place(PokerPopupManager table) => table.IsOnScreen = table.GameId == m_TableOnScreen?.GameId;

    private void ReadOn()
    {
        if (!IsHidden) TopInSight?.ReadOnByKey();
    }

    private void Escape()
    {
        if (IsHidden || Stage.Current.Time.Real < m_IgnoresEscapeUntil || (TopInSight is null ? IsClosing : TopInSight.Dismiss())) return;
        // If the topmost popup can't be closed, the player can only quit the game.
        if (Top is not null) Show<QuitGamePopup>();
        else if (TableOnScreen?.StepBack() != true) AskToLeave();
    }

    /// <summary>Closes the popups of the last scene. Called while the loading screen covers everything.</summary>
    private void HideForScene()
    {
        HideAllPopups(closeAll: false);
        m_Popups.FinishLeaving();
        m_Notices.FinishLeaving();
    }

    /// <summary>Drops what the last player hasn't been shown yet, since the next one may be somebody else.</summary>
    private void ForgetWaiting()
    {
        m_Queue.Clear();
        m_Late.Clear();
        m_Popups.DropWaiting<MessagePopup>();
        m_Notices.DropWaiting<MessagePopup>();
    }

    /// <summary>Closes the messages to a player who has logged out. If the game restarts by itself, the player can still read them.</summary>
    private void ForgetMessages()
    {
        m_Late.Clear();
        m_Popups.HideWithQueue<MessagePopup>();
        m_Notices.HideWithQueue<MessagePopup>();
    }

    private void Reset()
    {
        m_Queue.Clear();
        m_Late.KeepMessages();
        m_Loader.Hide();
        TableOnScreen = null;
        // After a restart, earlier errors no longer matter, or the server reports them again.
        m_Popups.HideWithQueue<ErrorMessagePopup>();
        m_Notices.HideWithQueue<ErrorMessagePopup>();
        m_Popups.ForgetPlayer();
        m_Notices.ForgetPlayer();
    }
}
