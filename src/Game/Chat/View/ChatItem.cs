using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Chat;

/// <summary>A button that says an emoticon, a short text or a sticker. Items that the player has to buy are faded, with a price if they are sold.</summary>
internal sealed class ChatItem : Pressable
{
    private const float EMOTICON = 76, STICKER = 132;

    private readonly Action<ChatItem> m_Press;
    private readonly Node m_Face = new() { Stretch = 0 };

    /// <param name="isOnPanel">Whether the button is on the dark panel of a table instead of on paper.</param>
    /// <param name="widest">The greatest width of the button.</param>
    public ChatItem(MessageType type, ItemData item, Action<ChatItem> press, bool isOnPanel = false, float widest = float.PositiveInfinity)
    {
        var size = SizeOf(type, isOnPanel);
        (m_Press, Name, Size) = (press, $"Say {item.ItemId}", size with { X = Math.Min(size.X, widest) });
        Add(m_Face);
        var isCollected = RecentItems.IsCollected(item);
        if (type == MessageType.ShortText)
        {
            var look = isOnPanel ? isCollected ? TextLook.Plain : TextLook.Soft : isCollected ? TextLook.DarkBold : TextLook.Faint;
            m_Face.Add(new Frame(isOnPanel ? "ui/frame_row" : "ui/frame_sheet") { Stretch = 0 });
            m_Face.Add(new Label(Text.Key(item.LanguageKeyName), look, 24)
            {
                Wraps = true,
                PrefersOneLine = true,
                LineHeight = 1.05f,
                MaxWidth = Size.X - (isCollected ? 28 : 126),
                X = isCollected ? 0 : -48,
            });
        }
        else m_Face.Add(new Image(Said.PictureOf(item))
        {
            Size = new Vector2(type == MessageType.Sticker ? STICKER : EMOTICON),
            Y = 10,
            Grey = isCollected ? 0 : 1,
            Alpha = isCollected ? 1 : 0.4f,
        });
        if (!isCollected && item.ShopActive) m_Face.Add(Price(item, type));
        else if (isCollected && type == MessageType.Sticker) m_Face.Add(Plate(new Label(Left(item), TextLook.Plain, 22), 60, new Vector2(34, 18 - Size.Y / 2)));
    }

    public static Vector2 SizeOf(MessageType type, bool isOnPanel = false) => type switch
    {
        MessageType.Sticker => new(130, 160),
        MessageType.Emoticon => new(100, 100),
        _ => new(isOnPanel ? 272 : 250, 66),
    };

    protected override void OnPress() => m_Press(this);
    protected override void OnMoved() => m_Face.Scale = new Vector2((IsHovered ? 1.04f : 1) - 0.06f * Down);

    private static string Left(ItemData item) => Amounts.Written(InventoryManager.Instance.GetInventoryAmount(item));

    private static Frame Price(ItemData item, MessageType type) => Plate(
        new Row
        {
            Spacing = 6,
            Content =
            {
                new Image(RewardType.Of(item.Price).Icon, 30),
                new Label(Amounts.FormatNumber(item.ShopPriceValue), TextLook.Gold, 22),
            },
        },
        type == MessageType.Emoticon ? 88 : 96, type == MessageType.ShortText ? new Vector2(80, 0) : new Vector2(0, 18 - SizeOf(type).Y / 2));

    private static Frame Plate(Node content, float width, Vector2 place) =>
        new("ui/label") { Size = new Vector2(width, 38), Position = place, Content = { content } };
}
