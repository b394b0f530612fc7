using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Items;

/// <summary>A balloon that shows what is in an item, or what may be in it.</summary>
public sealed class ItemInfo(bool leansLeft = false, bool hangs = false) : InfoBalloon(leansLeft, hangs)
{
    private const int MOST_IN_A_ROW = 4;

    /// <summary>
    /// Functions that create the balloon's content, by type of item. They are for items for which a list of prizes isn't enough. Each
    /// feature adds its function when the game starts.
    /// </summary>
    public static Dictionary<string, Func<ItemData, Node>> Contents { get; } = [];

    public static bool HasSomethingToTell(ItemData item) => item.ChestRewards.Count > 0 || Contents.ContainsKey(item.Type);

    public void Show(ItemData item)
    {
        if (Contents.TryGetValue(item.Type, out var content)) Show(Text.Key("WHAT_MAY_BE_IN_IT"), content(item));
        else if (ContentsOf(item) is var prizes && prizes.Any(static prize => prize.Type != Prize.RANDOM)) Show(Text.Key("CONTAINING"), Prizes(prizes));
        else Show(Text.Key("WHAT_MAY_BE_IN_IT"), Words(item.About));
    }

    /// <summary>Returns what is in a chest, without surprises if the player has everything that they could be.</summary>
    public static Prize[] ContentsOf(ItemData chest)
    {
        // A surprise may also be something that the server no longer gives, and that isn't in the catalogue any more.
        var hasSurprise = chest.PrizePools.SelectMany(static pool => pool)
            .Any(static prize => !IsUseless(prize) && (prize.Type != Prize.ITEM || ItemManager.Instance.GetItemData(prize.Value) is not null));
        return [.. chest.ChestRewards.Where(prize => prize.Type == Prize.RANDOM ? hasSurprise : !IsUseless(prize))];
    }

    /// <summary>Whether the player has the prize and can own it only once. Chests that are opened from now on don't hold it.</summary>
    private static bool IsUseless(Prize prize) => prize.Type == Prize.ITEM && InventoryManager.Instance.IsItemOwned((int)prize.Value)
        && ItemManager.Instance.GetItemData(prize.Value)?.HasTag(ItemTags.NON_CONSUMABLE) == true;

    private static Label Words(Text text) => new(text, TextLook.Read, 26) { Size = new Vector2(420, 0), Wraps = true, LineHeight = 1.35f };

    private static Column Prizes(Prize[] prizes)
    {
        var rows = new Column { Spacing = 18 };
        var rowCount = (prizes.Length - 1) / MOST_IN_A_ROW + 1;
        foreach (var some in prizes.Chunk((prizes.Length - 1) / rowCount + 1))
        {
            var row = new Row { Spacing = 8 };
            foreach (var prize in some) row.Add(Entry(Reward.Preview(prize)));
            rows.Add(row);
        }
        return rows;
    }

    private static Node Entry(Reward reward) => new()
    {
        Size = new Vector2(196, 176),
        Content =
        {
            new Image(reward.Type.Icon) { Size = new Vector2(108), Y = 34 },
            new Label(reward.Sum, TextLook.DarkBold, 30) { Y = -42, MaxWidth = 192 },
            new Label(reward.Type.Name, TextLook.Faint, 22) { Wraps = true, PrefersOneLine = true, LineHeight = 1.05f, Y = -74, MaxWidth = 192 },
        },
    };
}
