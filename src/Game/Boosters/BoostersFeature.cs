using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boosters;

public sealed class BoostersFeature : Feature
{
    public override void Begin()
    {
        _ = BoostersManager.Instance;
        ItemAction.Uses[ItemTags.XP_BOOSTER] = new(Text.Key("USE"), static booster => BoostersManager.Instance.Use(booster, Text.Key("XP_BOOSTER_RUNS")));
        ItemAction.Uses[ItemTags.COMMUNITY_BOOSTER] = new(Text.Key("USE"), static booster => BoostersManager.Instance.Use(booster, Text.Key("CLUB_BOOSTER_RUNS")));
        ItemAction.Uses[ItemTags.LEAGUE_BOOSTER] = new(Text.Key("USE"), static booster => BoostersManager.Instance.Use(booster, Text.Key("LEAGUE_BOOSTER_RUNS")));
    }
}
