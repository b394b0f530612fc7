using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.Game.Shop.Stamps;
using Quillfern.Game.SideGames;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.ScratchCards;

namespace Quillfern.Game.ScratchCards;

/// <summary>
/// The kiosk, where cards hang on a line under the awning. A card costs one of the player's coins. Players without such a coin can buy a
/// pack of them here.
/// </summary>
public sealed class ScratchCardShopPopup : BasePopup
{
    public override PopupKind Kind => PopupKind.Screen;
    public override bool Spends => true;

    /// <summary>The kiosk has a stamp card, which leads from here to the shop.</summary>
    protected override IEvent ClosesWith => ShopEvents.OnLedToShop;

    protected override Node Build() => new ScratchKiosk(Hide);
}

internal sealed class ScratchKiosk : Node
{
    private const float APART = 463, BETWEEN_CARDS = 0.1f;

    private static readonly float[] m_Tilts = [2.2f, -1.6f, 1.4f, -2];

    private readonly Node m_Cards = new(), m_Buttons = new(), m_Hung, m_Counter;
    private readonly ScrollView m_Scroll;
    private readonly RoundButton m_Back, m_On;
    private readonly InfoBalloon m_Help = new(hangs: true) { Anchor = Anchors.TopLeft };
    private IReadOnlyList<ScratchCardShopItemData> m_Shown = [];

    public ScratchKiosk(Action close)
    {
        Stretch = 0;
        m_Hung = new Node { Content = { new WashingLine(), m_Cards } };
        m_Counter = new Node { Content = { m_Hung, m_Buttons } };
        m_Scroll = new ScrollView(isHorizontal: true, isVertical: false) { Stretch = 0, Content = { m_Counter } };
        m_Scroll.Moved += _ => ShowArrows();
        m_Back = new RoundButton("ui/btn_round_blue", "icons/back", () => Turn(0), 96)
        { Name = "FirstCards", Anchor = Anchors.Left, Position = new Vector2(12, -40) };
        m_On = new RoundButton("ui/btn_round_blue", "icons/arrow_right", () => Turn(m_Scroll.Range.X), 96)
        { Name = "LastCards", Anchor = Anchors.Right, Position = new Vector2(-12, -40) };
        foreach (var part in (Node[])[new Blocker(), new Image("scenes/kiosk") { Stretch = 0, Scaling = Scaling.Cover },
            m_Scroll, m_Back, m_On,
            new ScratchCardBanner { Anchor = Anchors.Top, Y = -26 },
            new Node { Anchor = Anchors.Bottom, Content = { ShopLooks.NoteOnPrices(Text.Key("PLAY_MONEY_NOTE"), TextLook.Soft, 22, 40) } },
            new StampCardCorner(), new SceneCorners("Kiosk", Explain, close), m_Help]) Add(part);
    }

    protected override bool Arranges => true;

    /// <summary>Widens the counter if there are more cards than fit into the window. The player can then scroll.</summary>
    protected override void Arrange()
    {
        m_Counter.Size = new Vector2(Math.Max(Extent.X, m_Cards.Children.Count * APART + 60), Extent.Y);
        // The counter belongs to the background drawing, and is lower in tall windows.
        m_Buttons.Y = -346 * Extent.Y / Screen.Design.Y;
        m_Hung.Y = (m_Buttons.Y + 346) / 2;
        (m_Help.Position, m_Help.Scale) = (new Vector2(76, -130) * WindowShape.Grown, new Vector2(WindowShape.Grown));
        ShowArrows();
    }

    protected override void OnEnable()
    {
        Hear(InventoryEvents.OnInventoryUpdated, Fill);
        Hear(ShopEvents.OnAllDataHandledPackagesLoaded, Fill);
        Hear(TimeEvents.OnSecondPassed, FollowClock);
        Fill();
        // Each card swings about its pegs until it hangs still.
        foreach (var (i, card) in m_Cards.Children.Index())
        {
            var rest = card.Rotation;
            card.Rotation = rest + 6;
            card.TweenRotation(rest, 1.2f, Ease.OutElastic).Delay(i * BETWEEN_CARDS);
        }
    }

    private void Explain() => HelpMessage.ShowIn(m_Help, Text.Key("SCRATCH_CARDS"), Text.Key("SCRATCH_HELP"), HelpPages.SCRATCH_CARDS);

    /// <param name="product">The pack with which a player without such a coin buys some; null if none is sold.</param>
    private static Button ButtonFor(ItemData coin, long owned, ShopProduct? product) =>
        owned > 0 ? new Button("ui/btn_orange", Text.Key("SCRATCH_NOW"), () => ScratchCardManager.Instance.Use(coin), 42)
        : product is null ? new Button("ui/btn_green", "–", static () => { }, 40) { Interactable = false }
        : new Button("ui/btn_green", Describe(product), () => ScratchCardManager.Instance.Buy(coin, product), 40) { Icon = "icons/play_money" };

    private static Text Describe(ShopProduct product) => product.ProductAmount > 1
        ? Text.Key("CARDS_FOR_PRICE", ("AMOUNT", $"{product.ProductAmount}"), ("PRICE", product.PriceString))
        : product.PriceString;

    private void ShowArrows() => (m_Back.Active, m_On.Active) = (m_Scroll.Offset.X > 1, m_Scroll.Offset.X < m_Scroll.Range.X - 1);

    private void Turn(float to)
    {
        m_Scroll.Stop();
        Tween.Between(m_Scroll.Offset.X, to, 0.4f, x => m_Scroll.Offset = new Vector2(x, 0), Ease.OutCubic).Of(m_Scroll);
    }

    private void FollowClock()
    {
        if (!m_Shown.SequenceEqual(ScratchCardManager.Instance.ShopItems)) Fill();
    }

    private void Fill()
    {
        m_Cards.Clear();
        m_Buttons.Clear();
        m_Shown = ScratchCardManager.Instance.ShopItems;
        // A coin that is sold in several packs has a card for each of them.
        var cards = (
            from card in m_Shown
            let coin = ItemManager.Instance.GetItemData(card.CoinItem)!
            from product in ScratchCardManager.ProductsOf(coin).DefaultIfEmpty()
            select (card, coin, product)).ToList();
        foreach (var (i, (card, coin, product)) in cards.Index())
        {
            var (owned, x) = (InventoryManager.Instance.GetInventoryAmount(coin.ItemId), (i - (cards.Count - 1) / 2f) * APART);
            var button = ButtonFor(coin, owned, product);
            (button.Name, button.Size, button.Position) = ($"Scratch_{ScratchCardManager.LookOf(coin)}", new Vector2(340, 108), new Vector2(x, 0));
            m_Buttons.Add(button);
            m_Cards.Add(new HangingCard(card, coin, owned)
            { Position = new Vector2(x, WashingLine.HeightAt(x) + 20), Rotation = m_Tilts[i % m_Tilts.Length] });
        }
        Arrange();
    }

    /// <summary>The line on which the cards hang.</summary>
    private sealed class WashingLine : Node
    {
        private const int PIECES = 64;
        private const float PIECE = 50;

        public static float HeightAt(float x) => 262 + 46 * MathF.Pow(x / 1_200, 2);

        private static readonly Colour m_Rope = "#F2D9A8";
        private static readonly ushort[] m_Quad = [0, 1, 2, 0, 2, 3];

        protected override void Draw(Painter painter)
        {
            Span<Vertex> corners = stackalloc Vertex[4];
            for (var i = 0; i < PIECES; i++)
            {
                var (from, to) = (At(i), At(i + 1));
                (corners[0], corners[1], corners[2], corners[3]) = (Corner(from, 3), Corner(to, 3), Corner(to, -3), Corner(from, -3));
                painter.DrawMesh(null, corners, m_Quad);
            }
        }

        private static Vector2 At(int i) => (i - PIECES / 2) * PIECE is var x ? new Vector2(x, HeightAt(x)) : default;
        private static Vertex Corner(Vector2 at, float up) => new(at + new Vector2(0, up), default, m_Rope);
    }
}
