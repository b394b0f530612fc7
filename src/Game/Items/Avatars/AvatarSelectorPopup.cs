using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Members;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>Lets the player choose a portrait. A mirror shows the selected portrait as other players will see it.</summary>
public sealed class AvatarSelectorPopup : BasePopup
{
    private const int COLUMNS = 6, LINES = 4;
    private const float CELL = 146;
    private const float LEFT = -466;

    private readonly Dictionary<ItemData, AvatarItem> m_Faces = [];
    private ItemData? m_Selected;
    private Mirror? m_Mirror;
    private Node m_Below = new();

    private static AvatarManager Avatars => AvatarManager.Instance;

    /// <summary>Updates the popup when the player wins items, since a chest may contain a portrait.</summary>
    protected override IEnumerable<IEvent> Follows => [ItemEvents.OnNewItemsAcquired];

    protected override Node Build()
    {
        ItemData[] all = [.. Avatars.PlatformAvatarList, .. Avatars.ItemAvatarList];
        var chosen = IsRedrawn ? m_Selected?.ItemId : null;
        m_Selected = all.FirstOrDefault(face => face.ItemId == chosen) ?? all.FirstOrDefault(Avatars.IsWorn) ?? all.FirstOrDefault();
        var canConnect = ConnectProviderManager.Instance.CanConnectFacebook;
        // Next to a scroll bar, the portraits move closer together.
        var scrolls = all.Length + (canConnect ? 1 : 0) > COLUMNS * LINES;
        var grid = new Grid(COLUMNS, new Vector2(CELL)) { Spacing = new Vector2(scrolls ? -7 : 2, 20), Padding = new Edges(16, 20) };
        m_Faces.Clear();
        if (canConnect)
            grid.Add(new RoundButton("ui/btn_round_blue", "icons/friends", static () => PopupManager.Instance.Show<ConnectAccountPopup>(), CELL)
            { Name = "FacebookButton" });
        foreach (var face in all) grid.Add(m_Faces[face] = new AvatarItem(face, () => Select(face)));
        m_Mirror = new Mirror { Position = new Vector2(LEFT, 62) };
        m_Below = new Node { X = LEFT };
        Show(instant: true);
        return new PopupPanel(Text.Key("CHOOSE_FACE"), Hide)
        {
            Size = new Vector2(1480, 880),
            Y = -20,
            Content =
            {
                m_Mirror,
                m_Below,
                Well(grid, scrolls),
                new Label(Text.Key("X_OF_Y_ARE_YOURS", ("AMOUNT", $"{all.Count(IsOwned)}"), ("ALL", $"{all.Length}")), TextLook.Faint, 26)
                { Position = new Vector2(236, -376) },
            },
        };
    }

    /// <summary>Whether the player can use the portrait. Numbers below 0 are their own photos.</summary>
    private static bool IsOwned(ItemData face) => face.ItemId < 0 || InventoryManager.Instance.IsItemOwned(face.ItemId);

    /// <summary>Frames the portraits.</summary>
    private static Node Well(Grid grid, bool scrolls)
    {
        var (place, size) = (new Vector2(236, 14), new Vector2(920, 700));
        if (!scrolls) return new Frame("ui/frame_well") { Size = size, Position = place, Content = { grid } };
        grid.Anchor = Anchors.TopLeft;
        return new ScrollWell { Size = size, Position = place, Content = { grid } };
    }

    private void Select(ItemData face)
    {
        if (face == m_Selected) return;
        m_Selected = face;
        Show(instant: false);
    }

    private void Show(bool instant)
    {
        if (m_Selected is not { } face) return;
        foreach (var (item, cell) in m_Faces) cell.Show(item == face, Avatars.IsWorn(item), IsOwned(item));
        m_Mirror?.Show(face, IsOwned(face), instant);
        m_Below.Clear();
        m_Below.TakesFocusAfter = m_Faces[face];
        if (IsOwned(face))
        {
            var isWorn = Avatars.IsWorn(face);
            m_Below.Add(new Button("ui/btn_orange", Text.Key(isWorn ? "YOU_WEAR_IT" : "WEAR_IT"), Wear, 46)
            {
                Name = "SelectButton",
                Size = new Vector2(400, 116),
                Y = -330,
                Interactable = !isWorn,
                IsArmed = !isWorn,
            });
            return;
        }
        m_Below.Add(new Label(Text.Key("LIES_IN_DIAMOND_CHESTS"), TextLook.DarkBold, 28)
        { Y = -262, Size = new Vector2(430, 72), Align = Anchors.Centre, Wraps = true, PrefersOneLine = true, LineHeight = 1.1f });
        if (ItemAction.Sources.TryGetValue(ItemTypes.CHEST, out var source))
            m_Below.Add(new Button("ui/btn_naked", source.Button, () => _ = source.Do(face), 38) { Size = new Vector2(340, 100), Y = -350 });
    }

    private void Wear()
    {
        if (m_Selected is { } face) _ = Avatars.SelectAvatar(face);
        Hide();
    }

    private sealed class Mirror : Node
    {
        private const float GLASS = 306;

        private readonly PlayerPicture m_Face = new() { Size = new Vector2(GLASS), Y = 49 };
        private readonly Image m_Glint = new("fx/glow", 90)
        {
            Light = true,
            Size = new Vector2(90, GLASS),
            Scaling = Scaling.Stretched,
            Rotation = -18,
            Active = false,
            Y = 49,
        };
        private readonly Image m_Lock = new("icons/lock", 92) { Position = new Vector2(104, -40) };

        public Mirror()
        {
            var user = UserManager.Instance.Information;
            Add(new Image("fx/rays", 640) { Y = 50, Alpha = 0.4f, Tint = "#F2C264" });
            Add(new Image("ui/mirror", 424) { Y = 8 });
            Add(m_Face);
            Add(m_Glint);
            Add(m_Lock);
            Add(new Frame("ui/frame_panel")
            {
                Size = new Vector2(262, 96),
                Y = -128,
                Content =
                {
                    new Label(user.Name, TextLook.Plain, 27) { Y = 22, MaxWidth = 226 },
                    new Label(Amounts.Written(user.Chips), TextLook.Gold, 28) { Y = -23, MaxWidth = 226 },
                },
            });
        }

        /// <summary>
        /// Shows a portrait in the mirror. Unless <paramref name="instant"/> is true, the picture changes while a glint crosses the glass.
        /// </summary>
        public void Show(ItemData face, bool isOwned, bool instant)
        {
            Tween.Complete(m_Glint);
            if (instant)
            {
                Exchange();
                return;
            }
            (m_Glint.Active, m_Glint.X) = (true, -GLASS / 2);
            var isExchanged = false;
            m_Glint.TweenX(GLASS / 2, 0.25f, Ease.Linear).OnUpdate(() =>
            {
                if (isExchanged || m_Glint.X < 0) return;
                isExchanged = true;
                Exchange();
            }).OnComplete(() => m_Glint.Active = false);

            void Exchange()
            {
                m_Face.Show(UserManager.Instance.Information.UserID, face.ImageUrl);
                (m_Face.Grey, m_Face.Alpha, m_Lock.Active) = isOwned ? (0, 1, false) : (0.75f, 0.75f, true);
            }
        }
    }
}
