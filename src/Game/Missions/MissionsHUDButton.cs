using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Missions;

/// <summary>
/// The notice board in the village. It shows how many of today's missions the player has claimed, and how many missions they can claim now.
/// If only chests are left to claim, it shows an exclamation mark.
/// </summary>
public sealed class MissionsHUDButton : VillageButton
{
    private const int LEVEL_FOR_REMINDER = 2;

    /// <param name="isAtTable">Whether the button is at a table, where it is smaller and at the left edge.</param>
    public MissionsHUDButton(bool isAtTable = false) : base(Thing("notices", isAtTable ? 122 : 172), Open)
    {
        Name = "MissionsButton";
        Tip = new(leansLeft: !isAtTable) { Y = isAtTable ? 120 : 170 };
    }

    private static MissionCollectionManager Lists => MissionCollectionManager.Instance;

    protected override void OnEnable()
    {
        Hear(MissionEvents.OnClaimablesChanged, Refresh);
        Refresh();
    }

    protected override void OnStart()
    {
        if (Lists.Claimables == 0 || UserManager.Instance.Information.Level < LEVEL_FOR_REMINDER || !MissionReminder.Instance.IsReminderDue) return;
        var isSaid = false;
        Tip.Remind(
            Lists.ClaimableMissions > 0 ? Text.Key("UNCLAIMED_MISSIONS") : Text.Key("UNCLAIMED_CHESTS"),
            // A letter may come first.
            isTrue: () => Lists.Claimables > 0 && (isSaid || MissionReminder.Instance.IsReminderDue),
            said: () =>
            {
                isSaid = true;
                MissionReminder.Instance.RecordReminder();
            });
    }

    private static void Open() => PopupManager.Instance.Show(new MissionBoard(Lists.First));

    private void Refresh()
    {
        Plate = $"{Lists.Daily.ClaimedCount} / {Lists.Daily.Missions.Count}";
        Waiting = Lists.ClaimableMissions;
        if (Lists.ClaimableMissions == 0) HasSomething = Lists.Claimables > 0;
    }
}
