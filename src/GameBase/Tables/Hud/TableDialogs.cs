using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Tables;

/// <summary>Gives each table its own popups, reports which table is on the screen, and explains refused joins to the player.</summary>
public sealed class TableDialogs : Singleton<TableDialogs>
{
    protected override void OnCreate()
    {
        Hear(GamesControllerEvents.OnGameStarted, AddPopups);
        Hear(GamesControllerEvents.OnGameActivated, Place);
        Hear(GamesControllerEvents.OnGameRemoved, Release);
        Hear(GamesControllerEvents.OnLoading, ShowLoader);
        Hear(GamesControllerEvents.OnJoinRefused, ShowRefusal);
        Hear(GamesControllerEvents.OnTableError, ShowError);
        Hear(GamesControllerEvents.OnConnectionFailed, ShowFailure);
        Hear(Stage.Current.Scenes.Loaded, Place);
    }

    private static void AddPopups(BaseGame game)
    {
        game.Popups.AddComponent(new TableNotices(game));
        if (GamesController.Instance.GameOf(game.Tournament)?.Notices?.Invoke(game) is { } own) game.Popups.AddComponent(own);
    }

    private static void Place(BaseGame game) => Place(Stage.Current.Scenes.Current);

    private static void Release(BaseGame game)
    {
        if (PopupManager.Instance.TableOnScreen?.GameId == game.GameId) PopupManager.Instance.TableOnScreen = null;
        // The player has left their last table while another one is being joined.
        if (GamesController.Instance is { Games.Count: 0, IsPlaying: true }) PopupManager.Instance.ShowLoader(true);
    }

    private static void Place(string scene)
    {
        var shown = scene == SceneNames.POKER_SCENE ? GamesController.Instance.Active : null;
        if (shown?.GameId != PopupManager.Instance.TableOnScreen?.GameId)
            PopupManager.Instance.TableOnScreen = shown is null ? null : new TableOnScreen(shown);
    }

    /// <summary>
    /// Shows the loader only if no table is open. Otherwise the player can go on playing while the new table is being joined.
    /// </summary>
    private static void ShowLoader(bool isLoading) => PopupManager.Instance.ShowLoader(isLoading && GamesController.Instance.Games.Count == 0);

    private static void ShowRefusal(Text title, Text message) => PopupManager.Instance.Show(new ErrorMessagePopupParams { Title = title, Message = message });

    private static void ShowError(ErrorMessageObject error, BaseGame game)
    {
        if (ErrorManager.BriefOf(error) is { } brief) TableNews.AnnounceLoss(game, brief, Open);
        else Open();

        void Open() => ErrorManager.Instance.OnSmartfoxErrorReceived(error, TableFacts.NameOf(game.Tournament));
    }

    private static void ShowFailure(Action close) => PopupManager.Instance.Show(new ErrorMessagePopupParams
    {
        Title = Text.Key("CONNECTION_FAILED"),
        Message = Text.Key("CONNECTION_FAILED_TEXT"),
        CloseAction = close,
    });

    public sealed class TableOnScreen(BaseGame game) : ITableOnScreen
    {
        public string GameId => game.GameId;
        public bool IsTutorial => game.Tournament.IsTutorial;
        public bool IsReady => game.Table is { IsReady: true, IsEntered: true };
        public bool IsOver => game.IsFinished;
        public bool IsLeaving => game.WaitsToLeave;
        public Event Over => game.Table.Events.OnOver;
        public bool ServerAsks => game.AsksToLeave;
        public bool IsCashGame => game.Tournament.Type == Lobby.Catalogue.TournamentType.CashGame;

        /// <summary>
        /// Whether the game has started. A table that isn't ready counts as well, since the player may be joining it again and may already
        /// have a seat with chips there. Only those who wait for a cup can't lose anything: they leave it only if it hasn't begun.
        /// </summary>
        public bool IsStarted =>
            game.AsksToLeave || !game.Table.IsReady && !game.IsWaitingForCup
            || game.Table.HasBegun && game.Table.Seats.User is not null && game.Table.Seats.Players.Count > 1;
        public long ChipsWon => game.ChipsWon;
        public Text LeavingCost => game.LeavingCost;
        public Text KeptChips => game.KeptChips;
        public bool WaitsForPlayer => game.Table.IsUserToAct && !game.IsLeaving && !IsTutorial;
        public bool IsChoosingAmount => game.View?.IsChoosingAmount == true;
        public bool IsPlayerInHand => game.Table.IsUserInHand;
        public bool IsShowdown => game.View?.IsShowdown == true;
        public bool HasChips => game.Table.Seats.User is not { UserChips: 0 };

        public bool HasWonCup
        {
            get
            {
                if (!game.Tournament.IsKnockout || !game.Table.HasBegun) return false;
                var players = game.Table.Seats.Players;
                for (var i = 0; i < players.Count; i++)
                    if (players[i].IsClientUser != players[i].UserChips > 0) return false;
                return true;
            }
        }

        public bool StepBack() => game.View?.StepBack() == true;
        public void RequestLeave() => game.RequestLeave();
        public Task Leave() => game.LeaveAtOnce();
    }
}
