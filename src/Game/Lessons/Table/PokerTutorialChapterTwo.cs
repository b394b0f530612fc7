using Quillfern.Cards;
using Quillfern.Game.Lessons.Balloon;
using Quillfern.Game.Poker.Table;

namespace Quillfern.Game.Lessons.Table;

/// <summary>Teaches which hand beats which, and how to judge the chance of a straight.</summary>
public sealed class PokerTutorialChapterTwo : PokerTutorialChapter
{
    protected override async Task Play()
    {
        await Explain("C2_NEW_ROUND_", showMrHalvestra: true);
        await GoOnUntil(Events.OnUserTurn);
        await Explain("C2_HAND_RANKING_LOOKUP_", LessonPlace.Hamburger);
        await Ask(PokerAction.Call, "C2_PREFLOP_CALL_");
        await GoOnUntil(Events.OnBot4Move);
        await Explain("C2_PAIR_KINGS_", LessonPlace.Seat(4));
        await GoOnUntil(Events.OnUserTurn);
        await Explain("C2_CHANCE_FOR_A_STRAIGHT_", LessonPlace.TableCards(0, 2), hope: HandCategory.Straight);
        await Ask(PokerAction.Call, "C2_CALL_");
        await GoOnUntil(Events.OnBot3Move);
        await Explain("C2_TWO_BOTS_FOLDED_", LessonPlace.Seat(1) with { Second = LessonPlace.Seat(2) });
        await GoOnUntil(Events.OnUserTurn);
        await Ask(PokerAction.Call, "C2_CHECK_CHANCE_STRAIGHT_");
        await GoOnUntil(Events.OnUserTurn);
        await Explain("C2_HIT_STRAIGHT_", LessonPlace.TableCards(4, 1));
        await Explain("C2_STRAIGHT_HAND_RANKING_LIST_", LessonPlace.Hamburger);
        await Ask(PokerAction.Raise, "C2_RAISE_BECAUSE_OF_GOOD_HAND_");
        await Finish(PokerAction.All);
        await Explain("C2_ALL_PLAYERS_FOLD_", LessonPlace.OwnCards);
    }
}
