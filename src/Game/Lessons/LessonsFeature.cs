using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Hud.Menu;
using Quillfern.Game.Lessons.School;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lessons;

public sealed class LessonsFeature : Feature
{
    public override void Begin() => _ = TutorialManager.Instance;

    public override IEnumerable<HamburgerEntry> InMenu => [new("icons/help", Text.Key("POKER_LESSONS"), static () => PopupManager.Instance.Show<TutorialChapterSelectorPopup>())];

    public override IReadOnlyList<Exhibit> Exhibits => LessonsExhibits.All;
}
