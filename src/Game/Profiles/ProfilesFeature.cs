using Quillfern.Engine.Gallery;

namespace Quillfern.Game.Profiles;

/// <summary>The page about a player that opens when somebody presses their portrait.</summary>
public sealed class ProfilesFeature : Feature
{
    public override void Begin() => _ = ProfileOpener.Instance;
    public override IReadOnlyList<Exhibit> Exhibits => ProfileExhibits.All;
}
