using System.Globalization;
using Quillfern.Engine.Ui;
using Quillfern.Game.CatchingUp;
using Quillfern.Game.GiftCalendar;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.Game.Notices;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Rings;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Members;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Accounts;

namespace Quillfern.Game.Tests.CatchingUp;

/// <summary>When messages are lost, the screen still shows what has changed, a few seconds later and without a restart.</summary>
public sealed class CatchUpTests : GameTest
{
    public CatchUpTests()
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0,"seed":7}""");
        StartGame();
        SignIn();
    }

    private static BaseGame? Table => GamesController.Instance.Active;

    [Fact]
    public void Changes_made_while_the_connection_was_lost_are_shown_when_it_is_back()
    {
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":3}""");
        StartGame();
        UntilLobby();
        Until(static () => EventCalendarManager.Instance.EventCalendarData is not null && !IsAsking, "the calendar", 10);
        var hands = MissionCollectionManager.Instance.Daily.Missions.First(static mission => mission.Keyword == MissionKeywords.PLAY_HANDS);
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        foreach (var change in (string[])
        [
            $$"""{"switch":"progress","userId":USER,"missionId":{{hands.MissionId}},"value":{{hands.Target}}}""",
            """{"switch":"calendar","userId":USER,"progress":{"1":1000}}""",
            """{"switch":"vault","userId":USER,"value":9999}""",
            """{"switch":"league","userId":USER,"leagueIndex":1,"rankIndex":1,"points":30,"chestPoints":60}""",
            """{"switch":"cups","userId":USER,"ring":8001,"won":3}""",
            """{"switch":"give","userId":USER,"type":"xp","value":700}""",
        ]) Server.Switch(change.Replace("USER", $"{User.UserID}", StringComparison.Ordinal));
        Assert.Contains("missions", OnScreen.FaultsIn(Server.Ledger(User.UserID)));
        UntilTrue(12);
        Assert.True(hands.IsClaimable);
        Until(static () => NoticeOf("calendar"), "the news of an open door", 5);
    }

    [Fact]
    public void Progress_from_a_hand_reaches_players_who_have_already_gone_to_the_lobby()
    {
        SitDown();
        var hands = MissionCollectionManager.Instance.Daily.Missions.First(static mission => mission.Keyword == MissionKeywords.PLAY_HANDS);
        var before = hands.Progress;
        Until(() => Reachable("CallButton") is not null, "the player's turn", 30);
        Click("CallButton");
        Table!.RequestLeave();
        Until(() => SceneName == SceneNames.MAIN_SCENE, "the lobby", 20);
        Until(() => hands.Progress > before, "the end of the hand", 30);
        UntilTrue(5);
    }

    [Theory]
    [InlineData(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT)]
    [InlineData(null)]
    public void A_player_who_has_left_has_their_chips_though_the_table_does_not_answer(string? lost)
    {
        SitDown();
        var table = Table!.GameId;
        Server.Switch(lost is null ? """{"switch":"silent","where":"socket","seconds":40}""" : $$"""{"switch":"hold","command":"{{lost}}"}""");
        Table.RequestLeave();
        Until(() => SceneName == SceneNames.MAIN_SCENE, "the lobby", 10);
        UntilTrue(5);
        Assert.Empty(Server.Ask(server => server.Floor.Find(int.Parse(table, CultureInfo.InvariantCulture))?.Seats.Humans.ToArray() ?? []));
    }

    [Fact]
    public void The_next_player_sees_their_own_items_if_the_server_never_heard_that_the_last_one_left_a_table()
    {
        SitDown();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.RINGS}}}""");
        Server.Switch("""{"switch":"hold","path":"poker/leave-game"}""");
        Server.Switch("""{"switch":"silent","where":"socket","seconds":8}""");
        Table!.RequestLeave();
        Until(() => SceneName == SceneNames.MAIN_SCENE, "the lobby", 10);
        var first = User.UserID;
        Session.Instance.Logout();
        Until(() => Reachable("EmailRegisterButton") is not null, "the log-in", 30);
        // The game gives up reporting that the first player has left, two seconds after their log-out.
        Wait(4);
        SignUp("second@example.org", "a good one");
        Click("GDPR_ACCEPT_ALL");
        UntilLobby();
        Assert.NotEqual(first, User.UserID);
        Assert.Equal(0, InventoryManager.Instance.GetInventoryAmount(ItemIds.RINGS));
        UntilTrue(5);
    }

    [Fact]
    public void Another_players_new_portrait_and_ring_appear_even_if_the_messages_were_lost()
    {
        // There are no villagers at the table, since they might wear rings, too.
        Server.Switch("""{"switch":"bots","perTable":0}""");
        using var neighbour = new Neighbour(Server);
        var table = neighbour.Sit();
        SitDown(1001);
        Assert.Equal($"{table}", Table!.GameId);
        var face = ItemManager.Instance.ItemList.First(static item => item is { AppearanceType: AppearanceTypes.AVATAR, IsEverybodys: true } && !IsWorn(item));
        Assert.False(HasRing());
        Server.Switch($$"""{"switch":"give","userId":{{neighbour.Id}},"itemId":{{ItemIds.RINGS}}}""");
        Server.Ask(server =>
        {
            server.Database.Execute($"INSERT OR REPLACE INTO appearance (account, avatar) VALUES ({neighbour.Id}, {face.ItemId})");
            return server.Database.Execute($"INSERT INTO ring (account, item) VALUES ({neighbour.Id}, {ItemIds.RINGS})");
        });
        CatchUpManager.Instance.Ask();
        Until(() => IsWorn(face), "the neighbour's face", 10);
        Until(HasRing, "the neighbour's ring", 10);

        static bool HasRing() => Engine.Stage.Current.Root.Find<WornRing>().Any(static ring => ring.IsActiveInTree && ring.Children.Count > 0);
    }

    [Fact]
    public void A_neighbour_who_changes_their_name_is_called_by_it_at_the_table()
    {
        using var neighbour = new Neighbour(Server);
        neighbour.Sit();
        SitDown(1001);
        Assert.True(neighbour.Ask(new ChangeCharacter { Nickname = "Rowan" }).NameAllowed);
        Until(() => IsCalled(neighbour.Id, "Rowan"), "the new name", 10);

        // The server renames the neighbour without telling the game.
        Server.Ask(server =>
        {
            server.Accounts.Rename(neighbour.Id, "Linden");
            foreach (var table in server.Floor.Tables) table.Seats.Of(neighbour.Id)?.Name = "Linden";
            return true;
        });
        CatchUpManager.Instance.Ask();
        Until(() => IsCalled(neighbour.Id, "Linden"), "the name that was missed", 10);
    }

    [Fact]
    public void A_neighbour_who_reaches_a_new_level_has_it_at_their_seat()
    {
        using var neighbour = new Neighbour(Server);
        neighbour.Sit();
        SitDown(1001);
        Assert.Equal((1, 1), (LevelOf(neighbour.Id), LevelOf(User.UserID)));
        Server.Ask(server => server.Purse.GainExperience(neighbour.Id, Levels.XpNeeded(1)));
        Until(() => LevelOf(neighbour.Id) == 2, "the new level", 10);
        Assert.Equal(1, LevelOf(User.UserID));
        // The server raises the neighbour without telling the game.
        Server.Ask(server =>
        {
            foreach (var table in server.Floor.Tables) table.Seats.Of(neighbour.Id)?.Level = 3;
            return true;
        });
        CatchUpManager.Instance.Ask();
        Until(() => LevelOf(neighbour.Id) == 3, "the level that was missed", 10);

        static int LevelOf(long player) =>
            Engine.Stage.Current.Root.Find<PokerPlayerView>().Single(seat => seat.Player.UserID == player).LevelMark.Level;
    }

    private static bool IsCalled(int player, string name) => Engine.Stage.Current.Root.Find<PokerPlayerView>()
        .Any(seat => seat.Player.UserID == player && seat.Player.UserName == name && seat.Find<Label>().Any(label => label.Shown == name));

    private static bool IsWorn(ItemData face) =>
        Engine.Stage.Current.Root.Find<Portrait>().Any(one => one.IsActiveInTree && one.Picture == PlayerPictures.Of(0, face.ImageUrl));

    private static bool NoticeOf(string id) =>
        NotificationManager.Instance.GetNotifications().Any(notice => notice.ID.StartsWith(id, StringComparison.Ordinal));

    private void SitDown(int? saloon = null)
    {
        var kind = TournamentManager.Instance.Tournaments.FirstOrDefault(table => table.SaloonId == saloon)
            ?? TournamentManager.Instance.GetRecommendedCashGameTournament()!;
        TableStarter.Instance.StartTournament(new TournamentRequest(kind, kind.MinBuyin));
        Until(static () => Table is PokerGame { Table.Seats.User: { HasCards: true } }, "cards", 30);
    }

    private void UntilTrue(int seconds)
    {
        var faults = "it";
        for (var left = seconds; faults.Length > 0 && left > 0; left--)
        {
            Wait(1);
            faults = OnScreen.FaultsIn(Server.Ledger(User.UserID));
        }
        Assert.Equal("", faults);
    }
}
