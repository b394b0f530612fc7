using Quillfern.Game.Adverts;
using Quillfern.Game.Missions;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Adverts;

public sealed class AdvertTests : GameTest
{
    private static MissionController Daily => MissionCollectionManager.Instance.Daily;

    [Fact]
    public void An_advert_is_offered_when_one_is_ready_and_counts_only_when_it_was_watched_to_its_end()
    {
        var service = new Service { Pays = { ["rewarded-3"] = 0.5, ["rewarded-1"] = 2 } };
        Begin(service);
        Until(static () => AdsController.Instance.HasAds(AdPlacement.RollingOffer), "an advert", 30);
        Until(() => service.Loaded.Contains("rewarded-1"), "the last unit", 30);
        Assert.Equal("rewarded-5", service.Loaded[0]);
        // The server has switched off adverts in the calendar.
        Assert.False(AdsController.Instance.HasAds(AdPlacement.Calendar));

        var (first, second) = (AdsController.Instance.ShowAdAsync(AdPlacement.RollingOffer), AdsController.Instance.ShowAdAsync(AdPlacement.RollingOffer));
        Assert.Equal(["rewarded-1"], service.Shown);
        service.Watched.SetResult(false);
        Until(() => first.IsCompleted && second.IsCompleted, 30);
        Assert.Equal((false, false), (Now(first), Now(second)));
        service.Watched = new();
        service.Watched.SetResult(true);
        Until(static () => AdsController.Instance.HasAds(AdPlacement.RollingOffer), "another advert", 30);
        var third = AdsController.Instance.ShowAdAsync(AdPlacement.RollingOffer);
        Until(() => third.IsCompleted, 30);
        Assert.True(Now(third));
    }

    [Fact]
    public void A_mission_for_an_advert_is_on_the_board_while_there_is_one_and_is_claimed_when_it_was_watched_to_its_end()
    {
        Server.Switch("""{"switch":"answer","path":"daily-mission/get-list","set":{"/missions/1/missionType":"adMission"}}""");
        var service = new Service();
        Begin(service);
        Assert.Equal(8, Daily.Missions.Count);
        Click("MissionsButton");
        service.Pays["rewarded-3"] = 0.5;
        service.Watched.SetResult(false);
        Click("WatchButton");
        Until(() => Daily.Missions.Count == 8, "the board without the mission", 10);

        service.Watched = new();
        Until(() => Daily.Missions.Count == 9, "another advert", 30);
        var mission = Daily.Missions.Single(static mission => mission.IsAdvert);
        // This server knows the mission as an ordinary one, and pays only if it is done.
        Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{mission.MissionId}},"value":{{mission.Target}}}""");
        Click("WatchButton");
        // Meanwhile, the next advert is loaded.
        Wait(6);
        Assert.False(mission.IsClaimed);
        service.Watched.SetResult(true);
        Until(() => mission.IsClaimed && ShowsKey("COMPLETED"), "the tick on the board", 10);
        Assert.True(Daily.Achievement!.Progress > 0);
    }

    [Fact]
    public void Without_a_working_advert_service_no_adverts_are_offered()
    {
        Begin(new Service { IsAway = true, Pays = { ["rewarded-3"] = 0.5 } });
        Wait(1);
        Assert.False(AdsController.Instance.HasAds(AdPlacement.RollingOffer));
    }

    [Fact]
    public void The_advert_service_gets_the_players_consent_first_and_every_change_of_it()
    {
        var service = new Service { Pays = { ["rewarded-3"] = 0.5 } };
        Server.Switch("""
            {"switch":"answer","path":"config/get-config","set":{"/gameConfig/showAdsPopupOnBoot":true,"/gameConfig/showAdsPopupInSettings":true}}
            """);
        AdsController.Service = service;
        StartGame();
        SignIn();
        Assert.Empty(service.Loaded);
        Click("YesButton");
        Until(() => service.Consent.Count == 1, "their answer", 30);
        StartGame();
        UntilLobby();
        Until(() => service.Consent.Count == 2, "their answer of last time", 30);
        PopupManager.Instance.Show<SettingsPopup>();
        Click("ADS_PRIVACY");
        Click("NoButton");
        Assert.Equal([true, true, false], service.Consent);
        Assert.Equal($"{User.UserID}", service.User);
    }

    public override void Dispose()
    {
        AdsController.Service = null;
        base.Dispose();
    }

    private void Begin(Service service)
    {
        Server.Switch("""
            {"switch":"answer","path":"config/get-config","set":{"/dataPairList/ADS_SETTINGS":
             "{\"AllowAds\":true,\"AdsSettings\":{\"DailyMission\":true,\"RollingOffer\":true,\"Calendar\":false},\"AdsAvailabilityPercentage\":{\"DailyMission\":100,\"RollingOffer\":100,\"Calendar\":100}}"}}
            """);
        AdsController.Service = service;
        StartGame();
        SignIn();
    }

    private static T Now<T>(Task<T> asked) => asked.IsCompletedSuccessfully ? asked.Result : throw new InvalidOperationException("There is no answer yet.");

    private sealed class Service : IAdsSdk
    {
        public bool IsAway { get; init; }
        public Dictionary<string, double> Pays { get; } = [];
        public List<string> Loaded { get; } = [];
        public List<string> Shown { get; } = [];
        public List<bool> Consent { get; } = [];
        public string User { get; private set; } = "";
        public TaskCompletionSource<bool> Watched { get; set; } = new();

        public Task Start() => IsAway ? new TaskCompletionSource().Task : Task.CompletedTask;
        public void SetUserId(string id) => User = id;
        public void SetHasUserConsent(bool hasConsent) => Consent.Add(hasConsent);

        public Task<LoadedAd?> Load(AdUnit unit)
        {
            Loaded.Add(unit.Id);
            return Task.FromResult(Pays.TryGetValue(unit.Id, out var pays) ? new LoadedAd(pays, "network") : null);
        }

        public Task<bool> Show(AdUnit unit, string placement)
        {
            Shown.Add(unit.Id);
            return Watched.Task;
        }
    }
}
