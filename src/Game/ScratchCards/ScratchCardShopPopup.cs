using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.Game.SideGames;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.ScratchCards;

/// <summary>Cards hang on a line under the kiosk's awning: for a coin that the player has, or at a price.</summary>
public sealed class ScratchCardShopPopup : BasePopup
{
    public override bool AnimateMenu => false;
    public override bool FullScreenPopup => true;

    protected override Node Build() => new ScratchKiosk(Hide);
}

internal sealed class ScratchKiosk : Node
{
    private const float APART = 463, BETWEEN_CARDS = 0.1f;

    /// <summary>How deep each card hangs, and how it leans.</summary>
    private static readonly (float Y, float Tilt)[] m_Places = [(298, 2.2f), (284, -1.6f), (284, 1.4f), (298, -2)];

    private readonly Node m_Cards = new(), m_Buttons = new();

    public ScratchKiosk(Action close)
    {
        Stretch = 0;
        foreach (var part in (Node[])[new Blocker(), new Image("scenes/kiosk") { Stretch = 0, Scaling = Scaling.Cover }, new WashingLine(), m_Cards, m_Buttons,
            new Frame("ui/title_sign") { Size = new Vector2(640, 92), Y = 468, Content = { new Label(Text.Key("SCRATCH_CARDS"), TextLook.Title, 46) { Y = 2, MaxWidth = 460 } } },
            new SceneCorners("Kiosk", ScratchDesk.Explain, close)]) Add(part);
    }

    protected override void OnEnable()
    {
        InventoryEvents.OnInventoryUpdated += Fill;
        ShopEvents.OnAllDataHandledPackagesLoaded += Fill;
        Fill();
        // Each swings about its pegs until it hangs still.
        foreach (var (i, card) in m_Cards.Children.Index())
        {
            var rest = card.Rotation;
            card.Rotation = rest + 6;
            card.TweenRotation(rest, 1.2f, Ease.OutElastic).Delay(i * BETWEEN_CARDS);
        }
    }

    protected override void OnDisable()
    {
        InventoryEvents.OnInventoryUpdated -= Fill;
        ShopEvents.OnAllDataHandledPackagesLoaded -= Fill;
    }

    private static Button ButtonFor(ItemData coin, long owned)
    {
        if (owned > 0) return new Button("ui/btn_orange", Text.Key("SCRATCH"), () => ScratchCardManager.Instance.Use(coin), 42);
        var product = ScratchCardManager.ProductOf(coin);
        return new Button("ui/btn_green", product?.PriceString ?? "–", async () =>
        {
            if (product is not null) await ShopManager.Instance.PurchaseProduct(product, nameof(ScratchCardShopPopup));
        }, 40)
        { Interactable = product is not null, Icon = product is null ? null : "icons/play_money" };
    }

    private void Fill()
    {
        m_Cards.Clear();
        m_Buttons.Clear();
        var coins = ScratchCardManager.Coins;
        for (var i = 0; i < coins.Count; i++)
        {
            var (coin, place) = (coins[i], m_Places[i % m_Places.Length]);
            var (owned, look, x) = (InventoryManager.Instance.GetInventoryAmount(coin.ItemId), ScratchCardManager.LookOf(coin), (i - (coins.Count - 1) / 2f) * APART);
            var button = ButtonFor(coin, owned);
            (button.Name, button.Size, button.Position) = ($"Scratch_{look}", new Vector2(340, 108), new Vector2(x, -346));
            m_Buttons.Add(button);
            m_Cards.Add(new Node
            {
                Position = new Vector2(x, place.Y),
                Rotation = place.Tilt,
                Content =
                {
                    new Image($"scratch/card_{look}", 452) { Y = -258 },
                    new Foil { Y = -292.5f, Scale = new Vector2(0.481f), Tint = ScratchCardView.TintOf(look) },
                    new Label(Text.Key("SCRATCH_WIN_UP_TO"), TextLook.Title, 30) { Y = -86, MaxWidth = 360 },
                    new Image($"scratch/coin_{look}", 196) { Y = -250 },
                    new Label(Amounts.StringFormatCurrencyWithoutSymbol(coin.Amount), TextLook.Hero, 56) { Y = -388, MaxWidth = 400 },
                    new Image("scratch/peg") { Position = new Vector2(-150, -30) },
                    new Image("scratch/peg") { Position = new Vector2(150, -30) },
                    new Frame("ui/badge") { Active = owned > 0, Size = new Vector2(62), Position = new Vector2(82, -180), Content = { new Label($"{owned}", TextLook.Plain, 34) { MaxWidth = 50 } } },
                    new RoundButton("ui/btn_round_blue", "icons/eye", () => PopupManager.Instance.Show(new ScratchCardToSee(coin)), 80) { Name = $"See_{look}", Position = new Vector2(166, -146) },
                },
            });
        }
    }

    /// <summary>The line on which the cards hang.</summary>
    private sealed class WashingLine : Node
    {
        private const int PIECES = 48;

        protected override void Draw(Painter painter)
        {
            Span<Vertex> corners = stackalloc Vertex[4];
            for (var i = 0; i < PIECES; i++)
            {
                var (from, to) = (At(i), At(i + 1));
                (corners[0], corners[1], corners[2], corners[3]) = (Corner(from, 3), Corner(to, 3), Corner(to, -3), Corner(from, -3));
                painter.DrawMesh(null, corners, [0, 1, 2, 0, 2, 3]);
            }
        }

        private static Vector2 At(int i) => new(-1_200 + i * 50, 262 + 46 * MathF.Pow((i - PIECES / 2) / (PIECES / 2f), 2));
        private static Vertex Corner(Vector2 at, float up) => new(at + new Vector2(0, up), default, "#F2D9A8");
    }
}
