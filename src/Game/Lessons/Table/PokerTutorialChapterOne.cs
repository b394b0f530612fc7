using Quillfern.Game.Lessons.Balloon;
using Quillfern.Game.Poker.Table;

namespace Quillfern.Game.Lessons.Table;

/// <summary>Teaches how a hand is played, and what a pair is worth.</summary>
public sealed class PokerTutorialChapterOne : PokerTutorialChapter
{
    protected override async Task Play()
    {
        await Explain("C1_POKER_TUTORIAL_", showMrHalvestra: true);
        await Explain("C1_TARGET_OF_GAME_");
        await Explain("C1_OPEN_CARDS_", LessonPlace.TableCards(0, 5));
        await GoOnUntil(Events.OnCardsDealt);
        await Explain("C1_DEALER_BUTTON_BLINDS_", LessonPlace.DealerButton);
        await Explain("C1_ROUND_");
        await GoOnUntil(Events.OnUserTurn);
        await Explain("C1_FIRST_MOVE_", LessonPlace.OwnCards);
        await Ask(PokerAction.Call, "C1_PREFLOP_");
        await GoOnUntil(Events.OnDealerDealsFlop);
        await Explain("C1_BEST_CARDS_", LessonPlace.TableCards(0, 3));
        await GoOnUntil(Events.OnUserTurn);
        await Explain("C1_PAIR_", LessonPlace.TableCards(0, 1));
        await Ask(PokerAction.FixedRaise, "C1_BET_");
        await GoOnUntil(Events.OnBot1Move);
        await Explain("C1_BOT_FOLD_", LessonPlace.Seat(1));
        await GoOnUntil(Events.OnBot4Move);
        await Explain("C1_BOTS_CALL_BET_", LessonPlace.TableCards(0, 3));
        await GoOnUntil(Events.OnDealerDealsTurn);
        await Explain("C1_TURN_", LessonPlace.TableCards(3, 1));
        await GoOnUntil(Events.OnUserTurn);
        await Ask(PokerAction.Call, "C1_CHECK_");
        await GoOnUntil(Events.OnUserTurn);
        await Ask(PokerAction.Call, "C1_BOTS_CALL_LAST_CARD_");
        await GoOnUntil(Events.OnDealerDealsRiver);
        await Explain("C1_RIVER_", LessonPlace.TableCards(4, 1));
        await GoOnUntil(Events.OnUserTurn);
        await Ask(PokerAction.Call, "C1_HIGHEST_HAND_PAIR_CHECK_");
        await Finish();
        await Explain("C1_END_OF_ROUND_", LessonPlace.OwnCards);
    }
}
