using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud.Menu;

/// <summary>
/// The menu, which hangs from the button that was pressed, in one of the upper corners. A press beside the menu closes it. So does its
/// button, but not right after the menu has appeared: players often press it more than once.
/// </summary>
public sealed class HamburgerPopup : BasePopup
{
    private const float WIDTH = 432, WIDEST = 580;
    private const float BESIDE_WORDS = 140;

    /// <summary>How far the list hangs below the upper edge of the window, and the least distance that it keeps from the lower one.</summary>
    private const float ABOVE = 136, BELOW = 12;

    private const float TYPE = 28;

    private static readonly Colour m_Line = "#9CC0EE40";

    /// <summary>The button that was pressed. Null for an exhibit, which shows the menu as in the lobby.</summary>
    private static MenuButton? m_Pressed;

    private readonly Haste m_Opened = new();
    private Node? m_Menu;
    private Column? m_List;
    private Node? m_Button;

    public override PopupKind Kind => PopupKind.Scene;
    public override float Dims => 0.59f;

    protected override IEnumerable<IEvent> Follows => HamburgerEntry.Followed;

    /// <param name="pressed">A button in a node that lies in one of the upper corners and grows with tall windows.</param>
    internal static void Open(MenuButton pressed)
    {
        m_Pressed = pressed;
        PopupManager.Instance.Show<HamburgerPopup>();
    }

    protected override Node Build()
    {
        var longest = HamburgerEntry.Groups.SelectMany(static group => group).Max(static entry => new Label(entry.Title, TextLook.Plain, TYPE).PreferredSize.X);
        var width = Math.Clamp(longest + BESIDE_WORDS, WIDTH, WIDEST);
        var entries = m_List = new Column { Size = new Vector2(width, 0), Padding = new Edges(0, 20) };
        entries.Add(new Frame("ui/frame_panel") { Stretch = 0 });
        foreach (var group in HamburgerEntry.Groups)
        {
            if (entries.Children.Count > 1) entries.Add(Separator(width));
            foreach (var entry in group) entries.Add(new Line(entry, width, () => Choose(entry)));
        }
        var (corner, place) = m_Pressed is { IsActiveInTree: true, Parent: { } parent }
            ? (parent.Anchor, m_Pressed.Position)
            : (Anchors.TopRight, new Vector2(-60, -62));
        var isLeft = corner == Anchors.TopLeft;
        // In the vault, the list hangs further to the left, where the tile of a table that waits for the player doesn't cover it.
        m_Menu = new Node
        {
            Anchor = corner,
            Content =
            {
                new Node { Pivot = corner, Position = new Vector2(isLeft ? 24 : place.X + 36, -ABOVE), Content = { entries } },
                new Image("ui/panel_tail", 42) { Position = new Vector2(isLeft ? place.X : place.X - 14, -128) },
            },
        };
        entries.Anchor = corner;
        // The menu button is drawn again above the shade, so that it stays bright.
        m_Button = new Node
        {
            Anchor = corner,
            Content =
            {
                new RoundButton("ui/btn_round_blue", "icons/menu", Hide)
                { Name = "CloseMenuButton", Haste = m_Opened, Position = place },
            },
        };
        return new Node { Stretch = 0, Content = { new Blocker(0, Hide), m_Menu, m_Button } };
    }

    /// <summary>Keeps the menu open, since a player who presses Enter or Space here wants to choose a line.</summary>
    protected override void ReadOn() { }

    /// <summary>Enlarges menu and button in tall windows. A list that is too long for the window shrinks until it fits.</summary>
    protected override void Arrange()
    {
        if (m_Menu is null || m_Button is null || m_List is null) return;
        m_Menu.Scale = m_Button.Scale = new Vector2(WindowShape.Grown);
        m_List.Scale = new Vector2(Math.Min(1, (Stage.Current.Screen.Canvas.Y / WindowShape.Grown - ABOVE - BELOW) / m_List.PreferredSize.Y));
    }

    protected override void OnAppeared()
    {
        m_Opened.Begin(Haste.LONG);
        if (m_Menu is null) return;
        m_Menu.Alpha = 0;
        m_Menu.TweenAlpha(1, 0.12f).Unscaled();
        m_Menu.Y = 24;
        m_Menu.TweenY(0, 0.25f, Ease.OutBack).Unscaled();
    }

    protected override void OnHidden() => m_Pressed = null;

    /// <summary>Opens the entry's popup before the menu closes, so that the screen stays dark in between.</summary>
    private void Choose(HamburgerEntry entry)
    {
        entry.Open();
        Hide();
    }

    private static Node Separator(float width) => new()
    {
        Size = new Vector2(width, 24),
        Content = { new Shade(m_Line) { Size = new Vector2(width - 64, 2) } },
    };

    private sealed class Line : Pressable
    {
        private readonly HamburgerEntry m_Entry;
        private readonly Action m_Press;
        private readonly Picture m_Lit = Stage.Current.Host.Pictures["ui/frame_row_lit"];

        public Line(HamburgerEntry entry, float width, Action press)
        {
            (m_Entry, m_Press) = (entry, press);
            Name = entry.Icon[(entry.Icon.IndexOf('/') + 1)..];
            Size = new Vector2(width, 72);
            Add(new Image(entry.Icon, 54) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 62 });
            var badge = PopupManager.Instance.TableOnScreen is { IsTutorial: true } ? "" : m_Entry.Asks;
            Add(new Label(entry.Title, TextLook.Plain, TYPE)
            { Anchor = Anchors.Left, X = 108, Size = new Vector2(width - (badge.Length > 0 ? 200 : BESIDE_WORDS), 40) });
            if (badge.Length == 0) return;
            Add(new Frame("ui/badge")
            {
                Anchor = Anchors.Right,
                Pivot = Anchors.Centre,
                X = -48,
                Size = new Vector2(40),
                Content = { new Label(badge, TextLook.Plain, 22) },
            });
        }

        protected override Box Outline => new(Box.Left + 16, Box.Bottom + 2, Box.Width - 32, Box.Height - 4);
        protected override void OnPress() => m_Press();

        protected override void Draw(Painter painter)
        {
            if (IsHovered) painter.DrawNine(m_Lit, Outline, Colour.White);
        }
    }
}
