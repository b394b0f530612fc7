using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Net.Http.Services;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Core.Loading;

/// <summary>Turns the server's answers after the log-in into the state of the client.</summary>
public sealed class DataProcessManager : Singleton<DataProcessManager>
{
    /// <summary>The game data has been read: features take their part of it and ask for their own lists.</summary>
    public event Action<GameData>? GameDataProcessed;

    public void InitialiseUserData(LoginReply login)
    {
        var user = UserManager.Instance.Information;
        user.UserID = login.UserId;
        user.Token = login.Token;
        user.New = login.IsUserNew;
        user.NeedsTutorial = login.NeedsTutorial;
        user.Country = login.Country;
        user.SessionCountry = login.SessionCountry;
        ExternalCommunicationManager.Instance.SetToken(login.UserId, login.Token);
    }

    /// <summary>Asks for the game data. Without them there is no player, so the only way on is to begin anew.</summary>
    public async Task InitiateDataLoading(string language)
    {
        var reply = await UserService.GetGeneralGameData(language);
        if (!reply.IsResult(out var data))
        {
            // A lost line has told the player already.
            if (reply.IsAnswered)
                ErrorManager.Instance.ShowSomethingWentWrong(Text.Key("RESTART"), ApplicationManager.Instance.RestartGame);
            return;
        }
        Apply(data);
        GameDataProcessed.Raise(data);
        GameEvents.OnGameDataProcessed.Raise();
        LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.GameDataLoaded);
    }

    private static void Apply(GameData data)
    {
        if (data.Levels is not null) LevelManager.Instance.ProcessLevelData(data.Levels);
        var user = UserManager.Instance.Information;
        var looks = data.User.Object("looks") ?? [];
        user.Name = data.User.Text("nickname");
        user.Email = data.User.Text("email");
        user.AvatarId = looks.Int("avatarId", -1);
        user.Level = data.User.Int("level");
        Wallet.Instance.Take(data.User);
        user.SetExperience(data.User.Long("xp"));
        user.Developer = data.User.Int("isDeveloper") > 0;
        user.Country = data.User.Text("country", user.Country);
        user.Ring = looks.Int("ringId", -1);
        user.BoardwalkToken = looks.Int("tokenId", -1);
        user.CreationDate = data.User.Long("createdAt");
        user.CommunityID = data.User.Int("teamId", -1);
        user.TotalPlaytime = data.GameStatistics.Long("totalPlayTime");
        user.LoginCount = data.GameStatistics.Int("loginCount");
        user.InAppPurchasesCount = data.GameStatistics.Int("inAppPurchaseCount");
        UserManager.Instance.Statistics = data.Statistics;
        UserManager.Instance.UserMultiPlayerRoomInfoList = data.RunningTables ?? [];
        if (user.NeedsTutorial)
        {
            user.StartChips = user.Chips;
            Wallet.Instance.Set(0);
        }
        KeepFirstLevel(user);
    }

    private static void KeepFirstLevel(UserInformation user)
    {
        const string KEY = "UserLoggedInLevel";
        if (!SaveAndLoadProxy.Instance.HasKey(KEY)) SaveAndLoadProxy.Instance.SaveInt(KEY, user.Level);
        user.LoggedInLevel = SaveAndLoadProxy.Instance.LoadInt(KEY);
    }
}
