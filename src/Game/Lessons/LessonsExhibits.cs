using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Lessons.Balloon;
using Quillfern.Game.Lessons.School;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lessons;

public static class LessonsExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("TutorialChapterOverviewPopup", static () => new Node { Stretch = 0, Content = { new Backdrop() } },
            new ExhibitState("First", static _ => PopupManager.Instance.Show(new ChapterOverview(Lesson())))),
        new("TutorialBalloon", static () => SampleTable.Make(SampleTable.Room(0, 10, 1_500, 1_500, 1_500, 1_500, 1_500)),
            Say("Welcome", new("C1_POKER_TUTORIAL_") { ShowMrHalvestra = true }),
            Say("Cards", new("C1_OPEN_CARDS_") { Target = LessonPlace.TableCards(0, 5) }),
            Say("Seat", new("C1_BOT_FOLD_") { Target = LessonPlace.Seat(1) })),
    ];

    private static ExhibitState Say(string name, TutorialBalloonParams said) => new(name, node =>
    {
        var balloon = new TutorialBalloon((PokerGame)node);
        node.Add(balloon);
        balloon.Show(said);
    });

    private static Tournament Lesson() => new()
    {
        Uid = "lesson",
        SaloonId = 2901,
        Template = new()
        {
            PokerTutorial = new() { PokerTutorialId = 1, NameLanguageKey = "LESSON_1", Desc1LanguageKey = "LESSON_1_ABOUT", Desc2LanguageKey = "LESSON_1_GOAL" },
        },
    };
}
