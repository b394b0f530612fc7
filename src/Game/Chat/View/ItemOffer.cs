using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Chat;

/// <summary>
/// Offers an item that the player doesn't own, in a balloon next to the button that was pressed. An item that isn't sold is only named. The
/// balloon closes when the player presses elsewhere or presses Escape, when their turn begins, and when the button disappears.
/// </summary>
internal sealed class ItemOffer : Node, IUpdate
{
    private const float LEANS_FROM = 560;

    private readonly Node m_Pressed;
    private readonly IDisposable m_Escape;
    private bool m_WasAsked = IsAsked;

    private ItemOffer(Node pressed, ItemData item, Action buy)
    {
        m_Pressed = pressed;
        (Position, Layer) = (Stage.Current.Root.ToLocal(pressed.ToWorld(new Vector2(0, pressed.Box.Top - 24))), UiLayers.Popups);
        m_Escape = Stage.Current.Keyboard.OnEscape(Destroy);
        var said = new Column
        {
            Spacing = 14,
            Content =
            {
                new Label(Text.Key(item.LanguageKeyName), TextLook.DarkBold, 28) { MaxWidth = 300 },
                new Button("ui/btn_green_small", Amounts.Written(item.ShopPriceValue), Buy, 34)
                { Name = "BuyItemButton", Active = item.ShopActive, Icon = RewardType.Of(item.Price).Icon, Size = new Vector2(210, 80) },
            },
        };
        var balloon = new BalloonPaper(said, new Edges(28, 22), leansLeft: X > LEANS_FROM) { Scale = new Vector2(0.3f) };
        Add(new Node { Size = new Vector2(9_000), With = { new PointerEvents { Clicked = _ => Destroy() } } });
        Add(balloon);
        balloon.TweenScale(1, 0.25f, Ease.OutBack);

        void Buy()
        {
            Destroy();
            buy();
        }
    }

    private static bool IsAsked => PopupManager.Instance.TableOnScreen is { WaitsForPlayer: true };

    public static void Show(Node pressed, ItemData item, Action buy) => Stage.Current.Root.Add(new ItemOffer(pressed, item, buy));

    public void Update()
    {
        var isCalled = IsAsked && !m_WasAsked;
        m_WasAsked = IsAsked;
        if (isCalled || !m_Pressed.IsActiveInTree) Destroy();
    }

    protected override void OnDestroy() => m_Escape.Dispose();
}
