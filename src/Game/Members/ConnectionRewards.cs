using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Members;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Members;

/// <summary>
/// Claims the chips that some servers keep ready for players who have connected an account. Our own server pays such chips at once, so it
/// never lists them.
/// </summary>
public sealed class ConnectionRewards : PlayerManager<ConnectionRewards>
{
    private const string SOCIAL_NETWORK = "fbConnect", EMAIL = "connectWithEmail";

    private readonly Busy m_Claiming = new();

    /// <summary>The rewards that the server lists, that for the social network first.</summary>
    private AchievementData[] m_Rewards = [];

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Load);
        Hear(LoadEvents.OnMainFadeOutCompleted, ClaimInLobby);
        Hear(SceneLoadEvents.OnLoadingScreenEnded, ClaimInLobby);
        Hear(HubEvents.OnIntroDone, ClaimInLobby);
    }

    private void Load(GameData data)
    {
        var all = data.All.Objects(AchievementData.LIST).Select(HttpRecord.Read<AchievementData>).ToArray();
        m_Rewards = [.. new[] { SOCIAL_NETWORK, EMAIL }.Select(keyword => Array.Find(all, one => Is(one, keyword))).OfType<AchievementData>()];
    }

    /// <summary>Claims a reward if one is due. If that fails, the next return to the lobby repeats it.</summary>
    private async void ClaimInLobby()
    {
        if (m_Claiming.IsOn || Stage.Current.Scenes.Current != SceneNames.MAIN_SCENE || UserManager.Instance.Information.NeedsTutorial) return;
        if (Array.Find(m_Rewards, IsDue) is not { } due) return;
        var reply = await m_Claiming.During(() => ExternalCommunicationManager.Instance.Ask(new ClaimAchievement { AchievementId = due.AchievementId }));
        if (IsDestroyed || !reply.IsResult(out var claimed)) return;
        m_Rewards = [.. m_Rewards.Select(reward => reward == due ? claimed.NextAchievement : reward).OfType<AchievementData>()];
        if (due.Levels.SelectMany(static level => level.Rewards).FirstOrDefault(static reward => reward.Type == Prize.CHIPS) is { } chips)
            PopupManager.Instance.EnqueuePopup(Reward.Of(chips, TitleOf(due, claimed.NextAchievement)), Arrival.Event);
    }

    private static bool IsDue(AchievementData reward) => reward.Levels is [{ Claimed: false } first, ..] && reward.Progress == first.Target
        && (Is(reward, SOCIAL_NETWORK) || Is(reward, EMAIL) && ConnectProviderManager.Instance.IsProviderConnected(EmailCredentials.PROVIDER));

    /// <summary>Returns what the chips are for. The first level of the e-mail reward tells whether the address has been confirmed.</summary>
    private static Text TitleOf(AchievementData reward, AchievementData? next) => Text.Key(
        !Is(reward, EMAIL) ? "CONNECTED_WITH_FACEBOOK"
        : next is { Levels: [{ PreviousLevelTarget: > 1 }, ..] } ? "VERIFIED_WITH_EMAIL" : "CONNECTED_WITH_EMAIL");

    private static bool Is(AchievementData reward, string keyword) => reward.Keyword.Equals(keyword, StringComparison.OrdinalIgnoreCase);
}
