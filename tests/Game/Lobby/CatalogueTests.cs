using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Lobby;

namespace Quillfern.Game.Tests.Lobby;

public sealed class CatalogueTests : StageTest
{
    private static TournamentManager Tables => TournamentManager.Instance;

    [Theory]
    [InlineData(2, 5_000_000, "a")]
    [InlineData(3, 99_999, "a")]
    [InlineData(3, 100_000, "b")]
    [InlineData(4, 400_000, "c")]
    [InlineData(3, 400_000, "b")]
    [InlineData(9, 3_000_000, "c")]
    public void The_table_that_suits_the_players_chips_and_level_is_recommended(int level, long chips, string uid)
    {
        UserManager.Instance.Information = new UserInformation { Level = level, Chips = chips };
        Load(Table("a", 1, 0, 100_000), Table("b", 2, 100_000, 400_000), Table("c", 4, 400_000, 2_000_000));
        Assert.Equal(uid, Tables.GetRecommendedCashGameTournament()?.Uid);
    }

    [Theory]
    [InlineData(2, 50_000, "a")]
    [InlineData(3, 50_000, "event")]
    [InlineData(3, 900_000, "b")]
    public void An_event_s_table_is_recommended_to_players_whose_chips_suit_it_but_not_to_beginners(int level, long chips, string uid)
    {
        UserManager.Instance.Information = new UserInformation { Level = level, Chips = chips };
        Load(Table("a", 1, 0, 500_000), Table("event", 1, 0, 100_000).Replace("\"level\"", "\"isGameEvent\":true,\"level\""), Table("b", 1, 500_000, 999_999));
        Assert.Equal(uid, Tables.GetRecommendedCashGameTournament(Tables.Tournaments)?.Uid);
    }

    [Fact]
    public void A_player_who_has_reached_no_table_is_recommended_none()
    {
        UserManager.Instance.Information = new UserInformation { Level = 1 };
        Load(Table("a", 2, 0, 100));
        Assert.Null(Tables.GetRecommendedCashGameTournament());
        Load();
        Assert.Null(Tables.GetRecommendedCashGameTournament());
    }

    [Fact]
    public void Tables_that_can_not_be_read_are_left_out_of_the_catalogue()
    {
        Load(Table("a", 1, 0, 100), """{"uid":"b","saloonId":2,"type":"CASHGAME_SALOON"}""", """{"uid":"c","template":{}}""");
        Assert.Equal("a c", string.Join(' ', Tables.Tournaments));
    }

    [Fact]
    public void Tables_with_more_seats_than_can_be_drawn_are_left_out()
    {
        Load(Seats("a", SaloonTypes.CASH_GAME, 9), Seats("b", SaloonTypes.CASH_GAME, 10), Seats("c", SaloonTypes.BLACKJACK, 5), Seats("d", SaloonTypes.BLACKJACK, 6),
            Seats("e", "bj", 6));
        Assert.Equal("a c", string.Join(' ', Tables.Tournaments));

        static string Seats(string uid, string type, int seats) => $$$"""{"uid":"{{{uid}}}","type":"{{{type}}}","template":{"seatCount":{{{seats}}}}}""";
    }

    [Fact]
    public void A_blackjack_table_with_a_single_stake_names_it()
    {
        Load("""{"uid":"a","type":"BLACKJACK_SALOON","template":{"seatCount":5,"blackjackLevels":[{"value":500}]}}""");
        Assert.Equal((Text.Key("STAKES"), "500"), TableFacts.Stakes(Tables.Tournaments[0]));
    }

    /// <summary>The game can't know the tables of other servers. Wheels need a buy-in.</summary>
    [Theory]
    [InlineData("\"languageKeyName\":\"CASH_TABLE_1\"", "CASHGAME_SALOON", "Copse Corner")]
    [InlineData("\"languageKeyName\":\"CASH_TABLE_99\"", "CASHGAME_SALOON", "The Bridge")]
    [InlineData("\"limitedTime\":false", "CASHGAME_SALOON", "The Bridge")]
    [InlineData("\"startTime\":null", "SPIN_AND_PLAY_SALOON", null)]
    public void Tables_of_other_servers_have_a_name_or_are_left_out(string members, string type, string? shown)
    {
        Load($$$"""{"uid":"a","saloonId":1,"name":"The Bridge","type":"{{{type}}}","template":{"level":1},{{{members}}}}""");
        if (shown is null)
        {
            Assert.Empty(Tables.Tournaments);
            return;
        }
        var lobby = new HubSelector();
        Stage.Root.Add(lobby);
        Stage.Step();
        Assert.Contains(lobby.Find<Label>(), label => label.Shown == shown);
    }

    [Fact]
    public void An_announced_table_opens_when_its_time_has_come_and_is_gone_when_that_is_over()
    {
        UserManager.Instance.Information = new UserInformation { Level = 1 };
        TimeManager.Instance.Init();
        TimeManager.Instance.ServerTime = 198_000;
        Load(Table("a", 1, 0, 100, """, "limitedTime":true,"announcementTime":100,"startTime":200,"endTime":300"""));
        var changes = 0;
        Tables.Changed.Add(() => changes++);
        Wait(1.2f);
        Assert.Equal((TournamentState.AvailableSoon, 0), (Tables.Tournaments[0].State, changes));
        Wait(2);
        Assert.Equal((TournamentState.Open, 1), (Tables.Tournaments[0].State, changes));
        Assert.Single(Tables.GetCurrentActiveTournamentsByType(TournamentType.CashGame));
        Stage.Root.Add(new PopupLayer());
        PopupManager.Instance.Show(new CashGameBuyIn(Tables.Tournaments[0]));
        TimeManager.Instance.ServerTime = 298_000;
        Wait(1);
        Assert.Equal((true, 1), (PopupManager.Instance.IsPopupOpen<StartCashGamePopup>(), changes));
        Wait(2);
        Assert.Equal((false, 2), (PopupManager.Instance.IsPopupOpen<StartCashGamePopup>(), changes));
        Assert.Empty(Tables.GetTournamentsByType(TournamentType.CashGame));
    }

    [Fact]
    public void The_lobbys_cash_card_leads_to_an_open_table_until_the_announced_one_that_suits_the_player_opens()
    {
        UserManager.Instance.Information = new UserInformation { Level = 1 };
        TimeManager.Instance.Init();
        TimeManager.Instance.ServerTime = 198_000;
        Load(
            Table("a", 1, 0, 100, """, "languageKeyName":"CASH_TABLE_1","announcementTime":100,"startTime":200"""),
            Table("b", 1, 100, 900, """, "languageKeyName":"CASH_TABLE_2" """));
        var lobby = new HubSelector();
        Stage.Root.Add(lobby);
        Stage.Step();
        Assert.Equal((true, "Mill Bank"), Card());
        Wait(3);
        Assert.Equal((true, "Copse Corner"), Card());

        (bool IsOpen, string? Name) Card() => (lobby.Find<Button>().Any(static button => button.Name == "PlayButton"),
            lobby.Find<Label>().Select(static label => label.Shown).FirstOrDefault(static name => name is "Copse Corner" or "Mill Bank"));
    }

    [Fact]
    public void Every_table_in_maintenance_stays_marked_as_such()
    {
        UserManager.Instance.Information = new UserInformation { Level = 1 };
        Load(Table("a", 1, 0, 100), Table("b", 1, 0, 100).Replace("\"saloonId\":1", "\"saloonId\":2"));
        Tables.TakeStates([new() { LocationId = 1, State = LocationState.MAINTENANCE }]);
        Tables.TakeStates([new() { LocationId = 2, State = LocationState.MAINTENANCE }]);
        Assert.All(Tables.Tournaments, static table => Assert.Equal(TournamentState.Maintenance, table.State));
    }

    [Fact]
    public void The_lobbys_cards_follow_the_purse_as_soon_as_no_popup_is_open()
    {
        UserManager.Instance.Information = new UserInformation { Level = 9, Chips = 5_000 };
        Load(
            Table("a", 1, 0, 100_000, """, "languageKeyName":"CASH_TABLE_1" """),
            Table("b", 1, 100_000, 900_000, """, "languageKeyName":"CASH_TABLE_2" """),
            Cup("SIT_AND_GO_2", 5_000),
            Cup("SIT_AND_GO_3", 600_000),
            """
            {"uid":"w","saloonId":3,"type":"SPIN_AND_PLAY_SALOON",
             "template":{"level":1,"spinAndPlaySubConfig":[{"buyin":2000,"maxPrize":10000},{"buyin":250000,"maxPrize":1000000}]}}
            """);
        var lobby = new HubSelector();
        Stage.Root.Add(lobby);
        Stage.Root.Add(new PopupLayer());
        Stage.Step();
        Assert.Empty(Missing("Copse Corner", "Copper Acorn", "2,000"));

        _ = SceneLoadManager.Instance;
        LoadEvents.OnMainFadeOutCompleted.Raise();
        PopupManager.Instance.ShowMessage("You have won", "");
        UserManager.Instance.Information.Chips = 800_000;
        Wait(1);
        Assert.Empty(Missing("Copse Corner", "Copper Acorn", "2,000"));
        // News of the tables draw the cards again, but the same tables stay on top.
        Tables.Changed.Raise();
        PopupManager.Instance.Top!.Hide();
        Wait(1);
        Assert.Empty(Missing("Mill Bank", "Night Owl", "250,000"));

        // The player has chosen another cup, which stays, even if news of the tables arrive before its card has turned.
        lobby.Find<Pressable>().Single(static arrow => arrow.Name == "CardBefore").Press();
        Tables.Changed.Raise();
        Wait(1);
        UserManager.Instance.Information.Chips = 850_000;
        Wait(1);
        Assert.Empty(Missing("Mill Bank", "Copper Acorn", "250,000"));

        IEnumerable<string> Missing(params string[] words) => words.Except(lobby.Find<Label>().Select(static label => label.Shown));

        static string Cup(string name, long buyIn) => $$"""
            {"uid":"{{name}}","saloonId":2,"type":"SIT_N_GO_TOURNAMENT_SALOON","languageKeyName":"{{name}}",
             "template":{"level":1,"minBuyInValue":{{buyIn}},"maxBuyInValue":{{buyIn}} } }
            """;
    }

    private static string Table(string uid, int level, long low, long high, string more = "") =>
        $$"""{"uid":"{{uid}}","saloonId":1,"type":"CASHGAME_SALOON","template":{"level":{{level}},"playNowBrLow":{{low}},"playNowBrHigh":{{high}}}{{more}}}""";

    private static void Load(params string[] tables) => Tables.Init(new TournamentsData(HttpRecord.Read<RegionData>(JsonText.Parse(
        $$"""{"regionList":[{"areas":[{"areaLocations":[{{string.Join(',', tables)}}]}]}]}"""))));
}
