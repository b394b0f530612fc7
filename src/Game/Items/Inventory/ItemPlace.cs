using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>A kind of item in its place on a shelf, with its amount.</summary>
internal sealed class ItemPlace : Pressable
{
    public const float WIDTH = 158;

    private const float BOARD = -180;

    private readonly Action m_Press;
    private readonly Image m_Thing;
    private readonly Frame m_Plate = new("ui/label") { Size = new Vector2(50, 34), Position = new Vector2(50, -152) };
    private readonly Label m_Amount = new("", TextLook.Plain, 24) { MaxWidth = WIDTH - 30 };
    private readonly Node m_New = new Frame("ui/badge")
    { Size = new Vector2(44), Position = new Vector2(60, -40), Content = { new Label("!", TextLook.Light, 24) { Y = 1 } } };

    public ItemPlace(ItemData item, Action press)
    {
        m_Press = press;
        Name = item.LanguageKeyName;
        Size = new Vector2(WIDTH - 6, 196);
        Pivot = Anchors.Top;
        var size = SizeOf(item);
        m_Thing = new Image(item.Drawing) { Size = new Vector2(size), Pivot = Anchors.Bottom, Y = BOARD - FootOf(item, size) };
        m_Plate.Add(m_Amount);
        Add(new Node { Anchor = Anchors.Top, Content = { new Image("items/shadow", WIDTH - 26) { Y = BOARD + 1 }, m_Thing, m_Plate, m_New } });
    }

    public void Show(ItemState state)
    {
        var amount = state.Amount;
        (m_Thing.Grey, m_Thing.Alpha) = amount > 0 ? (0, 1) : (0.8f, 0.4f);
        m_Amount.Text = $"{amount}";
        m_Amount.Look = state.IsSelected ? TextLook.Gold : amount > 0 ? TextLook.Plain : TextLook.Soft;
        m_Plate.Size = new Vector2(Math.Max(50, m_Amount.PreferredSize.X + 24), 34);
        m_New.Active = state.IsNew;
        IsSilent = state.IsSelected;
    }

    public void Hop()
    {
        var rest = m_Thing.Y;
        Tween.Complete(m_Thing);
        m_Thing.TweenY(rest + 14, 0.1f, Ease.OutQuad).OnComplete(() => m_Thing.TweenY(rest, 0.14f, Ease.InQuad));
    }

    protected override void OnPress() => m_Press();

    private static float SizeOf(ItemData item) => item.Type switch
    {
        ItemTypes.CHEST => 158,
        ItemTypes.CARD_PACK => 146,
        ItemTypes.CONSUMABLE => 128,
        _ => 135,
    };

    /// <summary>Returns the height of the empty margin below the drawing.</summary>
    private static float FootOf(ItemData item, float size) => size * (item.Type == ItemTypes.CHEST ? 42 : 22) / 256;
}
