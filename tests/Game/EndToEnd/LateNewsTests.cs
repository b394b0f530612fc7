using Quillfern.Game.CatchingUp;
using Quillfern.Game.GiftCalendar;
using Quillfern.Game.Leagues;
using Quillfern.Game.Leagues.Challenge;
using Quillfern.Game.Missions;
using Quillfern.Game.Vault;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.GiftCalendar;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Vault;

namespace Quillfern.Game.Tests.EndToEnd;

/// <summary>
/// A table sends the results of a hand after showing it. By then, another table may have sent newer results, or the player has already
/// opened the vault or chest that was full after the hand.
/// </summary>
public sealed class LateNewsTests : GameTest
{
    public LateNewsTests()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        StartGame();
        SignIn();
        foreach (var state in (string[])
            [
                """ "switch":"league","leagueIndex":0,"rankIndex":1,"points":30,"chestPoints":500 """,
                """ "switch":"vault","value":9000,"level":1 """,
                $""" "switch":"give","itemId":{ItemIds.VAULT_KEY},"amount":1 """,
                """ "switch":"calendar","days":14,"startedDaysAgo":0 """,
            ])
            Server.Switch($$"""{"userId":{{User.UserID}},{{state}}}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        SitDownAt(new(TournamentManager.Instance.GetRecommendedCashGameTournament()!, 5_000));
    }

    [Fact]
    public void Late_results_of_a_slower_table_take_back_no_progress()
    {
        var mission = MissionCollectionManager.Instance.Daily.Missions.First(static mission => mission.Keyword == MissionKeywords.PLAY_HANDS);
        var day = EventCalendarManager.Instance.EventCalendarData!.Events[0];
        var league = LeagueManager.Instance.Data;
        var deadline = (int)league.UserLeague.demotionTime;
        Server.Switch($$"""{"switch":"league","userId":{{User.UserID}},"leagueIndex":0,"rankIndex":2}""");
        foreach (var late in (int[])[0, 1])
        {
            Send(MissionProgressData.DAILY, new MissionProgressData { MissionId = mission.MissionId, Value = mission.Target - late });
            Send(GiftCalendarProgress.COMMAND, new GiftCalendarProgress { missionId = day.GiftCalendarEventId, value = day.Target - late });
            Send(LeagueCommands.ON_PLAYER_UPDATED,
                new LeagueUpdateDataSFS { userId = (int)User.UserID, rankIndex = 2 - late, previousRankIndex = 1, leagueResetTime = deadline + 5 - 5 * late });
        }
        Until(() => league.Place.RankIndex == 2, "the next rank", 10);
        Wait(1);
        Assert.Equal((true, DayState.Completed, 2), (mission.IsClaimable, EventCalendarManager.StateOf(day), league.Place.RankIndex));
    }

    [Fact]
    public void A_late_message_does_not_refill_an_opened_vault_or_chest()
    {
        var (vault, chest) = (VaultManager.Instance, LeagueChallenge.Instance);
        Until(static () => !IsAsking, "the answers", 10);
        var (number, full) = (Wallet.Instance.Number, chest.Data);
        Server.Switch("""{"switch":"clock","forwardSeconds":10}""");
        _ = vault.OpenVault();
        _ = chest.ClaimLeagueChallengeChest();
        Until(() => vault.VaultData!.CurrentValue == 0 && !chest.IsClaimable, "both open", 10);
        Send(LeagueCommands.ON_PLAYER_UPDATED, new LeagueUpdateDataSFS { userId = (int)User.UserID, rankIndex = 1, challengeProgress = full });
        Send(VaultUpdatedData.COMMAND, new VaultUpdatedData { value = 9_000, number = number });
        Send(VaultUpdatedData.COMMAND, new VaultUpdatedData { value = 25, number = Wallet.Instance.Number });
        Until(() => vault.VaultData!.CurrentValue > 0, "the next hand", 10);
        Assert.Equal((25, false), (vault.VaultData!.CurrentValue, chest.IsClaimable));
    }

    [Fact]
    public void An_answer_from_before_a_hand_does_not_take_back_what_the_hand_added_to_vault_and_calendar()
    {
        var (vault, calendar) = (VaultManager.Instance, EventCalendarManager.Instance);
        Until(static () => !IsAsking, "the answers", 10);
        Server.Switch("""{"switch":"hold","path":"user/catch-up"}""");
        CatchUpManager.Instance.Ask();
        Wait(0.5f);
        Server.Switch($$"""{"switch":"vault","userId":{{User.UserID}},"value":9025,"level":1}""");
        Server.Switch($$"""{"switch":"calendar","userId":{{User.UserID}},"progress":{"1":3} }""");
        Send(VaultUpdatedData.COMMAND, new VaultUpdatedData { value = 9_025, number = Wallet.Instance.Number });
        Send(GiftCalendarProgress.COMMAND, new GiftCalendarProgress { missionId = calendar.EventCalendarData!.Events[0].GiftCalendarEventId, value = 3 });
        Until(() => (vault.VaultData!.CurrentValue, calendar.EventCalendarData!.Events[0].Progress) == (9_025, 3), "the hand", 10);
        var (leastInVault, leastProgress) = (long.MaxValue, long.MaxValue);
        VaultEvents.OnVaultChanged.Add(() => leastInVault = Math.Min(leastInVault, vault.VaultData!.CurrentValue));
        EventCalendarEvents.OnCalendarChanged.Add(() => leastProgress = Math.Min(leastProgress, calendar.EventCalendarData!.Events[0].Progress));
        Server.Switch("""{"switch":"release","path":"user/catch-up"}""");
        Until(() => leastProgress < long.MaxValue, "the late answer", 10);
        Until(static () => !IsAsking, "the end of all requests", 10);
        Assert.Equal((9_025, 3), (Math.Min(leastInVault, vault.VaultData!.CurrentValue), leastProgress));
    }

    private void Send(string command, SocketRecord news) => Server.Ask(server =>
    {
        server.Floor.Find(int.Parse(GamesController.Instance.Active!.GameId))!.Announcer.SendAtOnce(command, news);
        return true;
    });
}
