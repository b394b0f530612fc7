using Quillfern.Game.Bridges.Analytics;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Diagnostics;
using Quillfern.Game.Core.Display;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Lobby;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Lobby.Levels;
using Quillfern.Game.Login;
using Quillfern.Game.Login.Consent;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Poker;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;

namespace Quillfern.Game;

/// <summary>Creates most of the managers that live as long as the game. Each manager can use those that are created before it.</summary>
internal static class Managers
{
    public static void Make()
    {
        _ = ApplicationLogger.Instance;
        _ = SaveAndLoadProxy.Instance;
        _ = LoadManager.Instance;
        _ = LevelManager.Instance;
        _ = UserManager.Instance;
        _ = Wallet.Instance;
        _ = ExternalCommunicationManager.Instance;
        TimeManager.Instance.Init();
        _ = SceneLoadManager.Instance;
        _ = PopupManager.Instance;
        _ = ErrorManager.Instance;
        _ = DataPairManager.Instance;
        _ = ConsentManager.Instance;
        _ = DataProcessManager.Instance;
        // The list of tables is requested before the list of items, since players need the tables first.
        _ = TournamentManager.Instance;
        PokerTables.Offer();
        _ = AnalyticsManager.Instance;
        _ = TableDialogs.Instance;
        _ = TableStarter.Instance;
        _ = LevelUps.Instance;
        _ = LobbyMusic.Instance;
        _ = VisitedPlaces.Instance;
        ResolutionManager.Instance.Init();
        SafeArea.StartMonitoring();
    }
}
