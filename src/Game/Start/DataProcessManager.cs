using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts.Consent;
using Quillfern.Game.Members;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Start;

/// <summary>Applies the server's answers after the log-in to the managers.</summary>
public sealed class DataProcessManager : Singleton<DataProcessManager>
{
    public void InitialiseUserData(LoggedIn login)
    {
        var user = UserManager.Instance.Information;
        user.UserID = login.UserId;
        // A balance of the last player may still have arrived after their log-out. Its number must not block the balances of the new
        // player, which are numbered separately.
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

    /// <summary>
    /// Requests the game data. Without it the game doesn't know the player, so if the request fails, the player can only restart the game.
    /// </summary>
    public async Task InitiateDataLoading(string language)
    {
        var reply = await UserService.GetGeneralGameData(language);
        if (!reply.IsResult(out var result))
        {
            // If the connection was lost, the player already sees a message about that.
            if (reply.IsAnswered)
                PopupManager.Instance.ShowSomethingWentWrong(Text.Key("RESTART"), ApplicationManager.Instance.RestartGame);
            return;
        }
        Apply(result, result.Player!);
        LoadEvents.OnGameDataRead.Raise(new GameData(result));
        GameEvents.OnGameDataProcessed.Raise();
        // Set only now, since this balance already contains the gifts that have just been held back.
        UserManager.Instance.Server = ServerHabits.Of(numbersBalances: Wallet.Instance.Number > 0);
        LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.GameDataLoaded);
    }

    /// <summary>Asks a server that doesn't report balances for the present one. Returns false if the server hasn't answered.</summary>
    public static async Task<bool> RenewBalance(TimeSpan limit)
    {
        var reply = await UserService.GetGeneralGameData(LanguageManager.Instance.CurrentLanguage, limit, Delivery.Renewal);
        if (reply.IsResult(out var data)) ApplyBalance(data.Player!);
        return reply.IsAnswered;
    }

    private static void ApplyBalance(OwnPlayer player) =>
        Wallet.Instance.Apply(new(player.Chips, player.BoardMoney, 0, player.Level, player.Xp));

    private static void Apply(GameDataResult data, OwnPlayer result)
    {
        if (data.Levels is not null) LevelManager.Instance.ProcessLevelData(data.Levels);
        var user = UserManager.Instance.Information;
        user.Name = result.Nickname;
        user.Level = result.Level;
        // The server sends 0 if it doesn't store up to which level the player has seen the unlocked features. In that case, nothing has to
        // be shown for the levels so far.
        user.ToldLevel = result.ToldLevel > 0 ? result.ToldLevel : result.Level;
        user.SetExperience(result.Xp);
        if (Wallet.Instance.Number == 0) ApplyBalance(result);
        user.Developer = result.IsDeveloper;
        user.CreationDate = result.CreatedAt;
        user.Country = result.Country;
        UserManager.Instance.Statistics = data.Statistics ?? new();
        UserManager.Instance.UserMultiPlayerRoomInfoList = [.. data.Tables.Select(static table => new RunningTable(table.GameId, table.Location))];
        if (!user.NeedsTutorial) return;
        // The gift for an e-mail account is shown on its own.
        var gift = ConnectProviderManager.Instance.JustSigned is { } signed && signed.Player == user.UserID ? signed.Chips : 0;
        user.StartChips = user.Chips - gift;
    }
}
