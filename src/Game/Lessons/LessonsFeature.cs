using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Lessons;

/// <summary>Mr Halvestra's poker lessons, each at a practice table of its own.</summary>
public sealed class LessonsFeature : Feature
{
    public override void Begin()
    {
        _ = TutorialManager.Instance;
        // Each lesson has a table of its own, so the list isn't offered while the player is at other tables.
        Destinations.Add(
            Destinations.LESSONS,
            TutorialManager.Instance.ShowChapters,
            static () => TutorialManager.Instance.Chapters.Count > 0 && (TutorialManager.Running is not null || !GamesController.Instance.IsPlaying));
    }

    public override IEnumerable<HamburgerEntry> InMenu =>
        Destinations.To(Destinations.LESSONS) is { } way ? [new("icons/help", Text.Key("POKER_LESSONS"), way.Go)] : [];

    /// <summary>
    /// Offers a lesson again that a restart of the server has ended. A player who was away from their lesson for too long can choose a
    /// lesson again.
    /// </summary>
    public override ErrorBox? WordsFor(ErrorMessageObject error) => error.MessageKey == LostSeats.LESSON
        ? new("INACTIVE", LostSeats.LESSON, "PLAY_TUTORIAL", static () => TutorialManager.Instance.ShowChapters(), Close: static () => { })
        : TutorialManager.Instance.Chapters.FirstOrDefault(lesson => lesson.LanguageKeyName == error.Table) is { } lesson
        ? new("LESSON_BROKEN_OFF", "LESSON_BROKEN_OFF_TEXT", "BEGIN_LESSON", () => TutorialManager.Instance.Begin(lesson), Close: static () => { })
        : null;

    public override IReadOnlyList<Exhibit> Exhibits => LessonsExhibits.All;
}
