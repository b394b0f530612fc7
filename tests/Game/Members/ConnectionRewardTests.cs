using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Members;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Missions;

namespace Quillfern.Game.Tests.Members;

/// <summary>Tests servers that list the chips for a connected account until the game claims them.</summary>
public sealed class ConnectionRewardTests : GameTest
{
    private const int REWARD = 71;

    private static readonly string[] m_Titles = ["CONNECTED_WITH_EMAIL", "VERIFIED_WITH_EMAIL", "CONNECTED_WITH_FACEBOOK"];

    /// <param name="title">The key of the title under which the chips are handed over; null if they can't be claimed.</param>
    /// <param name="confirmed">More than 1 if the server has confirmed the e-mail address.</param>
    [Theory]
    [InlineData("connectWithEmail", 1, false, EmailCredentials.PROVIDER, "CONNECTED_WITH_EMAIL")]
    [InlineData("connectWithEmail", 1, false, EmailCredentials.PROVIDER, "VERIFIED_WITH_EMAIL", 2)]
    [InlineData("FBCONNECT", 1, false, "facebook", "CONNECTED_WITH_FACEBOOK")]
    [InlineData("connectWithEmail", 1, false, "facebook", null)]
    [InlineData("connectWithEmail", 0, false, EmailCredentials.PROVIDER, null)]
    [InlineData("connectWithEmail", 1, true, EmailCredentials.PROVIDER, null)]
    public void Chips_for_a_connected_account_are_claimed_once_in_the_lobby(
        string keyword, int progress, bool isClaimed, string provider, string? title, int confirmed = 0)
    {
        Server.Ask(server => server.Features.Get<MissionsFeature>()!.Chests[REWARD] = player =>
        {
            server.Purse.Give(player, Prize.Chips(700));
            return new() { ClaimedAchievementId = REWARD, NextAchievement = Reward(isClaimed: true) };
        });
        Server.Switch($$"""{"switch":"answer","path":"config/get-game-data","set":{"/achievementList":[{{Reward(isClaimed).ToJson().ToJsonString()}}]} }""");
        Server.Switch($$"""{"switch":"answer","path":"user/do-account-authentication","set":{"/connectProviders":[{"providerName":"{{provider}}"}]} }""");
        StartGame();
        SignIn();
        var shown = new HashSet<string>();
        for (var left = 60; left > 0; left--)
        {
            Wait(0.5f);
            shown.UnionWith(m_Titles.Where(ShowsKey));
            PopupManager.Instance.Top?.Dismiss();
        }
        Assert.Equal(title is null ? [] : [title], shown);
        Assert.Equal(title is null ? 50_000 : 50_700, Wallet.Instance.Chips);

        AchievementData Reward(bool isClaimed) => new()
        {
            AchievementId = REWARD,
            Keyword = keyword,
            Progress = progress,
            Levels = [new() { PreviousLevelTarget = confirmed, Target = 1, Claimed = isClaimed, Rewards = [Prize.Chips(700)] }],
        };
    }
}
