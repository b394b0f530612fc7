using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Missions;

public sealed class MissionsFeature : Feature
{
    public override void Begin() => _ = MissionCollectionManager.Instance;

    public override ErrorBox? WordsFor(ErrorMessageObject error) => error.MessageCode switch
    {
        504 => new("ACHIEVEMENT_CLAIM_FAILED_TITLE", "ACHIEVEMENT_CLAIM_FAILED_MESSAGE"),
        _ => null,
    };
}
