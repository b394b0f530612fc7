using Quillfern.Engine;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Feedback;

/// <summary>
/// Asks players who return from a table with more chips whether they like the game, but not beginners. It asks at most twice, at least a
/// day apart, and not again after an answer.
/// </summary>
public sealed class FeedbackManager : PlayerManager<FeedbackManager>
{
    private const string FEEDBACK_CLICKED_SAVE_KEY = "feedbackClickedSaveKey";
    private const string FEEDBACK_POPUP_SEEN_COUNT = "feedbackPopupSeenCount";
    private const string FEEDBACK_TIME_SHOWN = "feedbackTimeShown";
    private const int MAXIMUM_TIMES_SHOW_POPUP = 2;
    private const int LEAST_LEVEL = 5;

    private bool m_ShowFeedbackPopup;
    private long m_ChipsOnPokerStart = long.MaxValue;
    private string m_PrevSceneName = "";

    private static SaveAndLoadProxy Store => SaveAndLoadProxy.Instance;

    /// <summary>Makes sure that the player isn't asked again, because they have answered or have been asked often enough.</summary>
    public void FeedbackClicked()
    {
        Store.SaveInt(FEEDBACK_CLICKED_SAVE_KEY, 1);
        m_ShowFeedbackPopup = false;
    }

    protected override void OnCreate()
    {
        Hear(GameEvents.OnGameDataProcessed, Judge);
        Hear(GamesControllerEvents.OnGameStarted, NoteChips);
        Hear(SceneLoadEvents.OnSceneReady, AskAfterTable);
    }

    private void Judge()
    {
        m_ShowFeedbackPopup = !Store.HasKey(FEEDBACK_CLICKED_SAVE_KEY)
            && Cooldowns.IsDue(FEEDBACK_TIME_SHOWN, TimeManager.TIME_ONE_DAY_IN_SECONDS, UserManager.Instance.Information.CreationDate);
    }

    /// <summary>
    /// Records the player's chips when they sit down at a table. If some of their chips are at another table, or still at this one because
    /// they only return to it, the earlier amount stays.
    /// </summary>
    private void NoteChips(BaseGame game)
    {
        if (game.MayHaveSeat || GamesController.Instance.Games.Any(other => other != game && !other.IsFinished)) return;
        m_ChipsOnPokerStart = Wallet.Instance.Chips;
    }

    private void AskAfterTable()
    {
        var (before, now) = (m_PrevSceneName, Stage.Current.Scenes.Current);
        m_PrevSceneName = now;
        if (!m_ShowFeedbackPopup || before != SceneNames.POKER_SCENE || now != SceneNames.MAIN_SCENE) return;
        if (UserManager.Instance.Information.Level >= LEAST_LEVEL && Wallet.Instance.Chips > m_ChipsOnPokerStart) Ask();
    }

    private void Ask()
    {
        var seen = Store.LoadInt(FEEDBACK_POPUP_SEEN_COUNT) + 1;
        Store.SaveInt(FEEDBACK_POPUP_SEEN_COUNT, seen);
        if (seen >= MAXIMUM_TIMES_SHOW_POPUP) FeedbackClicked();
        Cooldowns.Record(FEEDBACK_TIME_SHOWN);
        m_ShowFeedbackPopup = false;
        PopupManager.Instance.Show<FeedbackPopup>();
    }
}
