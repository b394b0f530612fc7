using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Core.Localisation;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Login.Consent;
using Quillfern.Game.Members;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Net.Http.Services;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Accounts;

namespace Quillfern.Game.Core.Loading;

/// <summary>Turns the server's answers after the log-in into the state of the client.</summary>
public sealed class DataProcessManager : Singleton<DataProcessManager>
{
    public void InitialiseUserData(LoggedIn login)
    {
        var user = UserManager.Instance.Information;
        user.UserID = login.UserId;
        // Until now the last player's lines may have told of his purse, and the numbers of his balances say nothing about those of this one.
        Wallet.Instance.Reset();
        user.Token = login.Token;
        user.NeedsTutorial = login.NeedsTutorial;
        user.SessionCountry = login.SessionCountry;
        user.PasswordAskedAt = login.PasswordAskedAt;
        ConnectProviderManager.Instance.InitConnectProviders(login.Providers);
        ExternalCommunicationManager.Instance.SetToken(login.UserId, login.Token);
        LanguageManager.Instance.FollowPlayer();
        ConsentManager.Instance.FollowPlayer();
    }

    /// <summary>Asks for the game data. Without them there is no player, so the only way on is to begin anew.</summary>
    public async Task InitiateDataLoading(string language)
    {
        var reply = await UserService.GetGeneralGameData(language);
        if (!reply.IsResult(out var told))
        {
            // A lost line has told the player already.
            if (reply.IsAnswered)
                ErrorManager.Instance.ShowSomethingWentWrong(Text.Key("RESTART"), ApplicationManager.Instance.RestartGame);
            return;
        }
        Apply(told, told.Player!);
        LoadEvents.OnGameDataRead.Raise(new GameData(told));
        GameEvents.OnGameDataProcessed.Raise();
        LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.GameDataLoaded);
    }

    private static void Apply(GameDataTold data, OwnPlayer told)
    {
        if (data.Levels is not null) LevelManager.Instance.ProcessLevelData(data.Levels);
        var user = UserManager.Instance.Information;
        user.Name = told.Nickname;
        user.Level = told.Level;
        // Whoever doesn't keep it has nothing to tell.
        user.ToldLevel = told.ToldLevel > 0 ? told.ToldLevel : told.Level;
        user.SetExperience(told.Xp);
        user.Developer = told.IsDeveloper;
        user.CreationDate = told.CreatedAt;
        UserManager.Instance.Statistics = data.Statistics ?? new();
        UserManager.Instance.UserMultiPlayerRoomInfoList = [.. data.Tables.Select(static table => new RunningTable(table.GameId, table.Location))];
        if (user.NeedsTutorial) user.StartChips = user.Chips;
    }
}
