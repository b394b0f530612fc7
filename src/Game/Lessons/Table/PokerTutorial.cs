using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Lessons.Balloon;
using Quillfern.Game.Lessons.School;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Lessons.Table;

/// <summary>
/// Leads the player through a lesson at its table. While something is being explained, the table is paused both here and on the server, so
/// that the player misses nothing and no explanation comes too late.
/// </summary>
public sealed class PokerTutorial : Component
{
    private readonly PokerGame m_Game;
    private readonly PokerTutorialChapter? m_Chapter;

    public PokerTutorial(PokerGame game)
    {
        m_Game = game;
        EventsAsync = new(game.Events);
        Balloon = new(game);
        m_Chapter = game.Tournament.Template.PokerTutorial?.PokerTutorialId switch
        {
            1 => new PokerTutorialChapterOne(),
            2 => new PokerTutorialChapterTwo(),
            3 => new PokerTutorialChapterThree(),
            _ => null,
        };
        // Nobody else is waiting at this table, and the player should see everything.
        game.Table.Queue.TakesItsTime = true;
        game.Events.OnInitRoom.Add((_, room) =>
        {
            if (room is { tourneyStarted: true, isTutorialGame: true }) BeginAgain();
        });
        game.Events.OnDealCards.Add((step, deal) => step.WhenOver(() => OpenCards.Show(game, deal)));
    }

    public PokerEventsAsync EventsAsync { get; }
    public TutorialBalloon Balloon { get; }
    public CancellationToken Token => DestroyToken;

    /// <summary>Pauses the table here and on the server, or lets it go on.</summary>
    public void PauseGame(bool pause)
    {
        m_Game.Pause(pause);
        // The next message may already be waiting here, and lead to the next pause.
        m_Game.Table.Queue.IsHeld = pause;
    }

    /// <summary>Lets the table show messages again while the server stays paused.</summary>
    public void ShowNext() => m_Game.Table.Queue.IsHeld = false;

    /// <summary>Allows the player one answer only, all answers, or none.</summary>
    public void Allow(PokerAction action) => m_Game.Events.BlockDecisionInputExceptForAction(action);

    protected override void OnCreate()
    {
        m_Game.Add(Balloon.Guard);
        m_Game.Add(Balloon);
        m_Game.Add(new LessonSign(m_Game.Tournament));
    }

    protected override async void OnStart()
    {
        if (m_Chapter is null) return;
        try
        {
            await m_Chapter.StartTutorial(this);
        }
        catch (OperationCanceledException) when (Token.IsCancellationRequested)
        {
            // The player has left.
            return;
        }
        catch (OperationCanceledException) when (m_Game.IsFinished)
        {
            // The player has learnt the lesson, and has lost the connection before the result arrived.
            Balloon.Close(manualClose: true);
        }
        catch (Exception fault)
        {
            // A cancelled lesson isn't an error: the hand hasn't gone as the lesson expects.
            if (fault is not OperationCanceledException) Log.Error("A lesson has failed.", fault);
            OfferRestart();
            return;
        }
        m_Game.Popups.Show(new EndOfChapter(m_Game));
    }

    /// <summary>
    /// Begins the lesson again at a new table. Called if the hand was already running when the game joined the table, because the connection
    /// had been lost.
    /// </summary>
    private void BeginAgain()
    {
        // The table may have been paused over the last connection, and some servers would keep it for ever.
        m_Game.Pause(false);
        TutorialManager.Instance.Begin(m_Game.Tournament);
    }

    /// <summary>Offers to begin the lesson again, since the hand teaches nothing without the explanations.</summary>
    private void OfferRestart()
    {
        Balloon.Close(manualClose: true);
        Allow(PokerAction.None);
        PauseGame(true);
        m_Game.Popups.Show(new DecisionPopupParams
        {
            Title = Text.Key("LESSON_BROKEN_OFF"),
            Message = Text.Key("LESSON_BROKEN_OFF_TEXT"),
            YesText = Text.Key("BEGIN_LESSON"),
            NoText = Text.Key("LEAVE"),
            YesAction = () => TutorialManager.Instance.Begin(m_Game.Tournament),
            NoAction = m_Game.RequestLeave,
        });
    }
}
