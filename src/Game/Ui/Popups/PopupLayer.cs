using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Bridges;
using Quillfern.Game.Core.Events;

namespace Quillfern.Game.Ui;

/// <summary>
/// Holds the popups of one manager over a shade, the one opened last on top. A popup comes when the one before it has gone.
/// </summary>
public class PopupLayer : Node, IPopupManager
{
    private const float LEAVE_SECONDS = 0.2f;
    private const float SHADE_SECONDS = 0.33f;
    private const float DARKEST = 0.99f;

    private readonly List<BasePopup> m_Popups = [];
    private readonly List<BasePopup> m_Open = [];
    private readonly HasteGuard m_Guard = new();
    private readonly List<Node> m_Leaving = [];
    private bool m_IsOnScreen = true;

    /// <summary>The darkness under what is in the light, and the one from before, which still fades where it was.</summary>
    private Blocker m_Shade = new() { Name = "Shade", Active = false }, m_OldShade = new() { Name = "Shade", Active = false };

    private BasePopup? m_Lit;

    /// <summary>The uppermost popup that the old shade still darkens; null for none.</summary>
    private BasePopup? m_OldDark;

    /// <summary>What lies in the dark, from below.</summary>
    private IReadOnlyList<BasePopup> m_Dark = [];

    public PopupLayer()
    {
        Stretch = 0;
        Add(m_OldShade);
        Add(m_Shade);
        Add(m_Guard);
    }

    /// <summary>In the background its popups stay as they are, unseen, and new ones wait to be seen.</summary>
    public bool IsOnScreen
    {
        get => m_IsOnScreen;
        set
        {
            if (m_IsOnScreen == value) return;
            m_IsOnScreen = value;
            // Not switched off: countdowns in them go on.
            (Alpha, Interactable) = (value ? 1 : 0, value);
            if (!value) return;
            TellOfTop();
            Present();
        }
    }

    public bool IsAPopupOpen => m_Open.Count > 0;

    /// <summary>What is pressed now was meant for a popup that is on its way out.</summary>
    internal bool IsLeaving => m_Leaving.Count > 0;

    /// <summary>Something has come or gone just now, and nobody has seen it yet.</summary>
    internal bool IsHurried => m_Guard.Covers(default);

    public bool IsAnyFullScreenPopupOpen => m_Open.Exists(static popup => popup.FullScreenPopup);
    public bool HidesLobby => m_Open.Exists(static popup => popup.HidesLobby);
    public BasePopup? Top => m_Open.LastOrDefault();

    /// <summary>The uppermost that lies over the player's answers at the table: most of those beside it do so in tall windows.</summary>
    public BasePopup? Covering => m_Open.FindLast(static popup => popup.Dims > 0 || WindowShape.IsTall && !popup.LeavesAnswers);
    public bool IsPopupOpen<TPopup>() where TPopup : BasePopup => m_Open.Exists(static popup => popup.GetType() == typeof(TPopup));

    public void Show<TPopup>() where TPopup : BasePopup, new() => Show<TPopup>((object?)null);
    public void Show<TPopup>(IPopupArguments<TPopup> arguments) where TPopup : BasePopup, new()
    {
        Show<TPopup>((object?)arguments);
        Known<TPopup>()?.ShowAgain = () => PopupManager.Instance.Show(arguments);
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

    /// <summary>Hides the popups that a change of scene closes, or really all.</summary>
    public void HideAllPopups(bool closeAll)
    {
        APIManager.LeaveBreadcrumb($"PopupManager; HideAllPopups; closeAll: {closeAll}");
        foreach (var popup in m_Open.ToArray())
            if (closeAll || popup.CloseOnSceneSwitch) popup.Hide();
    }

    /// <summary>
    /// The player goes, and with him whatever popups know of him: what a change of scene closes, what waits behind it, and all that are closed.
    /// </summary>
    public void ForgetPlayer()
    {
        foreach (var popup in m_Open.ToArray())
            if (popup.CloseOnSceneSwitch) popup.HideWithQueue();
        foreach (var popup in m_Popups.ToArray())
        {
            if (popup.IsOpen) continue;
            m_Popups.Remove(popup);
            popup.Destroy();
        }
    }

    /// <summary>What is on its way out is gone at once: nobody sees it go.</summary>
    public void FinishLeaving()
    {
        foreach (var panel in m_Leaving.ToArray()) Tween.Complete(panel);
        Tween.Complete(m_Shade);
        Tween.Complete(m_OldShade);
    }

    /// <summary>
    /// Moves all that can be seen into a node that stays when this layer is destroyed. Nothing in it can be pressed, but its shade still keeps
    /// presses off what lies below.
    /// </summary>
    internal Node GivePicture()
    {
        var picture = new Node { Stretch = 0, Layer = Layer };
        foreach (var part in Children.ToArray())
        {
            var seen = part is BasePopup popup ? popup.GivePanel() : part is Blocker ? part : null;
            if (seen is null) continue;
            Tween.Kill(seen);
            if (seen is not Blocker) (seen.Interactable, seen.Alpha) = (false, 1);
            seen.MoveTo(picture);
        }
        Add(m_Shade = new Blocker { Active = false });
        Add(m_OldShade = new Blocker { Active = false });
        return picture;
    }

    /// <summary>
    /// All end their show and go at once, the lowest first, so that none of them leads back to what lay under it.
    /// </summary>
    public void MakeWay()
    {
        foreach (var popup in m_Open.ToArray())
        {
            try
            {
                popup.MakeWay();
            }
            catch (Exception fault)
            {
                Log.Error($"{popup.Name} made way and left something undone.", fault);
            }
        }
        // Who was being told something didn't press to read on.
        m_Guard.Begin();
    }

    /// <summary>Another table has come on screen.</summary>
    public void HideThoseOfThisTable()
    {
        foreach (var popup in m_Open.ToArray())
            if (popup.CloseOnPokerGameDeactivated) popup.Hide();
    }

    /// <summary>Whoever follows the popups hears that those of a closed table are gone.</summary>
    protected override void OnDestroy() => HideAllPopups(closeAll: true);

    internal void NoteOpened(BasePopup popup)
    {
        m_Open.Remove(popup);
        // What the player has pressed just now was in sight, and so is what it opens.
        var isAsked = Stage.Current.Pointer.AskedAt == Stage.Current.Time.Real;
        var above = popup.IsUrgent || isAsked ? -1 : m_Open.FindIndex(static open => open.IsUrgent);
        m_Open.Insert(above < 0 ? m_Open.Count : above, popup);
        APIManager.LeaveBreadcrumb($"PopupManager; Show; popupName: {popup.Name}");
        PopupEvents.OnPopupOpened.Raise(popup);
        Present();
    }

    internal void NoteClosed(BasePopup popup)
    {
        m_Open.Remove(popup);
        if (popup.Dims > 0) m_Guard.Begin(popup.IsSpeech);
        APIManager.LeaveBreadcrumb($"PopupManager; Hide; popupName: {popup.Name}");
        PopupEvents.OnPopupClosed.Raise(popup);
        TellOfTop();
        Present();
    }

    /// <summary>Lets a panel fade away, deaf, while the shade still keeps presses off what lies behind.</summary>
    internal void LetGo(Node panel)
    {
        if (IsDestroyed) return;
        m_Leaving.Add(panel);
        Tween.Kill(panel);
        panel.Interactable = false;
        // Whatever has been opened over it stays there.
        Insert(panel.Parent?.ChildIndex ?? int.MaxValue, panel);
        panel.TweenAlpha(0, LEAVE_SECONDS, Ease.InQuad).Unscaled().OnComplete(() =>
        {
            panel.Destroy();
            m_Leaving.Remove(panel);
            Present();
        });
    }

    private TPopup? Known<TPopup>() where TPopup : BasePopup =>
        (TPopup?)m_Popups.Find(static popup => popup.GetType() == typeof(TPopup));

    private void Show<TPopup>(object? arguments) where TPopup : BasePopup, new()
    {
        try
        {
            var popup = Known<TPopup>();
            if (popup is null)
            {
                popup = new TPopup { Manager = this };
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

    /// <summary>Brings the open popups onto the screen, and the shade under the top one.</summary>
    private void Present()
    {
        if (IsDestroyed) return;
        var lit = m_Open.FindLast(static popup => !popup.SharesLight) ?? Top;
        if (m_Leaving.Count == 0)
        {
            if (lit is not null) Light(lit);
            if (m_OldDark is null) m_OldShade.BringToFront();
            foreach (var popup in m_Open)
            {
                if (popup == lit) m_Shade.BringToFront();
                popup.BringToFront();
                if (popup == m_OldDark) m_OldShade.BringToFront();
                if ((IsOnScreen || popup.PlaysUnseen) && popup.Appear() && popup.Dims > 0) m_Guard.Begin();
            }
        }
        m_Guard.BringToFront();
        // Until what leaves has gone, the shade may still lie over the next popup, and grows no darker there.
        var dims = Top?.Dims ?? 0;
        Fade(m_Shade, m_Leaving.Count > 0 && lit != m_Lit ? Math.Min(m_Shade.Dims, dims) : dims);
        Fade(m_OldShade, 0);
    }

    /// <summary>A shade that jumped would darken at once what was bright. So another one comes up there, while the first fades in its place.</summary>
    private void Light(BasePopup lit)
    {
        BasePopup[] dark = [.. m_Open.Take(m_Open.IndexOf(lit))];
        // What has closed in the dark leaves the rest as dark as it was.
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

    /// <summary>The densities of two shades add up, so what lies behind both gets neither brighter nor darker while one replaces the other.</summary>
    private static float DensityOf(float dims) => -MathF.Log(1 - Math.Min(dims, DARKEST));

    private void TellOfTop()
    {
        var isCovered = IsAnyFullScreenPopupOpen || PopupManager.HasInstance && PopupManager.Instance.IsAnyFullScreenPopupOpen;
        if (!isCovered) PopupEvents.OnAllFullScreenPopupsClosed.Raise();
        PopupEvents.OnCurrentOpenPopupUpdated.Raise(Top);
    }
}
