using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Levels;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Lobby;

namespace Quillfern.GameBase.Lobby.Hub;

/// <summary>Exhibits of the lobby, on a normal evening and with problems.</summary>
public static class LobbyExhibits
{
    private const string CASH =
        """
        {"uid":"a","saloonId":1,"languageKeyName":"CASH_TABLE_3","type":"CASHGAME_SALOON","template":{"worldTemplateId":1,"level":1,"seatCount":9,
         "minBuyInValue":20000,"maxBuyInValue":200000,"blindLevels":[{"smallBlind":500,"bigBlind":1000}],"maxTablesForMultitable":4,"xpMultiplier":2,
         "lpMultiplier":2}}
        """;

    private const string CUPS =
        """
        {"uid":"b","saloonId":2,"languageKeyName":"SIT_AND_GO_1","type":"SIT_N_GO_TOURNAMENT_SALOON",
         "template":{"worldTemplateId":2,"level":1,"seatCount":5,"minBuyInValue":10000,"prizeDistribution":[32000,13000]}},
        {"uid":"c","saloonId":3,"languageKeyName":"SPIN_AND_PLAY_1","type":"SPIN_AND_PLAY_SALOON",
         "template":{"worldTemplateId":3,"level":1,"seatCount":3,"spinAndPlaySubConfig":[{"buyin":2000,"maxPrize":2000000}]}}
        """;

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("LobbyHub", static () => With([]),
            new ExhibitState("Winter", LetSnow),
            new ExhibitState("No tables", static _ => Offer("")),
            new ExhibitState("Cash only", static _ => Offer(CASH)),
            new ExhibitState("Cups only", static _ => Offer(CUPS)),
            new ExhibitState("Cash locked", static _ => Offer($"{CASH.Replace("\"level\":1", "\"level\":60")},{CUPS}")),
            new ExhibitState("Maintenance", static _ => Offer($"{CASH},{CUPS}", """{"locationId":1,"state":"MAINTENANCE"}""")),
            new ExhibitState("Coming soon", static _ => Offer($"{CASH},{CUPS}",
                string.Join(',', ((int[])[1, 2, 3]).Select(static location => $$"""{"locationId":{{location}},"state":"COMING_SOON"}""")))),
            new ExhibitState("Locked", static _ => Offer($"{CASH},{CUPS.Replace("\"level\":1", "\"level\":60,\"unlockPrice\":150")}")),
            new ExhibitState("Unlocking", static _ => TournamentManager.Instance.UnlockedTournamentsDuringGameplay.Add(
                TournamentManager.Instance.GetTournamentsByType(TournamentType.SitNGo).First())),
            new ExhibitState("Pictures late", static node => node.AddComponent(new RunOnStart(() =>
            {
                foreach (var feature in node.Find<HubFeature>()) feature.Show(new TaskCompletionSource<Picture?>().Task);
            }))),
            new ExhibitState("Beginner", static _ =>
            {
                var user = UserManager.Instance.Information = new UserInformation { UserID = 1, Level = 1, Chips = 50_000, HalvestraMoney = 100 };
                user.SetExperience(0);
            }),
            new ExhibitState("Royal poker", static _ => ShowRoyalPoker()),
            new ExhibitState("Rich", static _ =>
                (UserManager.Instance.Information.Chips, UserManager.Instance.Information.HalvestraMoney) = (912_345_678_901, 12_345_678)),
            Later("Reward", static popups =>
                popups.Show(new Reward(RewardType.Chips, Text.Key("VAULT_REWARD"), 25_000, Wallet.Instance.Hold(25_000))
                {
                    Note = Text.Key("LEAGUE_ADDS_X", ("LEAGUE", Text.Key("LEAGUE_0_RANK", ("RANKINDEX", "II"))), ("PERCENT", "10%")),
                })),
            Later("New level", static popups => popups.Show(new LevelUp(27, 50_000))),
            Later("Choosing", static popups => popups.Show(new CashGameChoice()))),
    ];

    /// <summary>Makes the lobby on a normal evening, with these places around it.</summary>
    public static Node With(IReadOnlyList<BaseHUDButton> places)
    {
        LevelManager.Instance.ProcessLevelData([new LevelData(1, 100, []), new LevelData(27, 5_000, []), new LevelData(28, 6_000, [])]);
        Wallet.Instance.Reset();
        var user = UserManager.Instance.Information = new UserInformation { UserID = 0, Level = 27, Chips = 1_284_350, HalvestraMoney = 4_620 };
        user.SetExperience(3_400);
        NewPlaces.Reset();
        Offer($"{CASH},{CUPS}");
        return new Node { Stretch = 0, Content = { new LobbyHub(places), new PopupLayer { Layer = UiLayers.Popups } } };
    }

    /// <summary>Builds the lobby again on a day on which the first screens lie in snow.</summary>
    private static void LetSnow(Node lobby)
    {
        StartScreenSchedule.Update([new() { Theme = StartScreens.WINTER, EndTime = long.MaxValue }]);
        foreach (var old in lobby.Children.ToArray()) old.DestroyNow();
        lobby.Add(With([]));
        StartScreenSchedule.Update([]);
    }

    /// <summary>Replaces a table by the one of the event.</summary>
    public static void ShowRoyalPoker()
    {
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        var data = new GameEventsResult();
        data.Events[GameEventKinds.ROYAL_POKER] = [new() { StartDate = now - 60, EndDate = now + 50_000, Original = 8, Replacement = 9 }];
        GameEventsManager.Instance.Apply(data);
        var usual = CASH.Replace("\"saloonId\":1", "\"saloonId\":8");
        Offer($"{usual},{CUPS},{CASH.Replace("\"saloonId\":1", "\"saloonId\":9").Replace("CASH_TABLE_3", "EVENT_TABLE_1103").Replace("\"level\":1", "\"level\":1,\"isGameEvent\":true")}");
    }

    public static void Offer(string tables = CASH, string states = "") =>
        TournamentManager.Instance.Init(new TournamentsData(HttpRecord.Read<RegionData>(JsonText.Parse(
        $$"""{"locationStates":[{{states}}],"regionList":[{"areas":[{"areaLocations":[{{tables}}]}]}]}"""))));

    private static ExhibitState Later(string name, Action<PopupLayer> show) =>
        new(name, node => node.AddComponent(new RunOnStart(() => show((PopupLayer)node.Children[1]))));
}
