using Quillfern.Engine.Ui;
using Quillfern.Game.CatchingUp;
using Quillfern.Game.Cups;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Tests.Missions;

public sealed class ManiaTests : GameTest
{
    [Fact]
    public void A_mania_begins_and_ends_by_the_clock_and_pays_a_gift_for_each_mission()
    {
        Server.Switch("""{"switch":"event","kind":"mania","startsIn":60,"seconds":3600}""");
        StartGame();
        SignIn();
        UntilOnline();
        var mania = ManiaMissions.Instance.Controllers.Single();
        Click("MissionsButton");
        Wait(1);
        Assert.Null(Reachable(mania.Name));
        PassTime(61);
        Click(mania.Name);

        var mission = mania.Missions[1];
        Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{mission.MissionId}},"value":{{mission.Target}}}""");
        Click("ClaimButton");
        Until(() => PopupManager.Instance.IsPopupOpen<RewardPopup>(), "the gift", 5);
        Assert.Equal(1, InventoryManager.Instance.GetInventoryAmount(ItemIds.MANIA_GIFTS + 1));
        Until(() => !PopupManager.Instance.IsPopupOpen<RewardPopup>(), "the board", 10);
        PassTime(3600);
        // A player who is looking at the mania reads that it is over. The mania disappears when they choose another list.
        Until(() => Shows("Better luck next time!") && Reachable("PlayManiaButton") is null, "the end", 5);
        Assert.False(mania.IsShown);
        Click("daily");
        Until(() => Reachable(mania.Name) is null, "the other lists", 5);
    }

    [Fact]
    public void The_buy_in_window_marks_a_table_where_a_mania_counts()
    {
        Server.Switch("""{"switch":"event","kind":"mania","startsIn":0,"seconds":3600,"game":"CASH_GAME"}""");
        StartGame();
        SignIn();
        UntilOnline();
        PopupManager.Instance.Show(new CashGameBuyIn(TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First()));
        Until(static () => PopupManager.Instance.Top is StartCashGamePopup popup && popup.Find("MissionMark") is { IsActiveInTree: true }, "the mark", 5);
    }

    [Fact]
    public void A_mania_leads_to_its_next_cup_if_none_is_open_yet()
    {
        Server.Switch("""{"switch":"event","kind":"mania","startsIn":0,"seconds":3600,"game":"SIT_N_GO"}""");
        Server.Switch("""{"switch":"event","kind":"ticketCup","startsIn":600,"seconds":3600}""");
        StartGame();
        SignIn();
        UntilOnline();
        var mania = ManiaMissions.Instance.Controllers.Single();
        var cup = TournamentManager.Instance.Tournaments.Single(static table => table.IsAnnouncing);
        foreach (var mission in mania.Missions) mission.TemplateIds = [cup.Template.WorldTemplateId];
        Click("MissionsButton");
        Click(mania.Name);
        Click("PlayManiaButton");
        Until(() => PopupManager.Instance.IsPopupOpen<SitNGoPopup>() && ShowsKey("CUPS_EARN_TICKET"), "the cup", 10);
    }

    [Fact]
    public void An_unclaimed_mania_gift_is_shown_first()
    {
        Server.Switch("""{"switch":"event","kind":"mania","startsIn":0,"seconds":3600}""");
        StartGame();
        SignIn();
        UntilOnline();
        var mania = ManiaMissions.Instance.Controllers.Single();
        var mission = mania.Missions[2];
        Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{mission.MissionId}},"value":{{mission.Target}}}""");
        Until(() => mission.IsClaimable, "its end", 5);
        Assert.Equal([3, 1, 2, 4], mania.Missions.Select(static mission => mission.DisplayOrder));
        Click("MissionsButton");
        Click(mania.Name);
        Until(() => Shows("For mission 3"), "its gift", 5);
    }

    [Theory]
    [InlineData(6, "6×", "1 more")]
    [InlineData(8, "3 more", "6×")]
    public void The_panel_of_a_mania_gift_counts_the_prizes_for_which_it_has_no_room(int prizes, string last, string missing)
    {
        Server.Switch("""{"switch":"event","kind":"mania","startsIn":0,"seconds":3600}""");
        StartGame();
        SignIn();
        UntilOnline();
        ItemManager.Instance.GetItemData(ItemIds.MANIA_GIFTS)!.ChestRewards =
            [.. Enumerable.Range(1, prizes).Select(static amount => Prize.Item(ItemIds.CLASSIC_CARD_PACK, amount))];
        PopupManager.Instance.Show(new MissionBoard(ManiaMissions.Instance.Controllers.Single()));
        Until(() => IsInPanel(last), "the last row", 5);
        Assert.False(IsInPanel(missing));

        bool IsInPanel(string words) => Stage.Root.Find("GiftPanel")?.Find<Label>().Any(label => label.Shown.StartsWith(words, StringComparison.Ordinal)) == true;
    }

    /// <param name="isGone">Whether the player presses just when the banner with the gift has gone.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_next_mission_can_be_claimed_while_the_gift_of_the_last_one_is_shown(bool isGone)
    {
        Server.Switch("""{"switch":"event","kind":"mania","startsIn":0,"seconds":3600}""");
        StartGame();
        SignIn();
        UntilOnline();
        var mania = ManiaMissions.Instance.Controllers.Single();
        Mission[] done = [.. mania.Missions.Take(2)];
        foreach (var mission in done)
            Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{mission.MissionId}},"value":{{mission.Target}}}""");
        PopupManager.Instance.Show(new MissionBoard(mania));
        Until(() => mania.ClaimableCount == 2, "the missions", 5);
        Wait(1);
        var next = Stage.Screen.ToPixels(Stage.Root.Find(done[1].Title)!.Find<Button>().Single(static button => button.Name == "ClaimButton").WorldPosition);
        Click("ClaimButton");
        Until(static () => PopupManager.Instance.IsPopupOpen<RewardPopup>(), "the gift", 5);
        Wait(0.5f);
        if (isGone) Until(static () => !PopupManager.Instance.IsPopupOpen<RewardPopup>(), "the end of the gift", 5);
        ClickAt(next);
        Until(() => done[1].IsClaimed, "the next claim", 1);
    }

    [Fact]
    public void Missions_can_be_selected_after_the_game_has_caught_up_on_a_claim()
    {
        Server.Switch("""{"switch":"event","kind":"mania","startsIn":0,"seconds":3600}""");
        StartGame();
        SignIn();
        UntilOnline();
        var mania = ManiaMissions.Instance.Controllers.Single();
        var (mission, third) = (mania.Missions[0], mania.Missions[2]);
        Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{mission.MissionId}},"value":{{mission.Target}}}""");
        PopupManager.Instance.Show(new MissionBoard(mania));
        Server.Switch("""{"switch":"hold","path":"mission/claim","times":1}""");
        Click("ClaimButton");
        CatchUpManager.Instance.Ask();
        Until(() => mission.IsClaimed, "the claim", 10);
        // New notes can't be pressed in their first moment.
        Wait(0.5f);
        ClickAt(Stage.Screen.ToPixels(Stage.Root.Find(third.Title)!.WorldPosition));
        Until(() => Shows("For mission 3"), "its gift", 2);
    }

    [Fact]
    public void A_claimed_mission_stays_claimed_if_its_mania_has_been_fetched_again_meanwhile()
    {
        Server.Switch("""{"switch":"event","kind":"mania","startsIn":0,"seconds":3600}""");
        StartGame();
        SignIn();
        UntilOnline();
        var mission = ManiaMissions.Instance.Controllers.Single().Missions[0];
        Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{mission.MissionId}},"value":{{mission.Target}}}""");
        Until(() => mission.IsClaimable, "its end", 5);
        Server.Switch("""{"switch":"hold","path":"mission/get-list","times":1}""");
        var fetched = ManiaMissions.Instance.Refresh();
        var claim = MissionClaims.Instance.Claim(mission);
        Server.Switch("""{"switch":"release","path":"mission/get-list"}""");
        Until(() => fetched.IsCompleted && claim.IsCompleted, "both answers", 5);
        var mania = ManiaMissions.Instance.Controllers.Single();
        Assert.Equal((1, 0), (mania.ClaimedCount, mania.ClaimableCount));
    }

    [Fact]
    public void The_letter_of_a_mission_shows_its_gift_and_leads_to_it()
    {
        Server.Switch("""{"switch":"event","kind":"mania","startsIn":0,"seconds":3600,"game":"TOWER_GAME"}""");
        // Other servers may call the missions of a mania something else.
        Server.Switch("""{"switch":"answer","path":"mission/get-list","set":{"/missions/2/missionType":"group"} }""");
        StartGame();
        SignIn();
        UntilOnline();
        var missions = ManiaMissions.Instance.Controllers.Single().Missions;
        foreach (var number in (ReadOnlySpan<int>)[1, 3])
        {
            Server.Switch($$"""
                {"switch":"progress","userId":{{User.UserID}},"missionId":{{missions[number - 1].MissionId}},"value":{{missions[number - 1].Target}}}
                """);
            Until(() => Shows($"#{number} - "), "its letter", 20);
        }
        Assert.True(Shows("#3 - Win 20k chips in the tower") && ShowsKey(missions[2].Description));
        Assert.Contains(Stage.Root.Find("Letter")!.Find<Image>(), image => image.Picture?.Name == RewardType.Of(missions[2].Rewards[0]).Icon);
        Click("Letter");
        Until(() => Shows("For mission 3"), "its gift", 10);
    }

    [Fact]
    public void A_running_mania_stays_until_its_end_even_if_the_server_lists_it_no_longer()
    {
        Server.Switch("""{"switch":"event","kind":"mania","startsIn":0,"seconds":3600}""");
        StartGame();
        SignIn();
        UntilOnline();
        Server.Switch("""{"switch":"answer","path":"mission/get-list","set":{"/missions":[],"/missionGroups":[]} }""");
        Fetch();
        Assert.True(ManiaMissions.Instance.Controllers.Single().IsShown);
        PassTime(3600);
        Fetch();
        Assert.Empty(ManiaMissions.Instance.Controllers);

        void Fetch()
        {
            var fetched = ManiaMissions.Instance.Refresh();
            Until(() => fetched.IsCompleted, "the list", 10);
        }
    }

    [Fact]
    public void The_gift_of_a_mania_that_ends_while_the_lobby_is_open_is_among_the_belongings_at_once()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"event","kind":"mania","startsIn":0,"seconds":3600}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        var mission = ManiaMissions.Instance.Controllers[0].Missions[0];
        Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{mission.MissionId}},"value":{{mission.Target}}}""");
        Until(() => mission.IsClaimable, "the end of the mission", 10);
        PassTime(3600);
        Until(() => InventoryManager.Instance.GetInventoryAmount((int)mission.Rewards[0].Value) == 1, "the gift", 10);
    }
}
