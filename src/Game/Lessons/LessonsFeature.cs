using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Hud.Menu;

namespace Quillfern.Game.Lessons;

public sealed class LessonsFeature : Feature
{
    public override void Begin() => _ = TutorialManager.Instance;

    public override IEnumerable<HamburgerEntry> InMenu => [new("icons/help", Text.Key("POKER_LESSONS"), static () => TutorialManager.Instance.ShowChapters())];

    public override IReadOnlyList<Exhibit> Exhibits => LessonsExhibits.All;
}
