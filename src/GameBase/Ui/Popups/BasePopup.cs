using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Lifecycle;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// A dialog, usually over the dimmed screen. Each manager has at most one popup of each class, which it creates when the popup is first
/// shown. The content is built again at each showing, so that nothing of the previous showing is left.
/// </summary>
public abstract class BasePopup : Node
{
    private const float SLIDE_SECONDS = 0.5f;
    private const float FADE_SECONDS = 0.33f;

    /// <summary>The space that an enlarged panel leaves free at each side, also for its cross.</summary>
    private const float BESIDE = 60;

    /// <summary>From this area on, in canvas units, a picture counts as large.</summary>
    private const float LARGE = 200 * 200;

    private Node? m_Panel;

    /// <summary>The panel that the current one replaces. It stays until the current one has faded in. Null if the popup was closed before.</summary>
    private Node? m_Replaced;
    private PopupLayer? m_ParentPopupManager;
    private bool m_IsStale;
    private double m_AppearedAt;

    protected BasePopup()
    {
        (Stretch, IsWindow) = (0, true);
        Active = false;
    }

    /// <summary>What the popup is to the player. This decides how it comes and what it covers.</summary>
    public virtual PopupKind Kind => PopupKind.Window;

    /// <summary>Whether the popup slides in. If not, it is visible immediately.</summary>
    public virtual bool AnimateMenu => Kind is PopupKind.Window or PopupKind.Message;

    /// <summary>Whether the popup closes when another scene has been loaded.</summary>
    public virtual bool CloseOnSceneSwitch => true;

    /// <summary>
    /// Whether Escape leaves the popup open. Escape then asks whether to quit the game or, if the popup belongs to a table, whether to
    /// leave the table.
    /// </summary>
    public virtual bool DontHideOnQuit => false;

    /// <summary>Whether the popup covers the whole screen.</summary>
    public virtual bool FullScreenPopup => Kind == PopupKind.Screen;

    /// <summary>Whether the popup hides the lobby completely from its first frame on, so that the lobby needn't be drawn.</summary>
    public virtual bool HidesLobby => false;

    /// <summary>Whether the popup closes when another table comes on screen.</summary>
    public virtual bool CloseOnPokerGameDeactivated => false;

    /// <summary>
    /// Whether the popup stays above popups that open later. Only others that stay on top, and popups that the player opens by a press, can
    /// appear above it.
    /// </summary>
    public virtual bool StaysOnTop => Kind == PopupKind.Message || this is IUrgentPopup;

    /// <summary>
    /// How dark the popup makes everything behind it, 0 to 1. If 0, the player can still use the controls behind the popup.
    /// </summary>
    public virtual float Dims => 0.66f;

    /// <summary>
    /// Whether the popup leaves the player's buttons at a table free even in tall windows, where popups usually cover these buttons. Only
    /// matters if <see cref="Dims"/> is 0.
    /// </summary>
    public virtual bool LeavesAnswers => false;

    /// <summary>
    /// Whether players often press once more when the popup has closed, as after a conversation that each press continues. Presses at the
    /// same place are then ignored for longer than usual.
    /// </summary>
    public virtual bool PausesAfter => false;

    /// <summary>
    /// Whether a press in the popup may spend chips or play money. When it appears, presses are ignored for longer than usual.
    /// </summary>
    public virtual bool Spends => ShowsPurse;

    /// <summary>
    /// Whether the popup only passes by, and leaves the controls behind it where they are. No press is ignored when it appears or closes.
    /// </summary>
    public virtual bool PassesBy => false;

    /// <summary>Whether the popup belongs to the popup below it. The popup below then stays bright.</summary>
    public virtual bool SharesLight => false;

    /// <summary>Whether the player's chips are shown above the popup, because the player decides here how many of them to spend.</summary>
    public virtual bool ShowsPurse => false;

    /// <summary>Whether the player's board money is shown beside their chips.</summary>
    public virtual bool ShowsBoardMoney => false;

    /// <summary>Whether the popup also shows free chips that the player can collect, because the player stakes chips here.</summary>
    public virtual bool ShowsFreeChips => false;

    /// <summary>
    /// Whether a press on the chip counter opens the shop while this popup is open. Over most popups the counter only shows the amount.
    /// </summary>
    public virtual bool LeadsToMerchant => false;

    /// <summary>
    /// Whether the menu and the buttons of the other tables stay bright and usable, because the popup only informs the player.
    /// </summary>
    public virtual bool LeavesHud => false;

    /// <summary>
    /// Whether the popup also appears while its table isn't on screen. Used if the server doesn't wait until the player has seen the popup.
    /// </summary>
    public virtual bool PlaysUnseen => false;

    /// <summary>
    /// Whether the player chooses a new table in this popup. If one of the player's tables ends in the meantime, the popup closes so that
    /// the result is visible, and opens again afterwards.
    /// </summary>
    public virtual bool LeadsToTable => false;

    /// <summary>
    /// The currency of which the player doesn't have enough. Its counter turns red, and a press on the counter leads to more. Null for
    /// none.
    /// </summary>
    public virtual RewardType? Lacks => null;

    /// <summary>Whether the popup closes when it is the player's turn and the player needs the buttons behind it.</summary>
    public virtual bool MakesWay => !DontHideOnQuit;

    public bool IsOpen { get; private set; }

    /// <summary>
    /// The names of the large pictures that the popup begins with. It appears when they are ready, so that they don't arrive one by one. All
    /// large <see cref="Image"/>s are found by themselves, and small ones if <see cref="AwaitsSmallPictures"/> is true.
    /// </summary>
    protected internal virtual IEnumerable<string> LargePictures
    {
        get
        {
            var least = AwaitsSmallPictures ? 0 : LARGE;
            return Find<Image>()
                .Where(image => image is { Active: true, Picture.File: not null } && image.PreferredSize is var size && size.X * size.Y >= least)
                .Select(static image => image.Picture!.Name);
        }
    }

    /// <summary>
    /// Whether the popup also waits for its small pictures. By default, it does so if it opens by itself, since nobody is waiting for it.
    /// </summary>
    protected virtual bool AwaitsSmallPictures => Stage.Current.Pointer.AskedAt is null;

    /// <summary>Whether the popup is open but still invisible, because its pictures aren't ready.</summary>
    internal bool AwaitsPictures { get; set; }

    /// <summary>Shows the popup again with the same arguments, above the popups of all tables. Null for a popup without arguments.</summary>
    internal Action? ShowAgain { get; set; }

    /// <summary>Shows other arguments in a popup of the same class, above the popups of all tables. Null for a popup without arguments.</summary>
    internal Action<object>? ShowOther { get; set; }

    /// <summary>Whether the popup lies over its table, and not above all tables.</summary>
    public bool IsAtTable => ParentPopupManager is PokerPopupManager;

    /// <summary>
    /// Whether the player can see the popup. If not, it plays no sounds: its table isn't on the screen, or it waits until the player has
    /// acted.
    /// </summary>
    public bool IsOnScreen => ParentPopupManager.IsOnScreen;

    /// <summary>Whether no other popup is open below this one.</summary>
    private protected bool IsLowest => ParentPopupManager.Lowest == this;

    internal PopupLayer ParentPopupManager
    {
        private get => m_ParentPopupManager ?? throw new InvalidOperationException($"{Name} must be shown through the PopupManager.");
        set => m_ParentPopupManager = value;
    }

    /// <summary>
    /// Events that change the content. After each of them the open popup is redrawn. Typed text, scroll positions and choices stay as they
    /// are. The popup waits with this until the player isn't pressing anything and no button is waiting for an answer.
    /// </summary>
    protected virtual IEnumerable<IEvent> Follows => [];

    /// <summary>An event after which the popup makes no sense any more, so that it closes without an answer. Null for none.</summary>
    protected virtual IEvent? ClosesWith => null;

    /// <summary>
    /// Whether the game is quitting or restarting, for example because the player logs out. A popup that closes for this reason must not
    /// collect or open anything, since the player wouldn't see it.
    /// </summary>
    protected static bool IsGameEnding => Stage.Current.IsQuitting || ApplicationManager.Instance.Restarting;

    /// <summary>
    /// Whether <see cref="Build"/> is called to redraw a popup that is already open, so that the player's choices must be kept.
    /// </summary>
    protected bool IsRedrawn { get; private set; }

    /// <summary>
    /// Builds the content in its final position, usually a <see cref="PopupPanel"/>. This may be called again at any time, so it should
    /// only draw the current state. Requests, sounds and subscriptions belong in <see cref="OnShown"/>.
    /// </summary>
    protected abstract Node Build();

    /// <summary>Shows another popup where this one lies.</summary>
    protected void Show<TPopup>() where TPopup : BasePopup, new() => ParentPopupManager.Show<TPopup>();

    /// <inheritdoc cref="Show{TPopup}()"/>
    protected void Show<TPopup>(IPopupArguments<TPopup> arguments) where TPopup : BasePopup, new() => ParentPopupManager.Show(arguments);

    public void Hide()
    {
        if (!IsOpen) return;
        IsOpen = false;
        // A popup that hasn't appeared yet has nothing to fade out.
        if (Active && m_Panel is not null) ParentPopupManager.LetGo(m_Panel);
        else m_Panel?.Destroy();
        Active = false;
        m_Panel = null;
        m_Replaced?.Destroy();
        ParentPopupManager.NoteClosed(this);
        HearNoMore();
        OnHidden();
        ShowNext();
    }

    /// <summary>
    /// Hands the visible panel over to the caller, so that it stays on screen after the popup has closed or shows something else. Returns
    /// null if the popup isn't on screen.
    /// </summary>
    protected internal Node? GivePanel()
    {
        var panel = Active ? m_Panel : null;
        if (panel is not null) m_Panel = null;
        return panel;
    }

    /// <summary>Closes the popup as Escape and the cross do. Returns false if the player can't close this popup.</summary>
    public virtual bool Dismiss()
    {
        if (DontHideOnQuit) return false;
        Hide();
        return true;
    }

    /// <summary>
    /// Called for Enter and Space while no control has the keyboard focus. Does what a press anywhere does, so nothing in popups in which
    /// the player has to decide something.
    /// </summary>
    protected virtual void ReadOn()
    {
        var cover = Find<Blocker>().LastOrDefault(static cover => cover is { Pressed: not null, AnswersInput: true });
        if (Haste.Of(cover) is { } haste) haste.Extend();
        else cover?.Pressed?.Invoke();
    }

    /// <summary>Handles Enter and Space, unless the popup has only just appeared and the player can't have read it.</summary>
    internal void ReadOnByKey()
    {
        if (!ParentPopupManager.Guard.TryIgnoreKey() && Active) ReadOn();
    }

    /// <summary>Scrolls the largest list with Up and Down, and turns pages with Left and Right, since Tab only reaches what can be pressed.</summary>
    internal void ScrollByKey(Key key)
    {
        if (key is Key.Left or Key.Right)
        {
            var pages = Find<SnappingScrollRect>().FirstOrDefault(static pages => pages.AnswersInput);
            pages?.LerpToPage(pages.CurrentPage + (key == Key.Right ? 1 : -1));
            return;
        }
        var notches = key switch { Key.Up => -1, Key.Down => 1, _ => 0 };
        if (notches == 0) return;
        Find<ScrollView>().Where(static list => list is { IsVertical: true, AnswersInput: true, Range.Y: > 0 })
            .MaxBy(static list => list.Extent.X * list.Extent.Y)?.ScrollBy(new Vector2(0, notches));
    }

    /// <summary>
    /// Closes the popup immediately and without an answer, because it is the player's turn at a table. Does nothing if
    /// <see cref="MakesWay"/> is false. <see cref="Drafts"/> keeps what the player was writing.
    /// </summary>
    protected internal virtual void MakeWay()
    {
        if (MakesWay) Hide();
    }

    /// <summary>Closes the popup, and drops the arguments that are waiting to be shown in it.</summary>
    internal void HideWithQueue()
    {
        DropWaiting();
        Hide();
    }

    /// <summary>Drops the arguments that are waiting to be shown in the popup.</summary>
    internal virtual void DropWaiting() { }

    /// <summary>
    /// Called at each showing, after the panel has been built. Event subscriptions made here end when the popup is hidden.
    /// </summary>
    protected virtual void OnShown() { }

    /// <summary>Called when the popup becomes visible. That may be some time after <see cref="OnShown"/>.</summary>
    protected virtual void OnAppeared() { }

    protected virtual void OnHidden() { }

    protected override bool Arranges => true;

    /// <summary>Enlarges the panel in tall windows, which have room for it and for characters that sit on it.</summary>
    protected override void Arrange()
    {
        if (m_Panel is not PopupPanel) return;
        var room = Math.Min((Extent.X - 2 * BESIDE) / m_Panel.Extent.X, Extent.Y / Screen.Design.Y);
        m_Panel.Scale = new Vector2(Math.Clamp(room, 1, WindowShape.Grown));
    }

    /// <summary>
    /// Receives the arguments for the next showing. Returns false if the popup can't be shown with them now, because they have become
    /// pointless, or because the player first has to close what it shows.
    /// </summary>
    internal virtual bool Accept(object? arguments) => true;

    private protected virtual void ShowNext() { }

    internal void Show()
    {
        try
        {
            var panel = Build();
            if (Active && AnimateMenu && m_Panel is { } before) Replace(before);
            else m_Panel?.Destroy();
            m_Panel = panel;
            Add(panel);
            Active = false;
            IsOpen = true;
            m_IsStale = false;
            HearNoMore();
            foreach (var happening in Follows) HearAny(happening, Redraw);
            if (ClosesWith is { } end) HearAny(end, Hide);
            OnShown();
        }
        catch (Exception fault)
        {
            Log.Error($"Can't show popup: {Name}", fault);
            GiveUp();
            return;
        }
        ParentPopupManager.NoteOpened(this);
    }

    /// <summary>Redraws the open popup as soon as this doesn't disturb the player.</summary>
    protected void Redraw()
    {
        if (!IsOpen || m_IsStale) return;
        m_IsStale = true;
        if (IsEnabled) Run(DrawWhenFree());
    }

    private IEnumerator DrawWhenFree()
    {
        yield return new Until(() => !IsInUse);
        m_IsStale = false;
        DrawAnew();
    }

    /// <summary>Whether the player is pressing or dragging, a button waits for its answer, or the popup is still sliding in.</summary>
    private bool IsInUse => Stage.Current.Pointer.IsHeld
        || AnimateMenu && Stage.Current.Time.Real - m_AppearedAt < SLIDE_SECONDS
        || m_Panel?.Find<Button>().Any(static button => button.IsLocked) == true
        || IsBeingRead;

    /// <summary>Whether the player is reading something that would disappear if the popup were redrawn now.</summary>
    protected virtual bool IsBeingRead => false;

    private void DrawAnew()
    {
        if (m_Panel is not { } before) return;
        IsRedrawn = true;
        try
        {
            var panel = Build();
            StateTransfer.Pass(before, panel);
            Insert(before.ChildIndex, panel);
            m_Panel = panel;
            before.Active = false;
            before.Destroy();
            ArrangeNow();
        }
        catch (Exception fault)
        {
            Log.Error($"Can't redraw popup: {Name}", fault);
        }
        finally
        {
            IsRedrawn = false;
        }
    }

    /// <summary>
    /// Ends a popup whose content can't be built, in the same way as if the player had closed it, since other code may wait for that.
    /// </summary>
    private void GiveUp()
    {
        if (IsOpen)
        {
            Hide();
            return;
        }
        OnHidden();
        ShowNext();
    }

    /// <summary>Makes the popup visible. Returns false if it is visible already.</summary>
    internal bool Appear()
    {
        if (Active || m_Panel is null) return false;
        Active = true;
        ArrangeNow();
        m_AppearedAt = Stage.Current.Time.Real;
        if (m_IsStale) Run(DrawWhenFree());
        OnAppeared();
        if (!AnimateMenu) return true;
        if (m_Replaced is { IsDestroyed: false } before)
        {
            // The shade now lies between them.
            before.BringToFront();
            BringToFront();
            FadeIn(m_Panel).OnComplete(before.Destroy);
        }
        else SlideIn(m_Panel);
        return true;
    }

    /// <summary>Keeps a panel in sight until the next one has faded in, so that what is behind the popup doesn't shine through.</summary>
    private void Replace(Node before)
    {
        m_Replaced?.Destroy();
        m_Replaced = before;
        before.Interactable = false;
        ParentPopupManager.Insert(ChildIndex, before);
    }

    private static void SlideIn(Node panel)
    {
        var rest = panel.Y;
        panel.Y += panel.Extent.Y / 8;
        panel.TweenY(rest, SLIDE_SECONDS, Ease.OutExpo).Unscaled();
        FadeIn(panel);
    }

    private static Tween FadeIn(Node panel)
    {
        panel.Alpha = 0;
        return panel.TweenAlpha(1, FADE_SECONDS, Ease.Linear).Unscaled();
    }
}

/// <summary>A popup that needs arguments.</summary>
public abstract class BasePopup<TArguments> : BasePopup where TArguments : class
{
    private readonly Queue<TArguments> m_Waiting = [];
    private TArguments? m_Arguments;

    /// <summary>
    /// Whether new arguments wait until the player has closed the popup. If not, they replace what the player is reading.
    /// </summary>
    protected virtual bool ShowsOneByOne => false;

    /// <summary>Whether the second arguments would show the same as the first. The popup then isn't shown a second time.</summary>
    protected virtual bool IsSame(TArguments first, TArguments second) => false;

    protected override IEvent? ClosesWith => (m_Arguments as FleetingArguments)?.ClosesWith;

    protected TArguments Arguments => m_Arguments ?? throw new InvalidOperationException($"{Name} has no arguments.");

    internal override bool Accept(object? arguments)
    {
        var taken = (TArguments?)arguments ?? throw new ArgumentNullException(nameof(arguments), $"{Name} needs arguments.");
        if (IsPointless(taken)) return false;
        if (IsOpen && ShowsOneByOne)
        {
            if (!m_Waiting.Prepend(Arguments).Any(data => !IsPointless(data) && IsSame(data, taken))) m_Waiting.Enqueue(taken);
            return false;
        }
        m_Arguments = taken;
        return true;
    }

    private static bool IsPointless(TArguments arguments) => arguments is FleetingArguments { IsPointless: true };

    /// <summary>
    /// Closes the popup, and moves the arguments that are waiting to be shown in it to the lobby's queue. <see cref="BasePopup.OnHidden"/>
    /// is also called for each of these arguments, so that their rewards reach the counters immediately.
    /// </summary>
    protected internal override void MakeWay()
    {
        if (!IsOpen || !MakesWay) return;
        TArguments[] unread = [.. m_Waiting];
        m_Waiting.Clear();
        base.MakeWay();
        // By the time the player is in the lobby, this popup may have been destroyed with its table.
        var show = ShowOther;
        foreach (var next in unread)
        {
            m_Arguments = next;
            OnHidden();
            PopupManager.Instance.EnqueuePopup(() => show?.Invoke(next));
        }
    }

    internal override void DropWaiting() => m_Waiting.Clear();

    /// <summary>
    /// Drops some of the arguments that are waiting to be shown in the popup. <see cref="BasePopup.OnHidden"/> is called for each of them, as if
    /// the player had seen it.
    /// </summary>
    private protected void SkipWaiting(Predicate<TArguments> isSkipped)
    {
        var shown = m_Arguments;
        // Those that stay go round once, and so keep their order.
        for (var left = m_Waiting.Count; left > 0; left--)
        {
            m_Arguments = m_Waiting.Dequeue();
            if (isSkipped(m_Arguments)) OnHidden();
            else m_Waiting.Enqueue(m_Arguments);
        }
        m_Arguments = shown;
    }

    private protected override void ShowNext()
    {
        while (m_Waiting.TryDequeue(out var next))
        {
            if (IsPointless(next)) continue;
            m_Arguments = next;
            if (!IsDestroyed)
            {
                Show();
                return;
            }
            // The manager has been destroyed. The remaining arguments are treated as if the player had seen them.
            OnHidden();
        }
    }
}
