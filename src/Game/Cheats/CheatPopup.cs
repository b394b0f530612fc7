using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Cheats;

/// <summary>
/// The developers' tools, in a dark and plain panel. The game continues behind it. The panel can be dragged by its head, made smaller and
/// made transparent. When it is invisible, presses go through it, and Escape shows it again.
/// </summary>
public sealed class CheatPopup : BasePopup
{
    private static readonly Vector2 m_MaximizedSize = new(900, 700);
    private static readonly Vector2 m_MinimizedSize = new(630, 350);

    private readonly Dictionary<CheatCategory, Node> m_CheatPanels = [];
    private Frame? m_Panel;
    private RoundButton? m_Shrink;
    private Label m_Connection = new("", TextLook.Soft, 22);
    private Slider? m_Opacity;
    private CheatCategory m_Category;
    private bool m_Maximized;

    public override float Dims => 0;
    public override PopupKind Kind => PopupKind.Scene;

    /// <summary>Whether the player may open the developers' tools. The server decides that, but gives developers no other rights.</summary>
    public static bool IsAllowed => UserManager.Instance.Information.Developer;

    public override bool Dismiss()
    {
        if (m_Panel is not { Active: false }) return base.Dismiss();
        m_Opacity?.Value = 100;
        return true;
    }

    protected override Node Build()
    {
        if (!IsAllowed) return new Node();
        m_Maximized = true;
        m_CheatPanels.Clear();
        var lists = new Node { Stretch = new Edges(24, 172, 24, 76) };
        foreach (var category in Enum.GetValues<CheatCategory>())
        {
            var list = new Column { Anchor = Anchors.Top, Sides = (0, 0), Spacing = 8 };
            foreach (var cheat in Cheat.All.Where(cheat => cheat.Category == category)) list.Add(new Row(cheat));
            lists.Add(m_CheatPanels[category] = new ScrollView
            {
                Name = $"{category}",
                Stretch = 0,
                Active = category == m_Category,
                Content = { list }
            });
        }
        var categories = new OptionsSlider(580, "General", "Hub", "Poker") { Anchor = Anchors.TopLeft, Position = new Vector2(24, -92) };
        categories.SetAsSelected((int)m_Category, animated: false);
        categories.OnSelectedSliderOptionIndexChanged += OnCategoryChanged;
        m_Shrink = new RoundButton("ui/btn_round_blue", "icons/minus", OnMinimizeMaximizePanel, 76) { Name = "ShrinkButton" };
        m_Opacity = new Slider(0, 100, 100, value => SetOpacity((int)value))
        {
            Name = "Opacity",
            Anchor = Anchors.Bottom,
            Position = new Vector2(60, 36),
            Size = new Vector2(420, 26),
            KnobSize = 64,
        };
        m_Connection = new Label("", TextLook.Soft, 22) { Name = "SocialConnection", Anchor = Anchors.TopLeft, Position = new Vector2(88, -56) };
        m_Panel = new Frame("ui/frame_panel")
        {
            Name = "CheatPanel",
            Anchor = Anchors.Right,
            X = -28,
            Size = m_MaximizedSize,
            MeetsPointer = true,
            Content =
            {
                new Head(() => m_Panel),
                m_Connection,
                new Engine.Ui.Row
                {
                    Anchor = Anchors.TopRight,
                    Position = new Vector2(-20, -8),
                    Spacing = 10,
                    Content = { m_Shrink, new CloseButton(Hide, 76) },
                },
                categories,
                lists,
                new Label("Opacity", TextLook.Soft, 22) { Anchor = Anchors.BottomLeft, Position = new Vector2(24, 30) },
                m_Opacity,
            },
        };
        return m_Panel;
    }

    protected override void OnShown()
    {
        Hear(SocialLayerEvents.OnServerStatusChanged, ShowConnection);
        ShowConnection();
    }

    private void ShowConnection()
    {
        // The manager also reports its own end, and mustn't be created again then.
        var status = SocialLayerManager.HasInstance ? SocialLayerManager.Instance.UserZoneStatus : UserZoneStatus.NoConnection;
        m_Connection.Text = "Social connection: " + status switch
        {
            UserZoneStatus.Connected => "online",
            UserZoneStatus.Connecting => "connecting",
            _ => "offline",
        };
    }

    private void OnCategoryChanged(int index)
    {
        m_Category = (CheatCategory)index;
        foreach (var (category, list) in m_CheatPanels) list.Active = category == m_Category;
    }

    private void SetOpacity(int percent)
    {
        m_Panel?.Alpha = percent / 100f;
        m_Panel?.Active = percent > 0;
    }

    private void OnMinimizeMaximizePanel()
    {
        if (m_Panel is not { } panel) return;
        m_Maximized = !m_Maximized;
        m_Shrink?.Icon = m_Maximized ? "icons/minus" : "icons/plus";
        Tween.Kill(panel);
        Tween.Between(panel.Size, m_Maximized ? m_MaximizedSize : m_MinimizedSize, 0.2f, size => panel.Size = size, Ease.OutQuad).Of(panel);
    }

    /// <summary>The head of the panel, by which the panel can be dragged.</summary>
    private sealed class Head : Node, IDrag
    {
        private readonly Func<Node?> m_Panel;
        private Vector2 m_Held;

        public Head(Func<Node?> panel)
        {
            (m_Panel, MeetsPointer) = (panel, true);
            (Anchor, Sides, Size) = (Anchors.Top, (0, 200), new Vector2(-200, 88));
            Add(new Image("icons/gear", 48) { Anchor = Anchors.Left, X = 24 });
            Add(new Label("Developers", TextLook.Light, 32) { Anchor = Anchors.Left, Position = new Vector2(88, 12) });
        }

        void IDrag.BeginDrag(in PointerEvent at) => m_Held = (m_Panel()?.Position ?? default) - at.Place;

        void IDrag.Drag(in PointerEvent at)
        {
            if (m_Panel() is { } panel) panel.Position = m_Held + at.Place;
        }
    }

    /// <summary>A row that runs its tool when it is pressed, and flashes.</summary>
    private sealed class Row : Pressable
    {
        private readonly Cheat m_Cheat;
        private readonly Shade m_Flash = new("#FFE08A60") { Stretch = 4, Alpha = 0 };
        private readonly Toggle? m_Toggle;

        public Row(Cheat cheat)
        {
            (m_Cheat, Name, Sides, Height) = (cheat, $"(Cheat) {cheat.Name}", (0, 0), 64);
            Add(new Frame("ui/frame_row") { Stretch = 0 });
            Add(m_Flash);
            Add(new Label(cheat.Name.ToUpperInvariant(), TextLook.Plain, 22) { Anchor = Anchors.Left, X = 20, MaxWidth = 400 });
            if (cheat.IsOn is { } isOn) Add(m_Toggle = new Toggle(isOn(), width: 100) { Anchor = Anchors.Right, X = -12, Interactable = false });
        }

        public override object? Meaning => m_Toggle?.Meaning;

        protected override void OnPress()
        {
            m_Cheat.Action();
            m_Toggle?.IsOn = m_Cheat.IsOn!();
            m_Flash.Alpha = 1;
            m_Flash.TweenAlpha(0, 0.3f, Ease.Linear);
        }
    }
}
