using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Items;

/// <summary>Says for a moment that what has just flown to the menu is among the player's belongings.</summary>
internal sealed class KeptNote : Frame
{
    private const float HEIGHT = 56, PADDING = 22, MARGIN = 16;

    /// <summary>The distance of the note's edge from the middle of the menu's button, so that the buttons around it stay free.</summary>
    private const float BESIDE = 150, BELOW = 80;

    private const float STAYS_SECONDS = 1.8f, FADE_SECONDS = 0.2f;

    private readonly Label m_Words = new(Text.Key("IN_YOUR_BELONGINGS"), TextLook.Light, 28);
    private readonly Node m_Menu;

    /// <summary>Keeps popups and letters waiting, since they would appear where the note is.</summary>
    private IDisposable? m_Queue;

    private KeptNote(Node menu) : base("ui/label")
    {
        (m_Menu, Name, Layer, Alpha) = (menu, nameof(KeptNote), UiLayers.Notices, 0);
        Add(m_Words);
    }

    public static void Show(Node menu)
    {
        Stage.Current.Root.Find(nameof(KeptNote))?.Destroy();
        Stage.Current.Root.Add(new KeptNote(menu));
    }

    protected override bool Arranges => true;

    /// <summary>
    /// Places the note to the left of the lobby's round buttons, where it covers no popup's cross. At tables, the menu is in the left corner
    /// with other buttons beside it, so the note is below it.
    /// </summary>
    protected override void Arrange()
    {
        Size = new Vector2(m_Words.PreferredSize.X + 2 * PADDING, HEIGHT);
        Scale = new Vector2(WindowShape.Grown);
        if (m_Menu.IsDestroyed) return;
        var (menu, half) = (Stage.Current.Root.ToLocal(m_Menu.WorldPosition), Size * Scale / 2);
        var room = Stage.Current.Screen.Canvas.X / 2 - half.X - MARGIN;
        Position = menu.X > 0
            ? menu - new Vector2(BESIDE * Scale.X + half.X, 0)
            : new Vector2(Math.Clamp(menu.X, -room, room), menu.Y - BELOW * Scale.Y - half.Y);
    }

    protected override void OnCreate()
    {
        m_Queue = PopupManager.Instance.HoldQueue();
        // What the player opens meanwhile, or what follows from it, doesn't wait.
        HearAny(PopupEvents.OnPopupOpened, Destroy);
    }

    protected override void OnDestroy() => m_Queue?.Dispose();

    protected override void OnStart()
    {
        this.TweenAlpha(1, FADE_SECONDS);
        this.TweenAlpha(0, FADE_SECONDS).Delay(STAYS_SECONDS).OnComplete(Destroy);
    }
}
