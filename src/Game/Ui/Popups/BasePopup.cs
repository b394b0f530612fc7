using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Lifecycle;

namespace Quillfern.Game.Ui;

/// <summary>
/// A dialog over the dimmed screen. Each manager has at most one of each class, made when it is first shown and known by the name of its
/// class. What it shows is built anew each time, so nothing of an earlier showing is left in it.
/// </summary>
public abstract class BasePopup : Node
{
    private const float SLIDE_SECONDS = 0.5f;
    private const float FADE_SECONDS = 0.33f;

    /// <summary>What a panel that has grown leaves free beside it, also for its cross.</summary>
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

    /// <summary>False: the popup is there at once, without sliding in.</summary>
    public virtual bool AnimateMenu => true;

    /// <summary>Hides itself when a scene has been loaded.</summary>
    public virtual bool CloseOnSceneSwitch => true;

    /// <summary>Escape doesn't close it, but asks whether to leave.</summary>
    public virtual bool DontHideOnQuit => false;

    /// <summary>Covers the whole screen.</summary>
    public virtual bool FullScreenPopup => false;

    /// <summary>Nothing of what lies below it can be seen, from its first picture on: the lobby needn't be drawn.</summary>
    public virtual bool HidesLobby => false;

    /// <summary>Hides itself when another table comes on screen.</summary>
    public virtual bool CloseOnPokerGameDeactivated => false;

    /// <summary>Stays above all others, whatever opens later, save what is pressed in it.</summary>
    public virtual bool IsUrgent => false;

    /// <summary>How dark the popup makes what lies behind it, 0 to 1. With 0 that can be used meanwhile.</summary>
    public virtual float Dims => 0.66f;

    /// <summary>What lies beside the player's answers at a table does so in tall windows, too.</summary>
    public virtual bool LeavesAnswers => false;

    /// <summary>Somebody speaks, and each press leads on.</summary>
    public virtual bool IsSpeech => false;

    /// <summary>Belongs to the popup below it, which stays in the light.</summary>
    public virtual bool SharesLight => false;

    /// <summary>The player chooses what to pay, and sees what he has meanwhile.</summary>
    public virtual bool ShowsPurse => false;

    /// <summary>Beside the chips the player sees his board money.</summary>
    public virtual bool ShowsBoardMoney => false;

    /// <summary>The player stakes chips here, and is told of free ones that wait for him.</summary>
    public virtual bool ShowsFreeChips => false;

    /// <summary>A press on the purse leads to the merchant, although this is open. Over most popups it only tells how much there is.</summary>
    public virtual bool LeadsToMerchant => false;

    /// <summary>Nothing is asked here: the menu and the other tables stay in the light, and can be used meanwhile.</summary>
    public virtual bool LeavesHud => false;

    /// <summary>The popup keeps to somebody else's time, so it goes on at a table out of sight.</summary>
    public virtual bool PlaysUnseen => false;

    /// <summary>Whether the player chooses another table here. If the table below ends meanwhile, they see how, and then choose on.</summary>
    public virtual bool LeadsToTable => false;

    /// <summary>What the player has too little of: its counter is red, and leads to more.</summary>
    public virtual RewardType? Lacks => null;

    /// <summary>Goes when the player wants his answers at a table, whatever it is showing.</summary>
    public virtual bool MakesWay => !DontHideOnQuit;

    public bool IsOpen { get; private set; }

    /// <summary>Shows the popup once more with the same arguments, over whatever is on the screen then.</summary>
    internal Action? ShowAgain { get; set; }

    public IPopupManager ParentPopupManager => Manager;

    /// <summary>False while its table is out of sight.</summary>
    protected bool IsHeard => Manager.IsOnScreen;

    internal PopupLayer Manager
    {
        private get => m_Manager ?? throw new InvalidOperationException($"{Name} belongs to no manager: show it through one.");
        set => m_Manager = value;
    }

    /// <summary>
    /// What changes what is shown: after each of these events the open popup is drawn anew, in its place. Written lines, places in lists and
    /// choices stay, and whoever presses or waits for an answer isn't disturbed.
    /// </summary>
    protected virtual IEnumerable<IHeard> Follows => [];

    /// <summary>
    /// Whether the popup closes only because the game ends or begins anew, as when the player logs out. Nothing may be claimed or opened then that
    /// the player wouldn't see.
    /// </summary>
    protected static bool IsGameEnding => Stage.Current.IsQuitting || ApplicationManager.Instance.Restarting;

    /// <summary>In <see cref="Build"/>: the popup is open already, and what the player has chosen in it holds.</summary>
    protected bool IsDrawnAnew { get; private set; }

    /// <summary>
    /// Makes what is shown, in its resting place: as a rule a <see cref="PopupPanel"/>. It only draws what is true now; what the popup begins
    /// belongs to <see cref="OnShown"/>.
    /// </summary>
    protected abstract Node Build();

    public void Hide()
    {
        if (!IsOpen) return;
        IsOpen = false;
        // What has not appeared yet has nothing to fade.
        if (Active && m_Panel is not null) Manager.LetGo(m_Panel);
        else m_Panel?.Destroy();
        Active = false;
        m_Panel = null;
        Manager.NoteClosed(this);
        HearNoMore();
        OnHidden();
        ShowNext();
    }

    /// <summary>Gives away what is seen of the popup, for a table that stays in sight after it has closed. Null if it isn't on the screen.</summary>
    internal Node? GivePanel()
    {
        var panel = Active ? m_Panel : null;
        if (panel is not null) m_Panel = null;
        return panel;
    }

    /// <summary>What Escape and the cross do. False when there is no way past this popup.</summary>
    public virtual bool Dismiss()
    {
        if (DontHideOnQuit) return false;
        Hide();
        return true;
    }

    /// <summary>What Enter and Space do while no control has the keyboard's focus: nothing where the player has something to decide.</summary>
    protected virtual void ReadOn() { }

    /// <summary>Goes on by key, unless the popup has only just come and can't have been read.</summary>
    internal void ReadOnByKey()
    {
        if (Active && !Manager.IsHurried) ReadOn();
    }

    /// <summary>
    /// Ends its show at once and answers nothing, since a table needs the player. <see cref="Drafts"/> keeps what the player was writing.
    /// </summary>
    internal virtual void MakeWay()
    {
        if (MakesWay) Hide();
    }

    /// <summary>Hides the popup, and with it whatever still waits for its turn.</summary>
    internal virtual void HideWithQueue() => Hide();

    /// <summary>Called with every showing, when the panel has been built. What is heard from here on ends when it is hidden.</summary>
    protected virtual void OnShown() { }

    /// <summary>Called when the popup comes onto the screen, which may be a moment after it was shown.</summary>
    protected virtual void OnAppeared() { }

    protected virtual void OnHidden() { }

    protected override bool Arranges => true;

    /// <summary>Tall windows have room for larger panels, and for whoever sits on them.</summary>
    protected override void Arrange()
    {
        if (m_Panel is not PopupPanel) return;
        var room = Math.Min((Extent.X - 2 * BESIDE) / m_Panel.Extent.X, Extent.Y / Screen.Design.Y);
        m_Panel.Scale = new Vector2(Math.Clamp(room, 1, WindowShape.Grown));
    }

    /// <summary>Takes what the popup is to show. False: it keeps this for later.</summary>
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

    /// <summary>Draws the open popup anew as soon as that disturbs nobody.</summary>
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

    /// <summary>The player presses or drags, a button of the popup waits for its answer, or it is still sliding in.</summary>
    private bool IsInUse => Stage.Current.Pointer.Held != 0
        || AnimateMenu && Stage.Current.Time.Real - m_AppearedAt < SLIDE_SECONDS
        || m_Panel?.Find<Button>().Any(static button => button.IsLocked) == true;

    private void DrawAnew()
    {
        if (m_Panel is not { } before) return;
        IsDrawnAnew = true;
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
            IsDrawnAnew = false;
        }
    }

    /// <summary>What can't be shown ends as if it had been seen: somebody may wait for that.</summary>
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

    /// <summary>Comes onto the screen. False when it is there already.</summary>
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

/// <summary>A popup that has to be told something.</summary>
public abstract class BasePopup<TArguments> : BasePopup where TArguments : class
{
    private readonly Queue<TArguments> m_Waiting = [];
    private TArguments? m_Arguments;

    /// <summary>What comes while it is open waits for its turn, instead of taking the place of what is being read.</summary>
    protected virtual bool ShowsOneByOne => false;

    /// <summary>The second would tell nothing that the first doesn't tell.</summary>
    protected virtual bool IsSame(TArguments first, TArguments second) => false;

    protected TArguments Arguments => m_Arguments ?? throw new InvalidOperationException($"{Name} has not been told what to show.");

    internal override bool Accept(object? arguments)
    {
        var taken = (TArguments?)arguments ?? throw new ArgumentNullException(nameof(arguments), $"{Name} has to be told what to show.");
        if (IsOpen && ShowsOneByOne)
        {
            if (!m_Waiting.Prepend(Arguments).Any(told => IsSame(told, taken))) m_Waiting.Enqueue(taken);
            return false;
        }
        m_Arguments = taken;
        return true;
    }

    /// <summary>What waits behind it brings what it has at once, and tells of it in the lobby.</summary>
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
            // The manager is gone: what still waits ends as if it had been seen.
            OnHidden();
        }
    }
}
