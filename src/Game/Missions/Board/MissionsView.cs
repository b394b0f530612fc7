using Quillfern.Engine;
using Quillfern.Game.Hud;
using Quillfern.Game.Items;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Missions;

/// <summary>One side of the board: the notes of a list, and its points with their chests. It follows whatever happens to the list.</summary>
internal abstract class MissionsView(MissionController controller, MissionListView list, PointsCounter points) : Node
{
    /// <summary>Of each reward so many pieces fly.</summary>
    private const int PIECES = 3;
    private const float PIECE = 52;

    private readonly ItemInfo m_Info = new(leansLeft: true);

    protected MissionController Controller => controller;
    protected MissionListView List => list;
    protected PointsCounter Points => points;

    /// <summary>Shows a list that has just come.</summary>
    protected abstract void Fill();

    /// <summary>Shows the points as they are, and the way to them when they have grown.</summary>
    protected abstract void ShowPoints();

    protected override void OnStart()
    {
        Fill();
        List.Fill();
        List.HangUp();
        Add(m_Info);
    }

    protected override void OnEnable()
    {
        MissionEvents.OnMissionsRefreshed += TakeList;
        MissionEvents.OnMissionProgressUpdated += Advance;
        MissionEvents.OnMissionClaimed += Pay;
        MissionEvents.OnAchievementLevelClaimed += TakeChest;
    }

    protected override void OnDisable()
    {
        MissionEvents.OnMissionsRefreshed -= TakeList;
        MissionEvents.OnMissionProgressUpdated -= Advance;
        MissionEvents.OnMissionClaimed -= Pay;
        MissionEvents.OnAchievementLevelClaimed -= TakeChest;
    }

    /// <summary>Tells what is in a chest that isn't reached yet.</summary>
    protected void Tell(LevelChest chest, ItemData item)
    {
        m_Info.Position = ToLocal(chest.ToWorld(chest.Box.Centre));
        m_Info.Show(item);
    }

    private void TakeList(MissionController refreshed)
    {
        if (refreshed != controller) return;
        Fill();
        List.Fill();
    }

    private void TakeChest(MissionController opened) => ShowPoints();

    private void Advance(Mission mission, long before)
    {
        if (List.Find(mission) is not { } note) return;
        note.Advance(before);
        List.ReOrderList();
    }

    private void Pay(Mission mission, IReadOnlyList<Prize> rewards)
    {
        if (List.Find(mission) is { } note)
            foreach (var icon in note.RewardIcons) Fly(icon);
        List.ReOrderList();
        ShowPoints();
    }

    private void Fly(Node icon)
    {
        var isPoints = MissionRewards.IsPoints(icon.Name);
        // Experience flies to the player's face, where there is one.
        var target = isPoints ? Points.Icon : Stage.Current.Root.Find<ProfileHUDButton>().FirstOrDefault();
        if (target is null) return;
        FlyingReward.Throw(this, isPoints ? controller.PointsIcon : "icons/star", PIECE, ToLocal(icon.WorldPosition), ToLocal(target.WorldPosition), PIECES, _ =>
        {
            if (isPoints) Points.Pulse();
        });
    }
}
