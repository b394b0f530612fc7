using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Tests.Items;

public sealed class ChestTests : GameTest
{
    private const int CHEST = ItemIds.DIAMOND_CHEST;

    private static bool IsShown => PopupManager.Instance.IsPopupOpen<ChestRewardPopup>();

    [Fact]
    public void The_contents_of_a_chest_belong_to_the_player_at_once_but_are_counted_after_they_are_shown()
    {
        Begin(chests: 3);
        var before = Wallet.Instance.ShownChips;
        Open();
        Until(() => IsShown, "the chest", 5);
        Assert.Equal(before, Wallet.Instance.ShownChips);
        AssertAgreed(chests: 2);

        // The game is killed while the rewards are shown.
        StartGame();
        UntilLobby();
        AssertAgreed(chests: 2);
        Assert.Equal(Wallet.Instance.Chips, Wallet.Instance.ShownChips);

        Open();
        Until(() => IsShown, "the chest", 5);
        Until(() => Reachable("CloseButton") is not null, "the end of the show", 30);
        var pack = InventoryManager.Instance.InventoryList.First(static item => item.Type == ItemTypes.CARD_PACK).ItemId;
        Assert.Equal(InventoryManager.Instance.GetInventoryAmount(pack) - 1, InventoryManager.Instance.GetShownAmount(pack));
        Click("CloseButton");
        Until(() => Wallet.Instance.ShownChips == Wallet.Instance.Chips, "the counter", 10);
        Until(() => InventoryManager.Instance.GetInventoryAmount(pack) == InventoryManager.Instance.GetShownAmount(pack), "the pack at its place", 10);
        AssertAgreed(chests: 1);
    }

    [Fact]
    public void What_was_in_a_chest_appears_on_the_shelf_only_when_the_open_chest_covers_it()
    {
        Begin(chests: 2);
        Open();
        Until(() => IsShown, "the chest", 5);
        var pack = InventoryManager.ShownFor(InventoryManager.Instance.InventoryList.First(static item => item.Type == ItemTypes.CARD_PACK));
        Assert.False(IsOnShelf());
        Until(IsOnShelf, "the pack on the shelf", 5);

        // Packs have a place on the shelf even if the player has none of them. The first text there is their number.
        bool IsOnShelf() => Stage.Root.Find<InventoryPopup>().Single().Find(pack.LanguageKeyName)?.Find<Label>().First().Shown is not (null or "0");
    }

    [Fact, AlsoOtherServer]
    public void Quick_presses_do_not_close_a_chest_before_its_contents_are_shown()
    {
        Begin(chests: 1);
        Open();
        Until(() =>
        {
            PopupManager.Instance.Top?.Dismiss();
            return Stage.Root.Find("ChestShow")?.Parent?.Find("CloseButton") is not null;
        }, "all that was in it", 10);
        for (var i = 0; i < 10; i++)
        {
            PopupManager.Instance.Top?.Dismiss();
            Wait(0.03f);
        }
        Assert.True(IsShown);
        Wait(0.5f);
        PopupManager.Instance.Top?.Dismiss();
        Assert.False(IsShown);
    }

    [Fact]
    public void Each_metal_of_a_club_chest_has_its_own_sound()
    {
        StartGame();
        SignIn();
        foreach (var (size, sound) in (ReadOnlySpan<(int, string)>)
            [(0, SoundNames.NORMAL_CHEST_OPENING), (12, SoundNames.GOLDEN_CHEST_OPENING), (30, SoundNames.DIAMOND_CHEST_OPENING)])
        {
            PopupManager.Instance.Show(OpenedChest.With(ItemManager.Instance.GetItemData(ItemIds.CLUB_CHESTS + size)!, []));
            Until(() => SoundManager.Instance.IsPlaying(sound), sound, 5);
            PopupManager.Instance.Hide<ChestRewardPopup>();
        }
    }

    [Fact]
    public void The_inside_of_a_chest_is_prepared_before_the_chest_opens()
    {
        StartGame();
        SignIn();
        PopupManager.Instance.Show(OpenedChest.With(ItemManager.Instance.GetItemData(CHEST)!, []));
        Wait(0.1f);
        Assert.Superset(new HashSet<string> { "chest/back_diamond", "chest/hoard" }, Host.Prepared);
    }

    [Fact]
    public void A_chest_with_unknown_items_shows_a_message()
    {
        Begin(chests: 1);
        Server.Switch("""{"switch":"answer","path":"item/open-chest","set":{"/rewards":[{"type":"item","value":999999,"amount":1}]}}""");
        Open();
        Until(() => Shows("so new that we can't show it yet"), "a word about it", 30);
        Click("CloseButton");
        AssertAgreed(chests: 0);
    }

    [Fact]
    public void Chips_from_a_chest_opened_at_a_table_are_counted()
    {
        Begin(chests: 1);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayButton");
        Until(() => PopupManager.Instance.TableOnScreen is not null, "the table", 20);
        _ = InventoryManager.Instance.OpenChest(ItemManager.Instance.GetItemData(CHEST)!);
        Until(() => IsShown, "the chest", 10);
        PopupManager.Instance.Hide<ChestRewardPopup>();
        Until(() => Wallet.Instance.ShownChips == Wallet.Instance.Chips, "the chips on the counter", 5);
    }

    [Fact]
    public void Chips_from_a_chest_are_counted_when_the_scene_changes_while_it_is_open()
    {
        Begin(chests: 2);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        _ = InventoryManager.Instance.OpenChest(ItemManager.Instance.GetItemData(CHEST)!);
        Until(() => IsShown, "the chest", 10);
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First();
        TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
        Until(() => PopupManager.Instance.TableOnScreen is not null, "the table", 20);
        Until(() => Wallet.Instance.ShownChips == Wallet.Instance.Chips, "the chips on the counter", 5);
        _ = InventoryManager.Instance.OpenChest(ItemManager.Instance.GetItemData(CHEST)!);
        Until(() => IsShown, "the second chest", 10);
        _ = GamesController.Instance.Active!.LeaveAtOnce();
        Until(() => Stage.Scenes.Current == SceneNames.MAIN_SCENE, "the lobby", 20);
        Until(() => Wallet.Instance.ShownChips == Wallet.Instance.Chips, "the chips on the counter", 5);
    }

    [Fact]
    public void Chips_from_a_chest_that_waits_behind_a_smaller_one_are_counted_when_the_players_turn_closes_both()
    {
        StartGame();
        SignIn();
        var chest = ItemManager.Instance.GetItemData(CHEST)!;
        PopupManager.Instance.Show(OpenedChest.With(chest, [Prize.Chips(1)]));
        PopupManager.Instance.Show(OpenedChest.With(chest, [Prize.Chips(20), Prize.Chips(300)]));
        Assert.Equal(Wallet.Instance.Chips - 321, Wallet.Instance.ShownChips);
        Until(() => Reachable("CloseButton") is not null, "the end of the first show", 30);
        PopupManager.Instance.UncoverTable();
        Assert.Equal(Wallet.Instance.Chips, Wallet.Instance.ShownChips);
        Until(() => IsShown, "the second chest", 10);
    }

    [Fact]
    public void A_refused_or_late_opening_costs_no_chest_and_does_not_block_the_next_one()
    {
        Begin(chests: 3);
        Server.Switch("""{"switch":"error","path":"item/open-chest","messageCode":402,"times":1}""");
        Open();
        Until(() => PopupManager.Instance.IsPopupOpen<ErrorMessagePopup>(), "the refusal", 5);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        AssertAgreed(chests: 3);

        Server.Switch("""{"switch":"hold","path":"item/open-chest","times":1}""");
        Open();
        // Neither a second press nor a request by a feature may open another chest in the meantime.
        Reachable("UseButton")?.Press();
        Wait(1);
        _ = InventoryManager.Instance.OpenChest(ItemManager.Instance.GetItemData(CHEST)!);
        Server.Switch("""{"switch":"release","path":"item/open-chest"}""");
        Until(() => IsShown, "the chest", 5);
        Wait(1);
        AssertAgreed(chests: 2);
    }

    [Fact]
    public void After_the_last_chest_of_a_kind_the_next_kind_is_selected()
    {
        Begin(chests: 1);
        Give(ItemIds.LEAGUE_CHESTS, 2);
        Give(ItemIds.VAULT_KEY, 1);
        Until(() => InventoryManager.Instance.InventoryList.Count == 3, "all three", 5);
        Open();
        Until(() => IsShown, "the chest", 5);
        PopupManager.Instance.Hide<ChestRewardPopup>();
        Until(() => Reachable("UseButton") is not null, "the cupboard", 5);
        Assert.True(Shows("League chest"));
        Click("UseButton");
        Until(() => IsShown, "the next chest", 5);
        Assert.Equal(1, InventoryManager.Instance.GetInventoryAmount(ItemIds.LEAGUE_CHESTS));

        StartGame();
        UntilLobby();
        Assert.False(InventoryManager.Instance.IsItemOwned(CHEST));
    }

    private void Begin(int chests)
    {
        StartGame();
        SignIn();
        Give(CHEST, chests);
        Until(() => InventoryManager.Instance.GetInventoryAmount(CHEST) == chests, "the chests", 5);
    }

    private void Give(int item, int amount) => Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{item}},"amount":{{amount}}}""");

    /// <summary>Opens a diamond chest from Belongings, by clicks.</summary>
    private void Open()
    {
        if (!PopupManager.Instance.IsPopupOpen<InventoryPopup>())
        {
            Click("MenuButton");
            Click("inventory");
        }
        Click("CHEST_DIAMOND");
        Click("UseButton");
    }

    /// <summary>Checks that server and client agree on everything that the player owns.</summary>
    private void AssertAgreed(int chests)
    {
        var player = (int)User.UserID;
        var balance = Server.Ask(game => game.Purse.Of(player));
        Assert.Equal((balance.Chips, balance.BoardMoney), (Wallet.Instance.Chips, User.HalvestraMoney));
        Assert.Equal(chests, Server.Ask(game => game.Features.Get<Quillfern.Server.Items.ItemsFeature>()!.AmountOf(player, CHEST)));
        Assert.Equal(chests, InventoryManager.Instance.GetInventoryAmount(CHEST));
    }
}
