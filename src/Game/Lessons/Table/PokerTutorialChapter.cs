using Quillfern.Cards;
using Quillfern.Game.Lessons.Balloon;
using Quillfern.Game.Poker.Table;

namespace Quillfern.Game.Lessons.Table;

/// <summary>The base of all lessons, with the steps from which they are made.</summary>
public abstract class PokerTutorialChapter
{
    private PokerTutorial? m_Tutorial;

    protected PokerEventsAsync Events => Tutorial.EventsAsync;

    private PokerTutorial Tutorial => m_Tutorial ?? throw new InvalidOperationException("The lesson hasn't begun.");

    public async Task StartTutorial(PokerTutorial tutorial)
    {
        m_Tutorial = tutorial;
        Tutorial.Allow(PokerAction.None);
        await GoOnUntil(Events.OnNewHand);
        await Play();
    }

    protected abstract Task Play();

    /// <summary>Shows an explanation until the player has read it.</summary>
    /// <param name="text">The beginning of the text keys for the title and the message.</param>
    /// <param name="place">What the explanation is about.</param>
    /// <param name="hope">The hand whose chances the player should see. Null for none.</param>
    protected async Task Explain(string text, LessonPlace? place = null, bool showMrHalvestra = false, HandCategory? hope = null)
    {
        Tutorial.Balloon.Show(new(text) { Target = place, ShowMrHalvestra = showMrHalvestra, Hope = hope });
        Check(await Tutorial.Balloon.OnClose.WaitAsync(Tutorial.Token, reset: true));
    }

    /// <summary>
    /// Asks the player for a decision, and waits for it. In the meantime, the player can't make any other decision at the table.
    /// </summary>
    protected async Task Ask(PokerAction action, string text)
    {
        Tutorial.Allow(action);
        Tutorial.Balloon.Show(new(text) { Target = action == PokerAction.Call ? LessonPlace.Call : LessonPlace.Raise, Closable = false });
        Events.OnUserMove.Reset();
        // The server is still paused, so that nothing but the player's own move can arrive.
        await Until(Events.OnUserMove, Tutorial.ShowNext);
        Tutorial.Allow(PokerAction.None);
        Tutorial.Balloon.Close(manualClose: true);
    }

    /// <summary>Lets the table play until something has happened, and pauses it at that very moment.</summary>
    protected async Task GoOnUntil(AsyncEvent moment)
    {
        moment.Reset();
        await Until(moment, () => Tutorial.PauseGame(false));
    }

    /// <summary>Lets the hand be played to its end.</summary>
    /// <param name="allowed">The decisions that the player may make if it is their turn again.</param>
    protected async Task Finish(PokerAction allowed = PokerAction.None)
    {
        Tutorial.Allow(allowed);
        Tutorial.PauseGame(false);
        Check(await Events.OnDivideWin.WaitAsync(Tutorial.Token, reset: false));
        Check(await Events.OnSitNGoResult.WaitAsync(Tutorial.Token, reset: false));
    }

    /// <param name="goOn">Lets the table show its next message. If that one has already arrived, the moment may come at once.</param>
    private async Task Until(AsyncEvent moment, Action goOn)
    {
        // If the hand takes another course, the expected event may never happen.
        var isMissed = false;
        moment.Happened += Stop;
        Events.OnDivideWin.Happened += Miss;
        // Comes early if the player has joined the table again after the hand.
        Events.OnSitNGoResult.Happened += Miss;
        // If the player's turn comes first, the expected event has been missed. This isn't checked while the player decides, since the
        // server may repeat their turn.
        if (moment != Events.OnUserTurn && moment != Events.OnUserMove) Events.OnUserTurn.Happened += Miss;
        goOn();
        var hasHappened = await moment.WaitAsync(Tutorial.Token, reset: false);
        moment.Happened -= Stop;
        Events.OnDivideWin.Happened -= Miss;
        Events.OnSitNGoResult.Happened -= Miss;
        Events.OnUserTurn.Happened -= Miss;
        Check(hasHappened && !isMissed);

        void Stop() => Tutorial.PauseGame(true);

        void Miss()
        {
            if (moment.HasHappened) return;
            isMissed = true;
            moment.Invoke();
        }
    }

    private static void Check(bool isAsPlanned)
    {
        if (!isAsPlanned) throw new OperationCanceledException();
    }
}
