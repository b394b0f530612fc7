using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Cups;
using Quillfern.Game.Items;
using Quillfern.Game.Leaderboards;
using Quillfern.Game.Leaderboards.Trophies;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Server.Notices;

namespace Quillfern.Game.Tests.Leaderboards;

public sealed class LeaderboardPopupTests : GameTest
{
    [Fact]
    public void A_players_row_is_pinned_to_the_leaderboard_until_they_scroll_to_it()
    {
        StartGame();
        SignIn();
        PopupManager.Instance.Show(new LeaderboardToSee { Type = LeaderboardTypes.ALL_TIME });
        Until(() => Stage.Root.Find("OwnPlace") is { Alpha: 1 }, "the pinned row", 10);
        var pinned = Stage.Root.Find("OwnPlace")!;
        Assert.Contains(pinned.Find<Label>(), static label => label.Shown == "101");

        var list = pinned.Parent!.Find<ScrollView>().Single();
        list.Offset = list.Range;
        Until(() => pinned.Alpha == 0, "it to go", 5);
        Assert.Null(Reachable("OwnPlace"));
    }

    [Theory]
    [InlineData(600, 1)]
    [InlineData(0, 0)]
    public void Rings_have_boards_while_their_tables_are_open_to_anybody(int seconds, int events)
    {
        Server.Switch($$"""{"switch":"event","kind":"pokerParty","startsIn":0,"seconds":{{seconds}}}""");
        StartGame();
        SignIn();
        PopupManager.Instance.Show(new LeaderboardToSee());
        Until(static () => Pages is not null, "the boards", 10);
        Assert.Equal(events, Stage.Root.Find<Label>().Count(static label => label.Shown == "Events"));
        // Rings are listed even if their table needs a much higher level than a new player has.
        Assert.Contains(Stage.Root.Find<Label>(), static label => label.Shown == "Night Owl");
    }

    [Fact]
    public void The_poster_at_a_cup_shows_the_winners_of_leaderboards_that_have_been_loaded_since_it_was_put_up()
    {
        StartGame();
        SignIn();
        PopupManager.Instance.Show(new CupOffer(TournamentManager.Instance.GetTournamentsByType(TournamentType.SitNGo).First()));
        Wait(1);
        PopupManager.Instance.Hide<TipPopup>();
        Until(static () => LeaderboardManager.Instance.Leaderboards.Count > 0, "the leaderboards", 10);
        var changes = LeaderboardManager.Instance.Leaderboards.Index().Where(static board => board.Item.ItemID >= 0)
            .Select(static board => $$"""
                "/leaderBoard/0/leaderboards/{{board.Index}}/players":[{"name":"Gwendolyn","rank":1,"score":2}]
                """);
        Server.Switch($$"""{"switch":"answer","path":"leaderboard/get-leaderboards","set":{ {{string.Join(',', changes)}} } }""");
        _ = LeaderboardManager.Instance.FetchLeaderboardData();
        Until(() => Shows("Gwendolyn"), "the new name", 10);
    }

    [Fact]
    public void Clubs_are_ranked_above_their_members_in_whatever_order_the_server_lists_them()
    {
        Server.Switch($$"""
            {"switch":"answer","path":"leaderboard/get-leaderboards","set":{"/leaderBoard":[[
                {"leaderboardId":1,"leaderboardType":"{{LeaderboardTypes.COMMUNITY_POINTS_PERSONAL}}"},
                {"leaderboardId":2,"leaderboardType":"{{LeaderboardTypes.COMMUNITY_POINTS}}"}]]} }
            """);
        StartGame();
        SignIn();
        PopupManager.Instance.Show(new LeaderboardToSee());
        Until(static () => Pages is not null, "the boards", 10);
        Assert.Equal(["Best clubs", "Best members"], Stage.Root.Find<Label>().Select(static label => label.Shown)
            .Where(static words => words.StartsWith("Best ", StringComparison.Ordinal)).Take(2));
    }

    [Fact]
    public void A_ring_whose_only_leaderboard_is_of_an_unknown_type_is_not_listed()
    {
        Server.Switch($$"""
            {"switch":"answer","path":"leaderboard/get-leaderboards","set":{"/leaderBoard":[[
                {"leaderboardId":1,"leaderboardType":"item_daily","itemId":{{ItemIds.RINGS}}},
                {"leaderboardId":2,"leaderboardType":"{{LeaderboardTypes.ALL_TIME}}"}]]} }
            """);
        StartGame();
        SignIn();
        PopupManager.Instance.Show(new LeaderboardToSee(ItemIds.RINGS));
        Until(() => Pages is not null && ShowsKey("CHIPS_WON"), "the other leaderboard", 10);
    }

    [Fact]
    public void A_player_can_ask_again_for_leaderboards_if_the_server_has_only_those_of_closed_tables()
    {
        Server.Switch($$"""
            {"switch":"answer","path":"leaderboard/get-leaderboards","set":{"/leaderBoard":[[
                {"leaderboardId":1,"leaderboardType":"{{LeaderboardTypes.ITEM_WEEKLY}}","itemId":{{ItemIds.VAULT_KEY}}}]]} }
            """);
        StartGame();
        SignIn();
        PopupManager.Instance.Show(new LeaderboardToSee());
        Until(() => ShowsKey("NO_LEADERBOARDS"), "why there are none", 10);
        Server.Switch("""{"switch":"reset"}""");
        Click("TryAgainButton");
        Until(static () => Pages is not null, "those of tables that have opened since", 10);
    }

    [Fact]
    public void A_cup_on_the_shelf_names_the_tables_where_it_was_won_and_all_events_together()
    {
        StartGame();
        SignIn();
        var boards = LeaderboardManager.Instance.FetchLeaderboardData();
        Until(() => boards.IsCompleted, "the boards", 10);
        var rings = LeaderboardManager.Instance.Leaderboards.Where(static board => board.ItemID >= 0)
            .ToLookup(static board => ItemManager.Instance.GetItemData(board.ItemID)!.HasTag(ItemTags.SPECIAL_RING));
        var won = rings[true].DistinctBy(static board => board.ItemID).Take(2)
            .Concat(rings[false].Where(static board => board.ItemID == ItemIds.RINGS).Take(2));
        Stage.Root.Add(new TrophyCase([.. won.Select(static board => new UserTrophyData { LeaderboardID = board.ID, TrophyID = 3, Amount = 1 })], 900));
        Click(TrophyKeys.GOLD);
        Until(() => Stage.Root.Find("TrophyInfo") is not null, "the tables", 5);
        var table = TournamentAchievementManager.Instance.GetTournamentsByRing(ItemManager.Instance.GetItemData(ItemIds.RINGS)!).First();
        Assert.Equal(
            ["Gold cups", "Events", "2", Text.Key(table.LanguageKeyName).Value, "2"],
            Stage.Root.Find("TrophyInfo")!.Find<Label>().Select(static label => label.Shown));
    }

    [Fact]
    public void An_open_leaderboard_shows_the_new_week_when_the_old_one_ends()
    {
        StartGame();
        SignIn();
        PopupManager.Instance.Show(new LeaderboardToSee(ItemIds.RINGS));
        Until(static () => Pages is not null, "the boards", 10);
        var (before, end) = (Pages!, Board.ResetTime);
        before.Find<Toggle>().Single().IsOn = true;
        PassTime(end - 30 - Server.Now.ToUnixTimeSeconds());
        Until(() => Shows("Ends in <1M"), "the last minute", 5);
        PassTime(31);
        // Boards of single events may have ended, too, and be replaced first.
        Until(() => Pages is { } now && now != before && Board.ResetTime > end, "the new week", 20);
        // The new page keeps the player's choices: only friends, and the rings won this week.
        Assert.True(Pages!.Find<Toggle>().Single().IsOn);
        Assert.True(Pages!.Find<OptionsSlider>().Single() is { Active: true, SelectedIndex: 0 });
        Assert.True(ShowsKey("NOBODY_RANKED_YET"));
    }

    [Fact]
    public void A_cup_is_celebrated_until_the_player_takes_it_and_then_its_letter_is_gone()
    {
        StartGame();
        SignIn();
        // Letters without a trophy are deleted unseen.
        foreach (var type in (string[])[LeaderboardNotices.WEEKLY, LeaderboardNotices.COMMUNITY_PERSONAL])
        {
            Server.Switch($$"""{"switch":"notice","userId":{{User.UserID}},"notification":{"type":"{{type}}"} }""");
            Until(() => IsPutAway(type), type, 20);
        }
        Wait(1);
        Assert.False(PopupManager.Instance.IsPopupOpen<LeaderboardRewardPopup>());
        Server.Switch($$"""
            {"switch":"notice","userId":{{User.UserID}},"notification":{"type":"{{LeaderboardNotices.WEEKLY}}",
             "userParams":{"trophy_key":"SILVER"} } }
            """);
        Until(static () => PopupManager.Instance.IsPopupOpen<LeaderboardRewardPopup>(), "the cup", 20);
        Assert.True(Shows("A silver cup"));
        // A press right after the window has opened was meant for the previous window, so it claims nothing.
        PopupManager.Instance.Top!.Dismiss();
        Assert.True(PopupManager.Instance.IsPopupOpen<LeaderboardRewardPopup>());
        Wait(2);
        PopupManager.Instance.Top!.Dismiss();
        Assert.False(PopupManager.Instance.IsPopupOpen<LeaderboardRewardPopup>());
        Until(() => IsPutAway(LeaderboardNotices.WEEKLY), "the letter put away", 20);

        bool IsPutAway(string type) =>
            Server.Ask(game => game.Features.Get<NoticesFeature>()!.Of((int)User.UserID).All(letter => letter.Type != type));
    }

    private static Node? Pages => Stage.Current.Root.Find("LeaderboardPages");

    private static Leaderboard Board =>
        LeaderboardManager.Instance.Leaderboards.Single(static board => board.ItemID == ItemIds.RINGS && board.Type == LeaderboardTypes.ITEM_WEEKLY);
}
