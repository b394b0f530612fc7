/*
 * Lays out the weekly page: the mission list, a countdown, the points counter and a cupboard with
 * up to two chests. Fill builds the shelves and hands the points to the counter, while Refresh
 * rebuilds them only if NextLevels differs from m_Levels. FillShelves leaves the plates without
 * words and ShowChests writes them, so it has to follow each rebuild, either directly or through
 * the counter's Landed event.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>
/// The page with the weekly missions, and the next two chests on shelves. Above a chest hang the surprises that it may contain.
/// </summary>
internal sealed class WeeklyMissionsView : PointsView
{
    private const int CHESTS = 2;
    private const float FIRST_SHELF = -2, SHELF_STEP = 316;

    private static readonly TextLook m_PlateLook = TextLook.DarkBold with { Name = "Plate", Face = FontFace.Narrow };

    private readonly Node m_Shelves = new();
    private AchievementLevelData[] m_Levels = [];

    public WeeklyMissionsView(MissionController controller) : base(
        controller,
        new MissionListView(controller, NoteShape.Weekly, new Vector2(716, 716), Text.Key("NEW_MISSIONS_ON_MONDAY")) { Position = new Vector2(-228, -56) },
        new PointsCounter("icons/acorn", 76, 54) { Position = new Vector2(-74, 318) })
    {
        Add(new Frame("ui/frame_cupboard") { Size = new Vector2(440, 792), Position = new Vector2(366, -18), Content = { Points, m_Shelves } });
        Add(new CountdownLabel(TextLook.DarkBold, 28, () => Times.ShortFormatTimeForTimers(controller.SecondsLeft).TrimEnd())
        { Position = new Vector2(-546, 350) });
        Add(new Label(Text.Key("DAILY_POINTS_COUNT_TOO"), TextLook.Faint, 22) { Pivot = Anchors.Right, Position = new Vector2(124, 350), MaxWidth = 380 });
        Add(List);
        Points.Landed += ShowChests;
    }

    /// <summary>The levels whose chests stand on the shelves. Chests that have been opened make room for later ones.</summary>
    private AchievementLevelData[] NextLevels
    {
        get
        {
            var levels = Controller.Achievement?.Levels ?? [];
            // The number of opened chests serves as a position, which fits only if they are opened
            // in order. With 5 levels and 1 opened, this skips 1 and gives levels 2 and 3. With
            // all 5 opened it skips 3, so the last two stay. With fewer than two levels the number
            // is negative, and Skip then drops nothing.
            return [.. levels.Skip(Math.Min(levels.Count(static level => level.Claimed), levels.Count - CHESTS)).Take(CHESTS)];
        }
    }

    protected override void Fill()
    {
        FillShelves();
        Points.Show(Progress);
        ShowChests();
    }

    protected override void Refresh()
    {
        if (!NextLevels.SequenceEqual(m_Levels)) FillShelves();
        // If CountTo returns false, the plates are updated here. Otherwise that is left to Landed,
        // so they change when the points arrive.
        if (!Points.CountTo(Progress)) ShowChests();
    }

    private void FillShelves()
    {
        m_Shelves.Clear();
        // Refresh compares against this, so it must match the shelves that stand.
        m_Levels = NextLevels;
        foreach (var (i, level) in m_Levels.Index())
        {
            // ShowChests finds these children by index: 1 is the chest, 2 the plate, 3 the
            // surprises. A new child must come last, or the indexes there must change. The shelves
            // stand at -2 and -318.
            m_Shelves.Add(new Node
            {
                Y = FIRST_SHELF - i * SHELF_STEP,
                Content =
                {
                    new Frame("ui/shelf_board") { Size = new Vector2(404, 34) },
                    new LevelChest(Controller, level, 248, 264, ShowContent) { Y = 8 },
                    new Frame("ui/tag") { Y = -8, Height = 36, Tint = "#F2C264", Content = { new Label("", m_PlateLook, 22) { Y = 1, MaxWidth = 350 } } },
                    Specials(level),
                },
            });
        }
    }

    /// <summary>Creates pictures of the prizes that a chest may contain as a surprise. Those that the player already has are left out.</summary>
    private static Row Specials(AchievementLevelData level)
    {
        // A level without a chest still gets an empty row, since ShowChests reaches for child 3 of
        // each shelf.
        var row = new Row { Y = 250, Spacing = 8 };
        if (level.Chest is not { } chest) return row;
        foreach (var prize in chest.PrizePools.SelectMany(static pool => pool).Where(static prize => !InventoryManager.Instance.IsItemOwned((int)prize.Value)))
        {
            // An item without data counts as no face. Faces are smaller, 64 instead of 82, to fit
            // into the frame of 86.
            var isFace = ItemManager.Instance.GetItemData(prize.Value)?.AppearanceType == AppearanceTypes.AVATAR;
            row.Add(new Node
            {
                Size = new Vector2(86),
                Content = { new Image(RewardType.Of(prize).Picture, isFace ? 64 : 82), new Image("ui/avatar_frame", 86) { Active = isFace } },
            });
        }
        return row;
    }

    private void ShowChests()
    {
        foreach (var shelf in m_Shelves.Children)
        {
            var (chest, plate) = ((LevelChest)shelf.Children[1], shelf.Children[2]);
            chest.Show();
            shelf.Children[3].Active = !chest.Level.Claimed;
            var words = (Label)plate.Children[0];
            words.Text = chest.Level.Claimed ? Text.Key("CHEST_IS_YOURS")
                : chest.IsReached ? Text.Key("CHEST_IS_READY")
                : Text.Key("X_NEEDED_FOR_REWARD", ("POINTS", $"{chest.Level.Target}"));
            // The words must be set before they are measured, or the plate would keep the width of
            // the old ones.
            plate.Width = words.PreferredSize.X + 24;
        }
    }
}
