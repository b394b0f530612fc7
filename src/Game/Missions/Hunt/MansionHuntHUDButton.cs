using System.Numerics;
using Quillfern.Engine.Puppets;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Missions;

/// <summary>The dog beside the notice board, while there is a hunt.</summary>
public sealed class MansionHuntHUDButton : VillageButton
{
    public MansionHuntHUDButton() : base(Dog(), Open, new Vector2(56, 96)) => Name = "HuntDogButton";

    protected override void OnCreate()
    {
        MissionEvents.OnListsChanged += Follow;
        MissionEvents.OnClaimablesChanged += Follow;
        Follow();
    }

    protected override void OnDestroy()
    {
        MissionEvents.OnListsChanged -= Follow;
        MissionEvents.OnClaimablesChanged -= Follow;
    }

    private static void Open()
    {
        if (MansionHunts.Instance.Current is { } hunt) PopupManager.Instance.Show(new MissionBoard(hunt));
    }

    private void Follow()
    {
        if ((MansionHunts.HasInstance ? MansionHunts.Instance.Current : null) is not { } hunt)
        {
            Hide();
            return;
        }
        Show();
        Plate = $"{hunt.ClaimedCount} / {hunt.Missions.Count}";
        Waiting = hunt.ClaimableCount + (hunt.HasReward ? 1 : 0);
    }

    private static PuppetView Dog()
    {
        var dog = new PuppetView("dog") { Y = 8, Scale = new Vector2(0.46f) };
        dog.Puppet.Play("sit_idle");
        dog.Puppet.Play("blink");
        return dog;
    }
}
