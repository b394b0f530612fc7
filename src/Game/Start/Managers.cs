using Quillfern.Game.Accounts.Consent;
using Quillfern.Game.Bridges.Analytics;
using Quillfern.Game.Poker;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Diagnostics;
using Quillfern.GameBase.Core.Display;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Levels;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Start;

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
