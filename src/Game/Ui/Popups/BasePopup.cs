using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Lifecycle;

namespace Quillfern.Game.Ui;

/// <summary>
/// A dialog over the dimmed screen. Each manager has at most one popup of each class. It creates the popup at its first showing and finds
/// it by its class. The content is built again for each showing, so that nothing is left of the last one.
/// </summary>
public abstract class BasePopup : Node
{
    private const float SLIDE_SECONDS = 0.5f;
    private const float FADE_SECONDS = 0.33f;

    /// <summary>The space that an enlarged panel leaves free at each side, also for its cross.</summary>
    private const float BESIDE = 60;

    private Node? m_Panel;
    private PopupLayer? m_Manager;
    private bool m_IsStale;
    private double m_AppearedAt;

    protected BasePopup()
    {
        Stretch = 0;
        Active = false;
    }

    /// <summary>Whether the popup slides in. If not, it appears at once.</summary>
    public virtual bool AnimateMenu => true;

    /// <summary>Whether the popup closes when another scene has been loaded.</summary>
    public virtual bool CloseOnSceneSwitch => true;

    /// <summary>Whether Escape can't close the popup. It asks whether to quit the game instead.</summary>
    public virtual bool DontHideOnQuit => false;

    /// <summary>Whether the popup covers the whole screen.</summary>
    public virtual bool FullScreenPopup => false;

    /// <summary>Whether the popup hides the lobby completely from its first frame on, so that the lobby needn't be drawn.</summary>
    public virtual bool HidesLobby => false;

    /// <summary>Whether the popup closes when another table comes on screen.</summary>
    public virtual bool CloseOnPokerGameDeactivated => false;

    /// <summary>Whether the popup stays above those that open later, except for those that the player opens by a press.</summary>
    public virtual bool IsUrgent => false;

    /// <summary>How dark the popup makes what is behind it, 0 to 1. With 0 the player can still use what is behind it.</summary>
    public virtual float Dims => 0.66f;

    /// <summary>
    /// Whether the popup leaves the player's buttons at a table free even in tall windows. Only matters if <see cref="Dims"/> is 0.
    /// </summary>
    public virtual bool LeavesAnswers => false;

    /// <summary>
    /// Whether a character speaks here and each press leads on. Presses right after the last sentence are ignored for longer.
    /// </summary>
    public virtual bool IsSpeech => false;

    /// <summary>Whether the popup belongs to the one below it, which then isn't darkened.</summary>
    public virtual bool SharesLight => false;

    /// <summary>Whether the player's chips are shown above the popup, because the player decides here what to pay.</summary>
    public virtual bool ShowsPurse => false;

    /// <summary>Whether the player's board money is shown beside their chips.</summary>
    public virtual bool ShowsBoardMoney => false;

    /// <summary>Whether the player stakes chips here and should be shown free chips that wait for them.</summary>
    public virtual bool ShowsFreeChips => false;

    /// <summary>
    /// Whether a press on the chip counter opens the shop while this popup is open. Over most popups the counter only shows the amount.
    /// </summary>
    public virtual bool LeadsToMerchant => false;

    /// <summary>Whether the menu and the other tables stay bright and usable, because the popup asks nothing.</summary>
    public virtual bool LeavesHud => false;

    /// <summary>
    /// Whether the popup goes on at a table that isn't on screen, because the server doesn't wait for the player to watch.
    /// </summary>
    public virtual bool PlaysUnseen => false;

    /// <summary>
    /// Whether the player chooses another table here. If the table below ends while this is open, the popup closes to show the result, and
    /// then opens again.
    /// </summary>
    public virtual bool LeadsToTable => false;

    /// <summary>The currency that the player has too little of. Its counter turns red and leads to more. Null for none.</summary>
    public virtual RewardType? Lacks => null;

    /// <summary>Whether the popup closes, whatever it is showing, when the player needs their buttons at a table.</summary>
    public virtual bool MakesWay => !DontHideOnQuit;

    public bool IsOpen { get; private set; }

    /// <summary>Shows the popup again with the same arguments, above whatever is on the screen at that time.</summary>
    internal Action? ShowAgain { get; set; }

    public IPopupManager ParentPopupManager => Manager;

    /// <summary>Whether the popup's table is on screen, so that its sounds may be heard.</summary>
    protected bool IsHeard => Manager.IsOnScreen;

    internal PopupLayer Manager
    {
        private get => m_Manager ?? throw new InvalidOperationException($"{Name} belongs to no manager: show it through one.");
        set => m_Manager = value;
    }

    /// <summary>
    /// Events that change the content. After each of them the open popup is redrawn in its place. It keeps typed text, scroll positions and
    /// choices, and waits until the player isn't pressing anything and no button waits for an answer.
    /// </summary>
    protected virtual IEnumerable<IEvent> Follows => [];

    /// <summary>
    /// Whether the popup closes only because the game quits or restarts, for example when the player logs out. It must not claim or open
    /// anything then, since the player wouldn't see it.
    /// </summary>
    protected static bool IsGameEnding => Stage.Current.IsQuitting || ApplicationManager.Instance.Restarting;

    /// <summary>Whether <see cref="Build"/> redraws a popup that is already open, so that the player's choices have to be kept.</summary>
    protected bool IsRedrawn { get; private set; }

    /// <summary>
    /// Builds the content in its final position, usually a <see cref="PopupPanel"/>. This may run again at any time, so it only draws the
    /// current state. Whatever the popup starts belongs in <see cref="OnShown"/>.
    /// </summary>
    protected abstract Node Build();

    public void Hide()
    {
        if (!IsOpen) return;
        IsOpen = false;
        // A popup that hasn't appeared yet has nothing to fade out.
        if (Active && m_Panel is not null) Manager.LetGo(m_Panel);
        else m_Panel?.Destroy();
        Active = false;
        m_Panel = null;
        Manager.NoteClosed(this);
        HearNoMore();
        OnHidden();
        ShowNext();
    }

    /// <summary>
    /// Hands over the visible panel, for a table whose picture stays on screen after the table has closed. Null if the popup isn't on
    /// screen.
    /// </summary>
    internal Node? GivePanel()
    {
        var panel = Active ? m_Panel : null;
        if (panel is not null) m_Panel = null;
        return panel;
    }

    /// <summary>Does what Escape and the cross do. Returns false if the player can't get past this popup.</summary>
    public virtual bool Dismiss()
    {
        if (DontHideOnQuit) return false;
        Hide();
        return true;
    }

    /// <summary>
    /// Does what Enter and Space do while no control has the keyboard focus. Does nothing in popups where the player has to decide
    /// something.
    /// </summary>
    protected virtual void ReadOn() { }

    /// <summary>Goes on after a key press, unless the popup has only just appeared and the player can't have read it.</summary>
    internal void ReadOnByKey()
    {
        if (Active && !Manager.IsHurried) ReadOn();
    }

    /// <summary>
    /// Closes the popup at once and without an answer, because a table needs the player. <see cref="Drafts"/> keeps what the player was
    /// writing.
    /// </summary>
    internal virtual void MakeWay()
    {
        if (MakesWay) Hide();
    }

    /// <summary>Hides the popup and drops everything that waits to be shown in it.</summary>
    internal virtual void HideWithQueue() => Hide();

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

    /// <summary>Receives the arguments for the next showing. Returns false if the popup is busy and keeps them for later.</summary>
    internal virtual bool Accept(object? arguments) => true;

    private protected virtual void ShowNext() { }

    internal void Show()
    {
        try
        {
            var panel = Build();
            m_Panel?.Destroy();
            m_Panel = panel;
            Add(panel);
            Active = false;
            IsOpen = true;
            m_IsStale = false;
            HearNoMore();
            foreach (var happening in Follows) HearAny(happening, Redraw);
            OnShown();
        }
        catch (Exception fault)
        {
            Log.Error($"Can't show popup: {Name}", fault);
            GiveUp();
            return;
        }
        Manager.NoteOpened(this);
    }

    /// <summary>Redraws the open popup as soon as that disturbs nobody.</summary>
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
    private bool IsInUse => Stage.Current.Pointer.Held != 0
        || AnimateMenu && Stage.Current.Time.Real - m_AppearedAt < SLIDE_SECONDS
        || m_Panel?.Find<Button>().Any(static button => button.IsLocked) == true;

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
            Log.Error($"Can't draw popup anew: {Name}", fault);
        }
        finally
        {
            IsRedrawn = false;
        }
    }

    /// <summary>Ends a popup that can't be shown as if the player had seen it, since other code may wait for its end.</summary>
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
        if (AnimateMenu) SlideIn(m_Panel);
        return true;
    }

    private static void SlideIn(Node panel)
    {
        var rest = panel.Y;
        panel.Y += panel.Extent.Y / 8;
        panel.TweenY(rest, SLIDE_SECONDS, Ease.OutExpo).Unscaled();
        panel.Alpha = 0;
        panel.TweenAlpha(1, FADE_SECONDS, Ease.Linear).Unscaled();
    }
}

/// <summary>A popup that needs arguments.</summary>
public abstract class BasePopup<TArguments> : BasePopup where TArguments : class
{
    private readonly Queue<TArguments> m_Waiting = [];
    private TArguments? m_Arguments;

    /// <summary>Whether new arguments wait until the player has closed the popup, instead of replacing what they are reading.</summary>
    protected virtual bool ShowsOneByOne => false;

    /// <summary>Whether the second arguments would show nothing that the first don't show. Duplicates are dropped.</summary>
    protected virtual bool IsSame(TArguments first, TArguments second) => false;

    protected TArguments Arguments => m_Arguments ?? throw new InvalidOperationException($"{Name} has not been told what to show.");

    internal override bool Accept(object? arguments)
    {
        var taken = (TArguments?)arguments ?? throw new ArgumentNullException(nameof(arguments), $"{Name} has to be told what to show.");
        if (IsOpen && ShowsOneByOne)
        {
            if (!m_Waiting.Prepend(Arguments).Any(data => IsSame(data, taken))) m_Waiting.Enqueue(taken);
            return false;
        }
        m_Arguments = taken;
        return true;
    }

    /// <summary>
    /// Closes the popup and moves what waits behind it to the lobby's queue. <see cref="BasePopup.OnHidden"/> runs for each of these now,
    /// so that rewards reach their counters at once.
    /// </summary>
    internal override void MakeWay()
    {
        if (!IsOpen || !MakesWay) return;
        TArguments[] unread = [.. m_Waiting];
        m_Waiting.Clear();
        base.MakeWay();
        foreach (var next in unread)
        {
            m_Arguments = next;
            OnHidden();
            PopupManager.Instance.Enqueue(() =>
            {
                if (!IsDestroyed && Accept(next)) Show();
            });
        }
    }

    internal override void HideWithQueue()
    {
        m_Waiting.Clear();
        base.HideWithQueue();
    }

    private protected override void ShowNext()
    {
        while (m_Waiting.TryDequeue(out var next))
        {
            m_Arguments = next;
            if (!IsDestroyed)
            {
                Show();
                return;
            }
            // The manager has been destroyed. What still waits ends as if the player had seen it.
            OnHidden();
        }
    }
}
