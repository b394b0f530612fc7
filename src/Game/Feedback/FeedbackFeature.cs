using Quillfern.Engine.Gallery;

namespace Quillfern.Game.Feedback;

public sealed class FeedbackFeature : Feature
{
    public override void Begin() => _ = FeedbackManager.Instance;
    public override IReadOnlyList<Exhibit> Exhibits => FeedbackExhibits.All;
}
