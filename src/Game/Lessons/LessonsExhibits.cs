/*
 * Supplies the gallery with sample states of the lesson popups and the tutorial balloon. Each
 * exhibit pairs a function that makes its node with named states that then act on that node. Say,
 * SayAfterDeal and End build those states and treat the node as a PokerGame, so their exhibits are
 * made with SampleTable, while the chapter overview only needs a backdrop.
 */
using Quillfern.Cards;
using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Lessons.Balloon;
using Quillfern.Game.Lessons.School;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Lessons;

public static class LessonsExhibits
{
    /// <summary>
    /// AllShown marks this moment and SayAfterDeal plays from it, so both must use the same name.
    /// </summary>
    private const string DEALT = "dealt";

    private static readonly long[] m_Stacks = [7_500, 7_500, 7_500, 7_500, 7_500];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("TutorialChapterOverviewPopup", static () => new Node { Stretch = 0, Content = { new Backdrop() } },
            new ExhibitState("First", static _ => PopupManager.Instance.Show(new ChapterOverview(Lesson())))),
        new("TutorialChapterEndPopup", static () => SampleTable.Make(SampleTable.Room(0, 50, m_Stacks), kind: Lesson()),
            End("Cards shown", "flush", "Ks Ts 8s 6s 3s"),
            End("Cards not shown", "", "")),
        new("TutorialBalloon", static () => SampleTable.Make(SampleTable.Room(0, 50, m_Stacks)),
            Say("Welcome", new("C1_POKER_TUTORIAL_") { ShowMrHalvestra = true }),
            Say("Cards", new("C1_OPEN_CARDS_") { Target = LessonPlace.TableCards(0, 5) }),
            Say("Seat", new("C1_BOT_FOLD_") { Target = LessonPlace.Seat(1) })),
        new("TutorialBalloon, open cards", static () => SampleTable.Make(SampleTable.Room(0, 50, m_Stacks), AllShown()),
            SayAfterDeal("Kings", new("C2_PAIR_KINGS_") { Target = LessonPlace.Seat(4) }),
            SayAfterDeal("Straight", new("C2_CHANCE_FOR_A_STRAIGHT_") { Target = LessonPlace.TableCards(0, 2), Hope = HandCategory.Straight }),
            SayAfterDeal("Folded", new("C2_TWO_BOTS_FOLDED_") { Target = LessonPlace.Seat(1) with { Second = LessonPlace.Seat(2) } })),
    ];

    /// <summary>
    /// The player's Jh Th and the open 8s 9d need a seven or a queen for a straight. Seat 1 holds
    /// 7d, which leaves three sevens and four queens. The moment is marked after the open cards, so
    /// a balloon that starts from it can refer to them.
    /// </summary>
    private static SampleHand AllShown() => new SampleHand(0, 1, m_Stacks).Blinds(50, 100).Deal("Jh Th")
        .Reveal(1, "7d 2c").Reveal(2, "Ah 5c").Reveal(3, "6d 6c").Reveal(4, "Ks Kd").Open("8s 9d 3c").Moment(DEALT).Turn(0);

    private static ExhibitState Say(string name, TutorialBalloonParams said) => new(name, node => Say(node, said));

    private static ExhibitState SayAfterDeal(string name, TutorialBalloonParams said) =>
        new(name, node => node.GetComponent<SampleTable>()!.PlayFrom(DEALT, () => Say(node, said)));

    private static void Say(Node node, TutorialBalloonParams said)
    {
        var balloon = new TutorialBalloon((PokerGame)node);
        node.Add(balloon);
        balloon.Show(said);
    }

    /// <summary>Shows the end of a lesson whose last hand the player has won.</summary>
    private static ExhibitState End(string name, string handType, string best) => new(name, node =>
    {
        // LastHand must be set before the popup is built, because its closing line is read from
        // there. Without a winner marked as the client user it would say that the lesson was lost,
        // and an empty handType selects the wording that names no hand.
        var game = (PokerGame)node;
        var winner = new WinningPlayer(new PokerPlayerData { IsClientUser = true }, 0, 17_400, handType, SampleHand.Read(best), [], []);
        game.Table.LastHand = new Division(new PokerDevideWinningsData(), [winner], [], []);
        PopupManager.Instance.Show(new EndOfChapter(game));
    });

    /// <summary>
    /// The id 1 selects the first chalk drawing of the slate.
    /// </summary>
    private static Tournament Lesson() => new()
    {
        Uid = "lesson",
        SaloonId = 2901,
        Template = new()
        {
            SeatCount = 5,
            PokerTutorial =
                new() { PokerTutorialId = 1, NameLanguageKey = "LESSON_1", Desc1LanguageKey = "LESSON_1_ABOUT", Desc2LanguageKey = "LESSON_1_GOAL" },
        },
    };
}
