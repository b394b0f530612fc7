/*
 * Builds a popup with one column for each level of a hunt, showing the chest, the points needed in
 * total and the prizes. Build picks the hunt and makes the row, Checkpoint makes one column, and
 * AddPrizes fills its lower part. No state is kept between builds: points, marks and sizes are
 * worked out from the hunt each time.
 */
using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Missions;

public sealed record HuntRewards(MansionHuntController Hunt) : IPopupArguments<MansionHuntRewardOverviewPopup>;

/// <summary>Shows what is in the chest of each checkpoint, and how far the player is.</summary>
public sealed class MansionHuntRewardOverviewPopup : BasePopup<HuntRewards>
{
    /// <summary>The number of prizes for which a column has room. If there are more, they are smaller.</summary>
    private const int PRIZES = 3;

    /// <summary>The least type size of a prize.</summary>
    private const float SMALLEST = 20;

    /// <summary>The number of checkpoints for which the popup has room. If there are more, all become smaller.</summary>
    private const int CHECKPOINTS = 4;

    /// <summary>
    /// No method here changes the nodes after Build, so a change that the popup should follow needs
    /// its event in this list.
    /// </summary>
    protected override IEnumerable<IEvent> Follows => [MissionEvents.OnMissionsRefreshed, MissionEvents.OnMissionClaimed, MissionEvents.OnListsChanged];

    protected override Node Build()
    {
        // The columns read the hunt that MissionClaims.Current returns, not the argument itself,
        // so that points and marks come from the same controller.
        var (hunt, columns) = (MissionClaims.Current(Arguments.Hunt), new Row { Y = -34, Spacing = 22 });
        foreach (var level in hunt.Achievement?.Levels ?? []) columns.Add(Checkpoint(hunt, level));
        // Four columns or fewer keep their full size. Five are scaled to 4 / 5 = 0.8, so the row
        // stays about as wide as four.
        columns.Scale = new Vector2(Math.Min(1, (float)CHECKPOINTS / Math.Max(1, hunt.Levels)));
        return new PopupPanel(Text.Key("HUNT_REWARDS"), Hide)
        {
            Size = new Vector2(1420, 812),
            Y = -20,
            Content = { new Label(Text.Key("MANSION_HUNT_COLLECT_POINTS_WIN_REWARDS"), TextLook.Faint, 27) { Y = 316, MaxWidth = 1300 }, columns },
        };
    }

    private static Frame Checkpoint(MansionHuntController hunt, AchievementLevelData level)
    {
        // Checkpoint counts the targets reached, so this match relies on levels being numbered
        // from 1 in the order of their targets. Before the first checkpoint it is 0, and no column
        // is lit.
        var isOwn = hunt.Checkpoint == level.Level;
        var chest = level.Chest;
        var column = new Frame(isOwn ? "ui/frame_lit" : "ui/frame_sheet")
        {
            Size = new Vector2(312, 612),
            Content =
            {
                new Frame("ui/frame_felt")
                {
                    // The chest's picture grows with the level, from 143 at level 1 to 212 at
                    // level 4, and no further, so that it keeps within the felt.
                    Anchor = Anchors.Top,
                    Y = -18,
                    Size = new Vector2(276, 218),
                    Content =
                    {
                        new Image("fx/rays", 270) { Light = true, Alpha = isOwn || level.Level == hunt.Levels ? 0.6f : 0.25f },
                        new Image(chest?.Drawing ?? "icons/gift") { Size = new Vector2(120 + 23 * Math.Min(CHECKPOINTS, level.Level)), Y = 4 },
                    },
                },
                new Node
                {
                    Y = 32,
                    Content =
                    {
                        new Image(hunt.PointsIcon, 46) { X = -46 },
                        new Label(hunt.GetMansionHuntPointsPerLevel(level.Level).ToString(CultureInfo.InvariantCulture), TextLook.DarkBold, 36)
                        { Pivot = Anchors.Left, X = -14 },
                    },
                },
            },
        };
        AddPrizes(column, chest);
        if (isOwn)
            column.Add(new Frame("ui/tag")
            {
                Anchor = Anchors.Bottom,
                Pivot = Anchors.Centre,
                Size = new Vector2(240, 40),
                Tint = "#F2C264",
                Content = { new Label(Text.Key("YOU_ARE_HERE"), TextLook.DarkBold, 22) { MaxWidth = 224 } },
            });
        return column;
    }

    private static void AddPrizes(Frame column, ItemData? chest)
    {
        Prize[] contents = chest is null ? [] : ItemInfo.ContentsOf(chest);
        // Up to three prizes keep the scale 1, and four get 3 / 4 = 0.75. A level without a chest
        // has no contents and gets no rows.
        var scale = Math.Min(1, (float)PRIZES / Math.Max(1, contents.Length));
        foreach (var (i, prize) in contents.Index())
        {
            var reward = Reward.Preview(prize);
            var isSpecial = prize.Type == Prize.ITEM && ItemManager.Instance.GetItemData(prize.Value)?.HasTag(ItemTags.MANSION_HUNT_REWARD_HIGHLIGHT) == true;
            // Rows are 96 apart and 88 high before scaling. Three stand at -44, -140 and -236;
            // four, at 0.75, stand at -33, -105, -177 and -249, so they take up the same height.
            // Type doesn't shrink below SMALLEST: 25 * 0.75 = 18.75 becomes 20. MaxWidth loses
            // what X gains, so the text's right limit stays at 120 at each scale.
            column.Add(new Frame(isSpecial ? "ui/frame_lit" : "ui/frame_well")
            {
                Size = new Vector2(276, 88 * scale),
                Y = (-44 - i * 96) * scale,
                Content =
                {
                    new Image(reward.Type.Icon) { Size = new Vector2(72 * scale), X = -96 },
                    new Label(reward.BesideIcon, TextLook.DarkBold, Math.Max(SMALLEST, (reward.Type.IsThing ? 25 : 30) * scale))
                    { Pivot = Anchors.Left, X = -90 + 36 * scale, MaxWidth = 210 - 36 * scale, Wraps = true, PrefersOneLine = true, LineHeight = 1.1f },
                },
            });
        }
    }
}
