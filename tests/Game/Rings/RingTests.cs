using Quillfern.Engine;
using Quillfern.Game.Cups;
using Quillfern.Game.Items;
using Quillfern.Game.Leagues;
using Quillfern.Game.Profiles;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Tests.Rings;

public sealed class RingTests : GameTest
{
    /// <param name="quits">Whether the player closes the game without closing the profile.</param>
    [Theory, AlsoOtherServer]
    [InlineData(false)]
    [InlineData(true)]
    public void The_last_ring_put_on_in_the_profile_stays_on_the_hand(bool quits)
    {
        StartGame();
        SignIn();
        GiveRings();
        Click("ProfileHUDButton");
        Until(() => Stage.Root.Find<OptionsSlider>().Any(), "the pages", 5);
        Stage.Root.Find<OptionsSlider>().Single().SetAsSelected(1);
        PutOn("RING_LANTERN");
        PutOn("RING_ACORN");
        Assert.Equal(8002, RingManager.Instance.Worn);
        if (quits)
        {
            Stage.Quit();
            Until(() => Stage.IsQuitting, "the end of the game", 5);
        }
        else
        {
            Click("CloseButton");
            Until(() => !PopupManager.Instance.IsPopupOpen<ProfilePopup>());
            // The request is sent when the profile closes. Its answer takes real time, however fast game time passes.
            Until(() => ExternalCommunicationManager.Instance.IsBusy);
            Until(() => !ExternalCommunicationManager.Instance.IsBusy);
        }

        StartGame();
        UntilLobby();
        Assert.Equal(8002, RingManager.Instance.Worn);

        void PutOn(string ring)
        {
            Until(() => Reachable(ring) is not null, "the ring", 5);
            Click(ring);
            Click("PutOnButton");
            Until(() => !PopupManager.Instance.IsPopupOpen<RingEquipPopup>(), "it on the hand", 5);
        }
    }

    [Fact]
    public void A_ticket_is_heard_only_when_its_banner_appears()
    {
        StartGame();
        SignIn();
        PopupManager.Instance.Show(Reward.Of(Prize.Chips(1_000), "A new level"));
        TournamentAchievementManager.Celebrate(ItemManager.Instance.GetItemData(ItemIds.ACORN_TICKET)!);
        Until(() =>
        {
            var hasCome = Shows("Ticket won!");
            Assert.True(hasCome || !SoundManager.Instance.IsPlaying(SoundNames.WIN_RING));
            return hasCome;
        }, "the ticket", 20);
        Until(static () => SoundManager.Instance.IsPlaying(SoundNames.WIN_RING), "its fanfare", 1);
    }

    [Fact]
    public void A_ring_put_on_before_the_last_one_was_answered_stays_on_the_hand()
    {
        StartGame();
        SignIn();
        GiveRings();
        Server.Switch("""{"switch":"hold","path":"item/use-item","times":1}""");
        foreach (var item in (int[])[8001, 8002])
        {
            RingManager.Instance.Offer(ItemManager.Instance.GetItemData(item)!);
            Click("PutOnButton");
            Until(() => !PopupManager.Instance.IsPopupOpen<RingEquipPopup>(), "it on the hand", 5);
        }
        Server.Switch("""{"switch":"release","path":"item/use-item"}""");
        Until(() => !InventoryManager.Instance.IsOpeningItem, "the first answer", 10);
        Wait(0.1f);
        Until(() => !InventoryManager.Instance.IsOpeningItem, "the second answer", 10);
        Assert.Equal(8002, RingManager.Instance.Worn);

        StartGame();
        UntilLobby();
        Assert.Equal(8002, RingManager.Instance.Worn);
    }

    [Fact]
    public void The_first_of_several_new_rings_is_put_on_and_one_that_is_won_again_is_not()
    {
        StartGame();
        SignIn();
        foreach (var ring in (int[])[8001, 8002]) Win(ring);
        StartGame();
        UntilLobby();
        Until(() => Shows("On your hand"), "the first ring", 20);
        Click("AllRingsButton");
        Until(() => Reachable("RING_ACORN") is not null, "all rings", 5);
        Click("CloseButton");
        Until(() => Reachable("PutOnButton") is { Interactable: true }, "the second ring", 10);

        Win(8002);
        StartGame();
        UntilLobby();
        Until(() => Shows("Won 2 times"), "the second ring again", 20);
        Assert.Equal(8001, RingManager.Instance.Worn);
        Until(() => Reachable("PutOnButton") is not null, "the button to put it on", 5);

        void Win(int ring) => Server.Switch($$"""{"switch":"cups","userId":{{User.UserID}},"ring":{{ring}},"won":10}""");
    }

    [Fact, AlsoOtherServer]
    public void A_ring_is_put_on_even_if_the_server_lists_chips_and_a_ticket_before_it()
    {
        StartGame();
        SignIn();
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.SitNGo).First();
        var ring = TournamentAchievementManager.Instance.GetProgressByTournament(table)!;
        var won = TournamentAchievementManager.Instance.GetItemByTournament(table)!.ItemId;
        Server.Switch($$"""{"switch":"cups","userId":{{User.UserID}},"ring":{{won}},"won":10}""");
        ring.Progress = ring.Levels[0].Target;
        ring.Levels[0].Rewards = [Prize.Chips(500), .. ring.Levels[0].Rewards];
        var ticket = new AchievementData
        {
            AchievementId = 1,
            Type = MissionTypes.TICKET,
            Locations = ring.Locations,
            Levels = [new() { Target = 3, Rewards = [Prize.Item(ItemIds.ACORN_TICKET)] }],
        };
        Server.Switch($$"""
            {"switch":"answer","path":"config/get-game-data",
             "set":{"/achievementList":{{new RingProgressResult { Rings = [ticket, ring] }.ToJson()["achievementList"]!.ToJsonString()}}} }
            """);
        StartGame();
        UntilLobby();
        Until(() => Shows("On your hand"), "the ring", 20);
        Assert.Equal(won, RingManager.Instance.Worn);
        Assert.Equal(won, TournamentAchievementManager.Instance.GetItemByTournament(table)!.ItemId);
    }

    [Fact]
    public void The_next_gem_is_known_before_it_is_won()
    {
        StartGame();
        SignIn();
        var ring = ItemManager.Instance.GetItemData(8001)!;
        var steps = RingManager.Instance.StepsOf(ring);
        Assert.Equal((steps[1].Tier, 1), RingManager.Instance.NextGemOf(ring, steps[1].From - 1));
        Assert.Equal((steps[2].Tier, steps[2].From - steps[1].From), RingManager.Instance.NextGemOf(ring, steps[1].From));
        Assert.Null(RingManager.Instance.NextGemOf(ring, steps[^1].From));
    }

    [Fact]
    public void A_ring_that_another_player_puts_on_is_shown_at_once()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"bots","perTable":0}""");
        Until(() => SocialLayerManager.Instance.IsUserConnectedToZone, "the line", 10);
        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"give","userId":{{bo.Id}},"itemId":8003,"amount":1}""");
        var game = bo.Sit();
        TableStarter.Instance.StartTournament(
            new TournamentRequest(TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001), 10_000, $"{game}"));
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
        Assert.Empty(Stage.Root.Find<RingView>());

        Assert.True(bo.Ask(new UseItem { ItemIds = [8003] }).Result);
        Until(() => Stage.Root.Find<RingView>().Any(), "his ring", 5);
    }

    [Fact]
    public void A_ring_that_was_never_won_tells_which_table_gives_it()
    {
        StartGame();
        SignIn();
        Click("ProfileHUDButton");
        Until(() => Stage.Root.Find<OptionsSlider>().Any(), "the pages", 5);
        Stage.Root.Find<OptionsSlider>().Single().SetAsSelected(1);
        Click("RING_ROSE");
        Until(() => Shows("Rose Garden") && Shows("0 / 10"), "where it comes from", 5);
        Assert.False(PopupManager.Instance.IsPopupOpen<RingEquipPopup>());

        // After each hand, for example, the profile is redrawn. The player can read on, and the page doesn't fade in again.
        var page = Page();
        LeagueEvents.OnDataProcessed.Raise();
        Wait(0.5f);
        Assert.True(Shows("Rose Garden"));
        Key(Engine.Input.Key.Escape);
        Until(() => page.IsDestroyed, "the new page", 5);
        Assert.Equal(1, Page().Alpha);

        // A ring lies in the grid of a tray, which is the page's content.
        Node Page() => Stage.Root.Find("RING_ROSE")!.Parent!.Parent!.Parent!;
    }

    [Fact]
    public void The_window_of_a_cup_counts_a_new_ring_and_leads_to_its_gems()
    {
        StartGame();
        SignIn();
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.SitNGo).First();
        PopupManager.Instance.Show(new CupOffer(table));
        Wait(1);
        PopupManager.Instance.Hide<TipPopup>();
        Until(() => Reachable("RingInfo") is not null, "the window", 5);
        // As at the poker party, the table's next ring is another one.
        TournamentAchievementManager.Instance.GetProgressByTournament(table)!.Levels[0].Rewards = [Prize.Item(8002)];
        Server.Switch("""{"switch":"give","userId":1001,"itemId":8001,"amount":3}""");
        Until(() => Shows("3×"), "the rings", 10);
        Click("RingInfo");
        Until(() => Shows("Win it 2 more times for a diamond."), "the gems", 5);
        // Escape is ignored for a moment after Mr Halvestra has spoken.
        Wait(1);
        Key(Engine.Input.Key.Escape);
        Until(() => Reachable("RingInfo") is not null, "the window again", 5);
    }

    [Fact]
    public void A_ring_that_the_player_has_never_won_shows_its_gems_but_cannot_be_put_on()
    {
        StartGame();
        SignIn();
        PopupManager.Instance.Show(new CupOffer(TournamentManager.Instance.GetTournamentsByType(TournamentType.SitNGo).First()));
        Wait(1);
        PopupManager.Instance.Hide<TipPopup>();
        Until(() => Reachable("RingInfo") is not null, "the window", 5);
        Click("RingInfo");
        Until(() => Shows("20 wins"), "the gems", 5);
        Assert.True(Shows("Not won yet"));
        Assert.Null(Reachable("PutOnButton"));
    }

    [Fact]
    public void The_number_of_a_ring_that_is_won_again_goes_up_while_the_player_watches()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"give","userId":1001,"itemId":8001,"amount":2}""");
        var ring = ItemManager.Instance.GetItemData(8001)!;
        Until(() => InventoryManager.Instance.GetInventoryAmount(ring) == 2, "the rings", 10);
        RingManager.Instance.Offer(ring);
        Until(() => Shows("Won once"), "the old number", 5);
        Until(() => Shows("Won 2 times"), "the new number", 5);
        // It doesn't go up again when the player has read what the ring is for.
        var counted = Stage.Root.Find<RingEquipPopup>().Single().Find<RingView>().Single();
        Click("HelpButton");
        PopupManager.Instance.Hide<TipPopup>();
        Wait(1);
        Assert.False(counted.IsDestroyed);
        PopupManager.Instance.Hide<RingEquipPopup>();

        // The player doesn't wait for the new number.
        RingManager.Instance.Offer(ring);
        Click("PutOnButton");
        Assert.True(Shows("Won once"));
        Until(() => !PopupManager.Instance.IsPopupOpen<RingEquipPopup>(), "it on the hand", 5);
    }

    /// <summary>Gives the player three rings, one after the other. Each is put on, since it is new.</summary>
    private void GiveRings()
    {
        foreach (var ring in (int[])[8001, 8002, 8003])
        {
            Server.Switch($$"""{"switch":"give","userId":1001,"itemId":{{ring}},"amount":1}""");
            Until(() => RingManager.Instance.Worn == ring && !InventoryManager.Instance.IsOpeningItem, "the ring on the hand", 10);
        }
    }
}
