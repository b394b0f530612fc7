using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core.Events;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// Holds the popups of one manager above a shade, usually with the latest on top. A new popup appears only after a popup that is closing
/// has faded out.
/// </summary>
public class PopupLayer : Node, IPopupManager
{
    private const float LEAVE_SECONDS = 0.2f;
    private const float SHADE_SECONDS = 0.33f;
    private const float DARKEST = 0.99f;

    /// <summary>Seconds after which a popup appears even if its pictures aren't ready.</summary>
    private const float LONGEST_WAIT_FOR_PICTURES = 1.5f;

    private readonly List<BasePopup> m_Popups = [];
    private readonly List<BasePopup> m_Open = [];
    private readonly List<Node> m_Leaving = [];
    private bool m_IsOnScreen = true;

    /// <summary>The shade below the bright popup, and the previous shade, which is still fading out where it was.</summary>
    private Blocker m_Shade = MakeShade(), m_OldShade = MakeShade();

    /// <summary>
    /// Catches presses while a popup awaits its pictures that the player has asked for, or that follows one that has just closed.
    /// </summary>
    private readonly Blocker m_Cover = new() { Active = false };

    private BasePopup? m_Lit;

    /// <summary>The topmost popup that the old shade still darkens. Null for none.</summary>
    private BasePopup? m_OldDark;

    /// <summary>The popups below the shade, from the lowest up.</summary>
    private IReadOnlyList<BasePopup> m_Dark = [];

    public PopupLayer()
    {
        Stretch = 0;
        Add(m_OldShade);
        Add(m_Shade);
        Add(m_Cover);
        Add(Guard);
    }

    /// <summary>Whether the layer is visible. While it is hidden, its popups keep their state, and new popups wait to appear.</summary>
    public bool IsOnScreen
    {
        get => m_IsOnScreen;
        set
        {
            if (m_IsOnScreen == value) return;
            m_IsOnScreen = value;
            // The layer stays active, so that countdowns in its popups go on.
            (Alpha, Interactable) = (value ? 1 : 0, value);
            if (!value) return;
            // A banner that darkens nothing doesn't take the place of a window in another layer.
            TellOfTop(Darkens ? Top : null);
            Present();
        }
    }

    public bool IsAPopupOpen => m_Open.Count > 0;

    internal bool IsAwaitingPictures => m_Open.Exists(static popup => popup.AwaitsPictures);

    /// <summary>Whether a popup is still fading out.</summary>
    internal bool IsLeaving => m_Leaving.Count > 0;

    /// <summary>The pause after a popup has appeared or closed, in which the player can't have read yet what is visible.</summary>
    internal HasteGuard Guard { get; } = new();

    public bool IsAnyFullScreenPopupOpen => m_Open.Exists(static popup => popup.FullScreenPopup);
    public bool HidesLobby => m_Open.Exists(static popup => popup is { HidesLobby: true, Active: true });
    public BasePopup? Top => m_Open.LastOrDefault();
    internal BasePopup? Lowest => m_Open.FirstOrDefault();

    /// <summary>Whether one of the popups darkens what is behind it. Banners that pass over a table don't.</summary>
    internal bool Darkens => m_Open.Exists(static popup => popup.Dims > 0);

    /// <summary>Whether popups appear only when their pictures are ready. Exhibits of the gallery are drawn when everything is ready anyway.</summary>
    protected internal bool AwaitsPictures { get; init; }

    /// <summary>
    /// The topmost popup that covers the player's buttons at the table. In tall windows this includes most of the popups that don't dim the
    /// table.
    /// </summary>
    public BasePopup? Covering =>
        m_Open.FindLast(static popup => !popup.AwaitsPictures && (popup.Dims > 0 || WindowShape.IsTall && !popup.LeavesAnswers));
    public bool IsPopupOpen<TPopup>() where TPopup : BasePopup => m_Open.Exists(static popup => popup.GetType() == typeof(TPopup));

    public void Show<TPopup>() where TPopup : BasePopup, new() => Show<TPopup>((object?)null);
    public void Show<TPopup>(IPopupArguments<TPopup> arguments) where TPopup : BasePopup, new()
    {
        Show<TPopup>((object?)arguments);
        if (Known<TPopup>() is not { } popup) return;
        popup.ShowAgain = () => PopupManager.Instance.Show(arguments);
        popup.ShowOther = static other => PopupManager.Instance.Show((IPopupArguments<TPopup>)other);
    }

    public void Hide<TPopup>() where TPopup : BasePopup => Known<TPopup>()?.Hide();

    public Action? PutOffChoice()
    {
        var choices = m_Open.FindAll(static popup => popup.LeadsToTable);
        foreach (var choice in choices) choice.Hide();
        return choices.LastOrDefault()?.ShowAgain;
    }

    /// <inheritdoc cref="BasePopup.HideWithQueue"/>
    internal void HideWithQueue<TPopup>() where TPopup : BasePopup => Known<TPopup>()?.HideWithQueue();

    /// <inheritdoc cref="BasePopup.DropWaiting"/>
    internal void DropWaiting<TPopup>() where TPopup : BasePopup => Known<TPopup>()?.DropWaiting();

    /// <summary>Hides the popups that close when the scene changes, or all popups.</summary>
    public void HideAllPopups(bool closeAll)
    {
        APIManager.LeaveBreadcrumb($"PopupManager; HideAllPopups; closeAll: {closeAll}");
        foreach (var popup in m_Open.ToArray())
            if (closeAll || popup.CloseOnSceneSwitch) popup.Hide();
    }

    /// <summary>
    /// Removes everything that belongs to the player who has logged out: open popups, arguments that are waiting to be shown in them, and
    /// hidden popups, which still hold their last arguments. Messages with a button stay, since the game also restarts by itself, for example
    /// after a long sleep, and the player hasn't read them yet.
    /// </summary>
    public void ForgetPlayer()
    {
        foreach (var popup in m_Open.ToArray())
            if (popup.CloseOnSceneSwitch || popup is not MessagePopup) popup.HideWithQueue();
        foreach (var popup in m_Popups.ToArray())
        {
            if (popup.IsOpen) continue;
            m_Popups.Remove(popup);
            popup.Destroy();
        }
    }

    /// <summary>Ends all fading immediately. Called while the loading screen covers everything.</summary>
    public void FinishLeaving()
    {
        foreach (var panel in m_Leaving.ToArray()) Tween.Complete(panel);
        Tween.Complete(m_Shade);
        Tween.Complete(m_OldShade);
    }

    /// <summary>
    /// Moves everything visible into a new node, which stays when this layer is destroyed. Nothing in that node can be pressed, but its
    /// shade still blocks presses on what is below it.
    /// </summary>
    public Node GivePicture()
    {
        var picture = new Node { Stretch = 0, Layer = Layer };
        foreach (var part in Children.ToArray())
        {
            var isLeaving = m_Leaving.Remove(part);
            var seen = part is BasePopup popup ? popup.GivePanel() : part is Blocker || isLeaving ? part : null;
            if (seen is null) continue;
            Tween.Kill(seen);
            if (seen is Blocker) seen.MeetsPointer = true;
            else if (!isLeaving) (seen.Interactable, seen.Alpha) = (false, 1);
            seen.MoveTo(picture);
        }
        Add(m_Shade = MakeShade());
        Add(m_OldShade = MakeShade());
        return picture;
    }

    /// <summary>
    /// Closes all popups that can be closed, the lowest first. In the opposite order, a popup that closes could open the one below it
    /// again.
    /// </summary>
    public void MakeWay()
    {
        if (m_Open.Count == 0) return;
        foreach (var popup in m_Open.ToArray())
        {
            try
            {
                popup.MakeWay();
            }
            catch (Exception fault)
            {
                Log.Error($"{popup.Name} has closed without ending its work.", fault);
            }
        }
        // A player who was reading may press once more. That press isn't meant for the table, so it is ignored.
        Guard.Begin(Haste.SHORT);
    }

    /// <summary>Closes the popups that belong to the table on screen, because another table takes its place.</summary>
    public void HideThoseOfThisTable()
    {
        foreach (var popup in m_Open.ToArray())
            if (popup.CloseOnPokerGameDeactivated) popup.Hide();
    }

    /// <summary>Closes the popups of a table that ends, so that all subscribers learn that the popups have closed.</summary>
    protected override void OnDestroy() => HideAllPopups(closeAll: true);

    internal void NoteOpened(BasePopup popup)
    {
        // A popup that shows something new stays in sight.
        var isNew = !m_Open.Remove(popup);
        // The player has pressed something visible, so the popup that it opens appears above all others.
        var isAsked = Stage.Current.Pointer.AskedAt == Stage.Current.Time.Real;
        var above = popup.StaysOnTop || isAsked ? -1 : m_Open.FindIndex(static open => open.StaysOnTop);
        m_Open.Insert(above < 0 ? m_Open.Count : above, popup);
        APIManager.LeaveBreadcrumb($"PopupManager; Show; popupName: {popup.Name}");
        // What plays unseen doesn't wait, since the server doesn't wait for it either.
        if (isNew && AwaitsPictures && !popup.PlaysUnseen
            && Stage.Current.Host.Prepare([.. popup.LargePictures]) is { IsCompleted: false } pictures) Await(popup, pictures);
        else Announce(popup);
    }

    private async void Await(BasePopup popup, Task pictures)
    {
        popup.AwaitsPictures = true;
        if (PopupManager.HasInstance) PopupManager.Instance.ShowWaiting(pictures);
        m_Cover.Active = Stage.Current.Pointer.AskedAt is not null || IsLeaving;
        Present();
        var longest = new RealSeconds(LONGEST_WAIT_FOR_PICTURES);
        var since = Stage.Current.Time.Real;
        await Waits.WaitUntil(() => !popup.AwaitsPictures || (pictures.IsCompleted || longest.IsOver()) && !IsLate(), DestroyToken);
        // If the popup has closed meanwhile, another one may already be waiting.
        if (!popup.AwaitsPictures || IsDestroyed) return;
        popup.AwaitsPictures = false;
        Announce(popup);

        bool IsLate() => popup is not IUrgentPopup && PopupManager.HasInstance && PopupManager.Instance.IsCalledSince(since);
    }

    /// <summary>Lets the player press what is behind the popups that still await their pictures.</summary>
    internal void Uncover()
    {
        if (!m_Cover.Active) return;
        m_Cover.Active = false;
        Present();
    }

    private void Announce(BasePopup popup)
    {
        PopupEvents.OnPopupOpened.Raise(popup);
        Present();
    }

    internal void NoteClosed(BasePopup popup)
    {
        m_Open.Remove(popup);
        popup.AwaitsPictures = false;
        if (popup is { Dims: > 0, PassesBy: false }) BeginPause(popup);
        APIManager.LeaveBreadcrumb($"PopupManager; Hide; popupName: {popup.Name}");
        PopupEvents.OnPopupClosed.Raise(popup);
        TellOfTop(Top);
        Present();
    }

    /// <summary>Lets a panel fade out. The panel ignores presses, while the shade still blocks presses on what is behind it.</summary>
    internal void LetGo(Node panel)
    {
        if (IsDestroyed) return;
        m_Leaving.Add(panel);
        Tween.Kill(panel);
        panel.Interactable = false;
        // Popups that have been opened above the panel stay above it.
        Insert(panel.Parent?.ChildIndex ?? int.MaxValue, panel);
        panel.TweenAlpha(0, LEAVE_SECONDS, Ease.InQuad).Unscaled().OnComplete(() =>
        {
            panel.Destroy();
            m_Leaving.Remove(panel);
            Present();
        });
    }

    /// <summary>Ignores presses for a moment, and for longer if the next one might spend something.</summary>
    /// <param name="closed">The popup that has closed. Null if one has appeared.</param>
    private void BeginPause(BasePopup? closed = null)
    {
        var next = Top ?? (PopupManager.HasInstance ? PopupManager.Instance.TopInSight : null);
        var usual = next is { Spends: true } ? Haste.LONG : Haste.SHORT;
        // A player who moves on to a button means that button if it was already visible behind the popup.
        var wasVisible = closed is { FullScreenPopup: false };
        Guard.Begin(closed is { PausesAfter: true } ? Haste.LONG : usual, elsewhere: wasVisible ? Haste.SHORT : usual);
    }

    /// <summary>Creates a shade. Presses beside the controls of a popup reach it, and leave the cursor in the popup's text field.</summary>
    private static Blocker MakeShade() => new() { Name = "Shade", Active = false, LeavesCursor = true, MeetsPointer = false };

    private TPopup? Known<TPopup>() where TPopup : BasePopup =>
        (TPopup?)m_Popups.Find(static popup => popup.GetType() == typeof(TPopup));

    private void Show<TPopup>(object? arguments) where TPopup : BasePopup, new()
    {
        try
        {
            var popup = Known<TPopup>();
            if (popup is null)
            {
                popup = new TPopup { ParentPopupManager = this };
                m_Popups.Add(popup);
                Add(popup);
            }
            if (popup.Accept(arguments)) popup.Show();
        }
        catch (Exception fault)
        {
            Log.Error($"Can't show popup: {typeof(TPopup).Name}", fault);
        }
    }

    /// <summary>Shows the open popups in their order, with the shade below the bright one.</summary>
    private void Present()
    {
        if (IsDestroyed) return;
        // What lies above a popup that awaits its pictures waits, too.
        var awaited = m_Open.FindIndex(static popup => popup.AwaitsPictures);
        var shown = awaited < 0 ? m_Open : m_Open.FindAll(popup => popup.Active || m_Open.IndexOf(popup) < awaited);
        var lit = shown.FindLast(static popup => !popup.SharesLight) ?? shown.LastOrDefault();
        // If the awaited popup follows one that has just closed, what both cover doesn't light up in between.
        var isHeld = m_Cover.Active && awaited >= 0 && m_Lit is not null && !shown.Contains(m_Lit);
        if (m_Leaving.Count == 0)
        {
            if (lit is not null && !isHeld) Light(lit, shown);
            if (m_OldDark is null) m_OldShade.BringToFront();
            foreach (var popup in shown)
            {
                if (popup == lit && !isHeld) m_Shade.BringToFront();
                popup.BringToFront();
                if (popup == m_OldDark) m_OldShade.BringToFront();
                if ((IsOnScreen || popup.PlaysUnseen) && popup.Appear() && popup is { Dims: > 0, PassesBy: false }) BeginPause();
            }
            if (isHeld) m_Shade.BringToFront();
        }
        m_Cover.Active &= awaited >= 0;
        m_Cover.BringToFront();
        Guard.BringToFront();
        // While a popup is closing, the shade may already cover the next popup, so the shade doesn't get darker yet.
        var dims = shown.LastOrDefault()?.Dims ?? 0;
        // When the last panel has gone, the rest of its shade no longer keeps the player from what is behind it. Popups that darken
        // nothing have no such shade.
        m_Shade.MeetsPointer = dims > 0 || m_Leaving.Count > 0 && m_Shade.Dims > 0;
        // If the awaited popup follows one that has just closed, the shade stays for it.
        if (m_Cover.Active) dims = Math.Max(dims, Math.Min(m_Shade.Dims, m_Open[^1].Dims));
        Fade(m_Shade, m_Leaving.Count > 0 && lit != m_Lit ? Math.Min(m_Shade.Dims, dims) : dims);
        Fade(m_OldShade, 0);
    }

    /// <summary>
    /// Moves the shade below the bright popup. If the shade simply jumped there, it would darken bright popups suddenly. So a second shade
    /// fades in at the new place while the first one fades out at the old place.
    /// </summary>
    private void Light(BasePopup lit, List<BasePopup> shown)
    {
        BasePopup[] dark = [.. shown.Take(shown.IndexOf(lit))];
        // If one of the darkened popups has closed, the other darkened popups don't change.
        var before = m_Dark.LastOrDefault(m_Open.Contains);
        if (lit != m_Lit && dark.LastOrDefault() != before)
        {
            (m_Shade, m_OldShade, m_OldDark) = (m_OldShade, m_Shade, before);
            Tween.Kill(m_Shade);
            (m_Shade.Dims, m_Shade.MeetsPointer, m_OldShade.MeetsPointer) = (0, true, false);
        }
        (m_Lit, m_Dark) = (lit, dark);
    }

    private void Fade(Blocker shade, float dims)
    {
        shade.Active = m_Leaving.Count > 0 || dims > 0 || shade.Dims > 0;
        Tween.Kill(shade);
        if (shade.Dims == dims) return;
        Tween.To(
            shade,
            static shade => DensityOf(shade.Dims),
            static (shade, density) => shade.Dims = 1 - MathF.Exp(-density),
            DensityOf(dims),
            SHADE_SECONDS,
            Ease.Linear).Unscaled().OnComplete(() =>
            {
                shade.Dims = dims;
                Present();
            });
    }

    /// <summary>
    /// Converts darkness to optical density. Densities can be added, so while one shade replaces the other, what is behind both keeps its
    /// brightness.
    /// </summary>
    private static float DensityOf(float dims) => -MathF.Log(1 - Math.Min(dims, DARKEST));

    private void TellOfTop(BasePopup? top)
    {
        var isCovered = IsAnyFullScreenPopupOpen || PopupManager.HasInstance && PopupManager.Instance.IsAnyFullScreenPopupOpen;
        if (!isCovered) PopupEvents.OnAllFullScreenPopupsClosed.Raise();
        PopupEvents.OnCurrentOpenPopupUpdated.Raise(top);
    }
}
