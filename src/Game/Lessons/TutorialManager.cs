using Quillfern.Engine;
using Quillfern.Game.Lessons.School;
using Quillfern.Game.Lessons.Table;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Lessons;

namespace Quillfern.Game.Lessons;

/// <summary>Knows the lessons and which of them the player has learnt, and leads to their tables.</summary>
public sealed class TutorialManager : PlayerManager<TutorialManager>
{
    private readonly HashSet<int> m_Learnt = [];

    /// <summary>The lessons in their order.</summary>
    public IReadOnlyList<Tournament> Chapters =>
        [.. TournamentManager.Instance.Tournaments.Where(static table => table.IsTutorial).OrderBy(static table => table.DisplayIndex)];

    /// <summary>The table of the lesson that the player is taking. Null if there is none.</summary>
    public static PokerGame? Running => GamesController.Instance.Games.OfType<PokerGame>().FirstOrDefault(static game => game.Tournament.IsTutorial);

    /// <summary>Whether the player has learnt all lessons, but hasn't been congratulated yet.</summary>
    public bool IsPraiseDue => Chapters.Count > 0 && Chapters.All(HasLearnt) && !TipManager.IsKnown(TipId.TutorialCompleted);

    public bool HasLearnt(Tournament chapter) => chapter.Template.PokerTutorial is { } lesson && m_Learnt.Contains(lesson.PokerTutorialId);

    public Tournament? After(Tournament chapter) => Chapters.SkipWhile(other => other.SaloonId != chapter.SaloonId).Skip(1).FirstOrDefault();

    /// <summary>Opens the list of lessons.</summary>
    public void ShowChapters() => PopupManager.Instance.Show<TutorialChapterSelectorPopup>();

    /// <summary>
    /// Leads the player to the table of a lesson. If they are still at a table of this or another lesson, they leave that table first.
    /// </summary>
    public void Begin(Tournament chapter)
    {
        var request = new TournamentRequest(chapter, chapter.MinBuyin);
        if (Running is { } running) GamesController.Instance.Exchange(running, request);
        else TableStarter.Instance.StartTournament(request);
    }

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Load);
        Hear(GamesControllerEvents.OnGameStarted, Teach);
        Hear(TipEvents.OnLessonsWanted, Choose);
        Hear(SceneLoadEvents.OnSceneReady, Praise);
        GamesController.Instance.Listen<SitNGoResultData>(TournamentCommands.ON_SIT_N_GO_RESULT, LetLeave, atOnce: true);
        GamesController.Instance.Listen<SitNGoResultData>(TournamentCommands.ON_SIT_N_GO_RESULT, End);
    }

    private void Load(GameData data) => m_Learnt.UnionWith(HttpRecord.Read<LearntLessons>(data.All).Lessons);

    private void Choose()
    {
        if (Chapters.Count > 0) PopupManager.Instance.Show(new ChapterOverview(Chapters[0]));
    }

    private static void Teach(BaseGame game)
    {
        if (game is PokerGame poker && game.Tournament.IsTutorial) poker.AddComponent(new PokerTutorial(poker));
    }

    /// <summary>Closes the table if the player has asked to leave the lesson. The server answers that with a result, too.</summary>
    private void LetLeave(BaseGame game, SitNGoResultData result)
    {
        if (!game.Tournament.IsTutorial || !game.IsLeaving) return;
        m_Learnt.Add(result.pokerTutorialId);
        game.Finish();
        game.EndWithoutResult();
    }

    private void End(BaseGame game, SitNGoResultData result)
    {
        if (!game.Tournament.IsTutorial || game.IsFinished) return;
        m_Learnt.Add(result.pokerTutorialId);
        game.Finish();
        game.GetComponent<PokerTutorial>()?.EventsAsync.OnSitNGoResult.Invoke();
    }

    /// <summary>Congratulates the player when they are back in the lobby and have learnt all lessons. This happens only once.</summary>
    private void Praise()
    {
        if (Stage.Current.Scenes.Current == SceneNames.MAIN_SCENE && IsPraiseDue) TipManager.Instance.ShowTip(TipId.TutorialCompleted);
    }
}
