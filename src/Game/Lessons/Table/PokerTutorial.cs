using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Lessons.Balloon;
using Quillfern.Game.Lessons.School;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lessons.Table;

/// <summary>
/// Leads through one lesson at its table. While something is explained the table stands still, here and on the server, so that the lesson can
/// neither miss anything nor be late.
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
        // Nobody waits for the player, and he is to see everything.
        game.Table.Queue.TakesItsTime = true;
        game.Events.OnInitRoom.Add((_, room) =>
        {
            IsLate = room.roundsStarted > 0;
            if (IsLate) EventsAsync.OnNewHand.Invoke();
        });
        game.Events.OnDealCards.Add((step, deal) => step.WhenOver(() => OpenCards.Show(game, deal)));
    }

    public PokerEventsAsync EventsAsync { get; }
    public TutorialBalloon Balloon { get; }
    public CancellationToken Token => DestroyToken;

    /// <summary>The line was lost, and the hand is running already.</summary>
    public bool IsLate { get; private set; }

    /// <summary>Nothing moves but what the player does.</summary>
    public void PauseGame(bool pause)
    {
        m_Game.Table.Queue.IsHeld = pause;
        m_Game.Server.SendPause(pause);
    }

    /// <summary>Shows what the server still tells while it waits.</summary>
    public void ShowNext() => m_Game.Table.Queue.IsHeld = false;

    /// <summary>Lets the player give one answer only, or any.</summary>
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
        catch (Exception fault)
        {
            // The hand runs already, or has taken another way than the lesson.
            if (fault is not OperationCanceledException) Log.Error("A lesson can't go on.", fault);
            OfferRestart();
            return;
        }
        PopupManager.Instance.TablePopups.Show(new EndOfChapter(m_Game));
    }

    /// <summary>Without its teacher the hand would teach nothing.</summary>
    private void OfferRestart()
    {
        Balloon.Close(manualClose: true);
        Allow(PokerAction.None);
        PauseGame(true);
        PopupManager.Instance.TablePopups.Show(new DecisionPopupParams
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
