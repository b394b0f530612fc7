using Quillfern.Engine.Gallery;

namespace Quillfern.GameBase.Hints;

/// <summary>
/// Mr Halvestra, who explains each part of the game when the player first comes to it. How poker is played is taught by the lessons.
/// </summary>
public sealed class HintsFeature : Feature
{
    public override void Begin() => _ = TipManager.Instance;
    public override IReadOnlyList<Exhibit> Exhibits => HintsExhibits.All;
}
