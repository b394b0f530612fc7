using System.Numerics;
using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Notices;

namespace Quillfern.Game.Items;

/// <summary>
/// Creates letters about chests that the player had reached, but hadn't opened when their time was over. The server has put these chests
/// into the inventory, where the letter leads.
/// </summary>
public static class KeptChests
{
    public static Notification Describe(Notice notice) => new()
    {
        ID = ServerNotices.NameOf(notice),
        FireTime = notice.Time,
        IsInBox = true,
        Title = Text.Key("CHESTS_ARE_KEPT"),
        Message = Text.Key("CHESTS_ARE_KEPT_MESSAGE"),
        Icon = size => new Image(notice.Request.Gift is { } chest ? Reward.Preview(chest).Type.Picture : "icons/chest") { Size = new Vector2(size * 0.9f) },
        Action = () => Open(notice),
        Buttons = [new(Text.Key("SHOW_NEWS"), "ui/btn_blue_small", () => Open(notice))],
    };

    /// <summary>Opens the inventory at the chest. The player then knows of the chest, so the letter is deleted.</summary>
    private static void Open(Notice notice)
    {
        _ = ServerNotices.Instance.PutAway(notice);
        PopupManager.Instance.Show(new Belongings(ItemManager.Instance.GetItemData(notice.Request.RewardValue)));
    }
}
