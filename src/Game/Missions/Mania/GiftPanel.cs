using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Missions;

/// <summary>The gift for one mission of a mania, with its contents.</summary>
internal sealed class GiftPanel : Node
{
    private const int MOST_ROWS = 6;

    /// <summary>The height of the list, and that of a prize in it if there are only one or two.</summary>
    private const float LIST = 100, ROW = 50;

    public GiftPanel() => Size = new Vector2(420, 484);

    public void Show(Mission mission)
    {
        Clear();
        var gift = mission.Rewards is [{ Type: Prize.ITEM } reward, ..] ? ItemManager.Instance.GetItemData(reward.Value) : null;
        Prize[] contents = gift is null ? [] : ItemInfo.ContentsOf(gift);
        var rows = Math.Min(contents.Length, MOST_ROWS);
        var prizes = new Frame("ui/frame_panel") { Size = new Vector2(368, 112), Y = -162, Active = contents.Length > 0 };
        var row = Math.Min(ROW, LIST / Math.Max(1, rows));
        for (var i = 0; i < rows; i++)
        {
            var y = ((rows - 1) / 2f - i) * row;
            // If there isn't room for all prizes, the last row counts the others.
            var left = i == MOST_ROWS - 1 ? contents.Length - i : 1;
            var prize = Reward.Preview(contents[i]);
            if (left == 1) prizes.Add(new Image(prize.Type.Icon) { Size = new Vector2(row), Position = new Vector2(-146, y) });
            prizes.Add(new Label(left == 1 ? prize.BesideIcon : Text.Key("X_MORE", ("AMOUNT", $"{left}")), TextLook.Gold, Math.Min(28, row))
            { Pivot = Anchors.Left, Position = new Vector2(-108, y), MaxWidth = 264 });
        }
        Add(new Frame("ui/frame_felt")
        {
            Stretch = 0,
            Content =
            {
                new Label(Text.Key("FOR_NUMBER_X", ("NUMBER", $"{mission.ManiaID}")), TextLook.Light, 26) { Y = 204, MaxWidth = 380 },
                new Image("fx/rays", 460) { Y = 66, Light = true, Alpha = 0.5f },
                new Image(MissionLook.DrawingOf(gift, mission.IsClaimed)) { Size = new Vector2(262), Y = 72, Alpha = mission.IsClaimed ? 0.5f : 1 },
                new Image("ui/tick_on", 72) { Position = new Vector2(96, 4), Active = mission.IsClaimed },
                new Label(gift is null ? default : Text.Key(gift.LanguageKeyName), TextLook.Gold, 32) { Y = -74, MaxWidth = 368 },
                prizes,
            },
        });
    }
}
