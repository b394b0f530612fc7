using Quillfern.Engine.Gallery;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

public sealed class MissionsFeature : Feature
{
    public override void Begin()
    {
        _ = MansionHunts.Instance;
        _ = ManiaMissions.Instance;
        _ = MissionCollectionManager.Instance;
        _ = MissionClaims.Instance;
        _ = MissionReminder.Instance;
    }

    public override IEnumerable<BaseHUDButton> InLobby => [new MissionsHUDButton(172) { Place = HudPlace.Notices }, new MansionHuntHUDButton { Place = HudPlace.Dog }];
    public override IEnumerable<BaseHUDButton> AtTables => [new MissionsHUDButton(122) { Place = HudPlace.Notices }];
    public override IReadOnlyList<Exhibit> Exhibits => MissionsExhibits.All;

    public override ErrorBox? WordsFor(ErrorMessageObject error) =>
        error.MessageCode == ClaimAchievement.REFUSED ? new("ACHIEVEMENT_CLAIM_FAILED_TITLE", "ACHIEVEMENT_CLAIM_FAILED_MESSAGE") : null;
}
