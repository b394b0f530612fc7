using Quillfern.Cards;
using Quillfern.Game.Lessons.Balloon;
using Quillfern.Game.Poker.Table;

namespace Quillfern.Game.Lessons.Table;

/// <summary>Teaches when to wait, when to call and when to raise.</summary>
public sealed class PokerTutorialChapterThree : PokerTutorialChapter
{
    protected override async Task Play()
    {
        await Explain("C3_TACTIC_");
        await GoOnUntil(Events.OnUserTurn);
        await Explain("C3_BUTTONS_", LessonPlace.DealerButton);
        await Ask(PokerAction.Call, "C3_CALL_AS_SMALL_BLIND_");
        await GoOnUntil(Events.OnUserTurn);
        await Ask(PokerAction.Call, "C3_NO_COMBINATION_YET_");
        await GoOnUntil(Events.OnBot2Move);
        await Explain("C3_OPPONENT_BETS_", LessonPlace.Seat(2));
        await GoOnUntil(Events.OnUserTurn);
        await Ask(PokerAction.Call, "C3_PRESS_CALL_TO_GO_ALONG_");
        await GoOnUntil(Events.OnUserTurn);
        await Explain("C3_ANOTHER_CARD_OF_SPADES_", LessonPlace.TableCards(3, 1), hope: HandCategory.Flush);
        await Ask(PokerAction.FixedRaise, "C3_CHANCE_TO_GET_A_FLUSH_");
        await GoOnUntil(Events.OnUserTurn);
        await Explain("C3_YOU_NOW_HAVE_A_FLUSH_", LessonPlace.TableCards(4, 1));
        await Explain("C3_HAND_RANKING_", LessonPlace.Hamburger);
        await Ask(PokerAction.Raise, "C3_RAISE_BAR_");
        await Finish();
        await Explain("C3_WON_WITH_FLUSH_", LessonPlace.OwnCards);
        await Explain("C3_OPPONENT_THREE_OF_A_KIND_", LessonPlace.Seat(3));
    }
}
