using Quillfern.Engine.Ui;
using Quillfern.Game.Community;
using Quillfern.Game.Items;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boosters;

public sealed class BoostersFeature : Feature
{
    public override void Begin()
    {
        _ = BoostersManager.Instance;
        ItemAction.Uses[ItemTags.XP_BOOSTER] = new(Text.Key("USE"), static booster => BoostersManager.Instance.Use(booster, Text.Key("XP_BOOSTER_RUNS")));
        ItemAction.Uses[ItemTags.COMMUNITY_BOOSTER] = new(Text.Key("USE"), UseForClub);
        ItemAction.Uses[ItemTags.LEAGUE_BOOSTER] = new(Text.Key("USE"), static booster => BoostersManager.Instance.Use(booster, Text.Key("LEAGUE_BOOSTER_RUNS")));
    }

    private static Task UseForClub(ItemData booster)
    {
        if (CommunityManager.Instance.UserInCommunity) return BoostersManager.Instance.Use(booster, Text.Key("CLUB_BOOSTER_RUNS"));
        PopupManager.Instance.Show(new MessagePopupParams { Title = Text.Key("CANNOT_USE"), Message = Text.Key("CLUB_BOOSTER_NEEDS_CLUB") });
        return Task.CompletedTask;
    }
}
