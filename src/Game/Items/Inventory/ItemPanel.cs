using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Puppets;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>The selected item on a cloth, with its description and button.</summary>
internal sealed class ItemPanel : Node
{
    private const float FLOAT = 8;

    private readonly Action<ItemData> m_Tell;
    private ItemData? m_Shown;

    /// <param name="tell">Shows more about the item.</param>
    public ItemPanel(Action<ItemData> tell) => m_Tell = tell;

    /// <summary>The place of the info button.</summary>
    public static Vector2 InfoButton { get; } = new(204, -94);

    public void Show(ItemData item, long amount)
    {
        var isNew = m_Shown != item;
        m_Shown = item;
        Clear();
        var thing = new Node { Content = { ThingOf(item, amount > 0) } };
        var action = ItemAction.Of(amount > 0 ? ItemAction.Uses : ItemAction.Sources, item);
        Add(new Frame("ui/frame_felt")
        {
            Size = new Vector2(500, 524),
            Y = 122,
            Content =
            {
                new Image("fx/rays", 560) { Y = -26, Light = true, Alpha = amount > 0 ? 0.45f : 0.2f },
                new Image("fx/glow", 520) { Y = -40, Light = true, Tint = "#8FE0B090", Active = amount > 0 },
                new Label(Text.Key(item.LanguageKeyName), TextLook.Title, 40) { Name = "ItemName", Y = 206, MaxWidth = 440 },
                new Label(Text.Key("QUANTITY_X", ("AMOUNT", Amounts.Written(amount))), TextLook.Light, 26) { Y = 158 },
                thing,
            },
        });
        Add(new RoundButton("ui/btn_round_blue", "icons/info", () => m_Tell(item), 84)
        {
            Name = "InfoButton",
            Position = InfoButton,
            Active = ItemInfo.HasSomethingToTell(item),
        });
        // The button's balloon says what is in a chest, so the panel only invites the player to open it.
        Add(new Label(item.Type == ItemTypes.CHEST ? Text.Key(amount == 0 ? "ITEM_NOT_OWNED" : "ITEM_UNLOCK_TEXT") : item.About, TextLook.Read, 26)
        {
            Y = -182,
            Size = new Vector2(476, 74),
            Wraps = true,
            LineHeight = 1.35f,
        });
        if (action is not null) AddButton(item, amount, action);
        if (!isNew) return;
        thing.Y = 60;
        thing.TweenY(0, 0.3f, Ease.OutBack);
    }

    private void AddButton(ItemData item, long amount, ItemAction action)
    {
        if (action.InPlaceOfButton() is { } words)
        {
            Add(new Label(words, TextLook.DarkBold, 26) { Name = "WhyNot", Y = -308, Size = new Vector2(476, 140), Align = Anchors.Centre, Wraps = true });
            return;
        }
        var most = (int)action.Most(item);
        Button? button = null;
        void Do()
        {
            if (action.WhyNot() is { } why)
            {
                PopupManager.Instance.ShowMessage(Text.Key("CANNOT_USE"), why);
                return;
            }
            // The action leads to where the player can get such items.
            if (amount == 0) PopupManager.Instance.Hide<InventoryPopup>();
            _ = button!.Locked(() => action.Do(item));
        }

        var picture = amount > 0 ? "ui/btn_orange" : "ui/btn_naked";
        if (action.DoSeveral is { } several && most > 1)
        {
            button = new HoldButton(picture, action.Button, Do, () => _ = button!.Locked(() => several(item, most)), 46);
            Add(new Label(Text.Key("HOLD_TO_OPEN_X", ("AMOUNT", $"{most}")), TextLook.Faint, 25) { Y = -366, MaxWidth = 480 });
        }
        else button = new Button(picture, action.Button, Do, 46);
        (button.Name, button.Size, button.Y, button.IsArmed) = ("UseButton", new Vector2(440, 116), -288, amount > 0);
        Add(button);
    }

    /// <summary>
    /// Creates the picture of an item. If the player owns the item, chests are animated, and dice, tokens and coins float a little.
    /// </summary>
    private static Node ThingOf(ItemData item, bool isOwned)
    {
        if (item.Type == ItemTypes.CHEST && isOwned)
        {
            var chest = new PuppetView("chest") { Y = -186, Scale = new Vector2(0.78f) };
            chest.Puppet.Dress(item.AnimatedAssetIdentifier);
            chest.Puppet.Play("idle");
            return chest;
        }
        var picture = new Image(item.Drawing) { Size = new Vector2(330), Y = -52, Alpha = isOwned ? 1 : 0.5f, Grey = isOwned ? 0 : 0.6f };
        if (isOwned && item.Type is ItemTypes.PAID_ROLL or ItemTypes.SPIN_TOKEN or ItemTypes.SCRATCH_COIN)
            picture.TweenY(picture.Y + FLOAT, 1.5f, Ease.InOutSine).Forever(Rounds.Yoyo);
        return picture;
    }
}
