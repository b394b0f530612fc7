using System.Numerics;
using Quillfern.Engine.Puppets;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>The hunt's dog beside the notice board, shown while there is a hunt.</summary>
public sealed class MansionHuntHUDButton : VillageButton
{
    private readonly PuppetView m_Dog;
    private readonly ProgressBar m_Bar = new(140, 34) { Y = -8, IsShort = true };
    private (Mission? Mission, long Progress) m_Shown;

    /// <param name="isAtTable">Whether the button is at a table, where it is smaller and at the left edge.</param>
    public MansionHuntHUDButton(bool isAtTable = false) : this(Dog(isAtTable ? 0.38f : 0.46f), isAtTable) { }

    private MansionHuntHUDButton(PuppetView dog, bool isAtTable) : base(dog, Open, new Vector2(56, 96), isAtTable ? 110 : 168)
    {
        (m_Dog, Name) = (dog, "HuntDogButton");
        Face.Add(m_Bar);
        Tip = new(leansLeft: !isAtTable) { Y = isAtTable ? 108 : 104 };
    }

    /// <summary>Tells the player about the hunt, after the notice board has given its own hint.</summary>
    protected override void OnStart()
    {
        if (MansionHunts.Instance.Current is not { } hunt || !MansionHunts.Instance.IsReminderDue(hunt)) return;
        var (hasEnded, isSaid) = (hunt.HasEnded, false);
        Tip.Remind(
            Text.Key(hasEnded ? "CLAIM_REWARDS_PEMBRIK_MANSION_HUNT_ENDED_TOOLTIP" : "NEW_PEMBRIK_MANSION_HUNT_AVAILABLE_TOOLTIP"),
            Open,
            // Before the dog can say it, the player may have begun the hunt.
            isTrue: () => MansionHunts.Instance.Current == hunt && hunt.HasEnded == hasEnded && (isSaid || MansionHunts.Instance.IsReminderDue(hunt)),
            said: () =>
            {
                isSaid = true;
                MansionHunts.Instance.RecordReminder(hunt, hasEnded);
            });
    }

    public override float WordScale
    {
        set
        {
            base.WordScale = value;
            m_Bar.Scale = new Vector2(value);
        }
    }

    protected override void OnCreate()
    {
        Hear(MissionEvents.OnListsChanged, Refresh);
        Hear(MissionEvents.OnClaimablesChanged, Refresh);
        Hear(MissionEvents.OnMissionProgressUpdated, Cheer);
        Refresh();
    }

    /// <summary>Lets the dog jump when the player has finished a mission of the hunt.</summary>
    private void Cheer(Mission mission, long before)
    {
        if (!mission.IsClaimable || before >= mission.Target || MansionHunts.Instance.Current?.GetMission(mission.MissionId) is null) return;
        m_Dog.Puppet.Play("jump");
        m_Dog.Puppet.Queue("sit_idle");
    }

    private static void Open()
    {
        if (MansionHunts.Instance.Current is { } hunt) PopupManager.Instance.Show(new MissionBoard(hunt));
    }

    private void Refresh()
    {
        if ((MansionHunts.HasInstance ? MansionHunts.Instance.Current : null) is not { } hunt)
        {
            Hide();
            return;
        }
        Show();
        var next = hunt.HasEnded || hunt.HasReward || hunt.HasClaimedReward ? null
            : hunt.Missions.Where(static mission => !mission.IsDone).OrderByDescending(static mission => (float)mission.Progress / Math.Max(1, mission.Target))
                .ThenBy(static mission => mission.DisplayOrder).FirstOrDefault();
        m_Bar.Active = next is not null;
        ShowsPlate = next is null;
        if (next is not null) ShowProgress(next);
        Plate = $"{hunt.ClaimedCount} / {hunt.Missions.Count}";
        Waiting = hunt.ClaimableCount + (hunt.HasReward ? 1 : 0);
    }

    /// <summary>Shows the progress of a mission on the bar, which grows if it has shown this mission before.</summary>
    private void ShowProgress(Mission mission)
    {
        if (m_Shown == (mission, mission.Progress)) return;
        if (m_Shown.Mission == mission) m_Bar.SetProgress(m_Shown.Progress, mission.Progress, mission.Target);
        else m_Bar.SetProgress(mission.Progress, mission.Target);
        m_Shown = (mission, mission.Progress);
    }

    private static PuppetView Dog(float scale)
    {
        var dog = new PuppetView("dog") { Y = 8, Scale = new Vector2(scale) };
        dog.Puppet.Play("sit_idle");
        dog.Puppet.Play("blink");
        return dog;
    }
}
