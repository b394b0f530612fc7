using Quillfern.Engine.Gallery;

namespace Quillfern.Game.Profiles;

public sealed class ProfilesFeature : Feature
{
    public override void Begin() => _ = ProfileOpener.Instance;
    public override IReadOnlyList<Exhibit> Exhibits => ProfileExhibits.All;
}
