using System.Globalization;
using Quillfern.Engine.Ui;
using Quillfern.Game.Cups;
using Quillfern.Game.GiftCalendar;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.Game.Notices;
using Quillfern.Game.Vault;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Items;

namespace Quillfern.Game.Tests.Items;

public sealed class InventoryTests : GameTest
{
    private static InventoryManager Inventory => InventoryManager.Instance;

    private static IEnumerable<int> Owned => Inventory.InventoryList.Select(static item => item.ItemId);

    [Fact]
    public void New_items_are_known_at_once_and_after_a_restart()
    {
        StartGame();
        SignIn();
        int[] before = [.. Owned];
        var gained = new List<int>();
        ItemEvents.OnNewItemsAcquired.Add(Record);
        Give(ItemIds.CLASSIC_CHEST, 3);
        Until(() => Inventory.GetInventoryAmount(ItemIds.CLASSIC_CHEST) == 3, "the chests", 5);
        Give(ItemIds.CLASSIC_CHEST, 1);
        Give(ItemIds.RINGS, 2);
        Until(() => Inventory.GetInventoryAmountForTag(ItemTags.CLASSIC_CHEST) == 4 && Inventory.IsItemOwned(ItemIds.RINGS), "the fourth", 5);
        ItemEvents.OnNewItemsAcquired.Remove(Record);
        Assert.Equal([ItemIds.CLASSIC_CHEST, ItemIds.CLASSIC_CHEST, ItemIds.RINGS], gained);

        StartGame();
        UntilLobby();
        Assert.Equal([ItemIds.CLASSIC_CHEST, ItemIds.RINGS], Owned.Except(before));
        Assert.Equal(2, Inventory.GetInventoryAmount(ItemIds.RINGS));
        Assert.True(Inventory.IsItemOwned(ItemIds.AVATARS));

        void Record(IReadOnlyList<ItemData> items) => gained.AddRange(items.Select(static item => item.ItemId));
    }

    [Theory]
    [InlineData(Prize.ITEM, 99_999)]
    [InlineData("feather", 2)]
    public void A_prize_that_the_game_does_not_know_is_called_a_surprise(string type, int value)
    {
        StartGame();
        SignIn();
        PopupManager.Instance.Show(Reward.Of(new Prize(type, value), Text.Key("RECEIVED")));
        Until(() => ShowsKey("RANDOM_ITEM"), "its name", 5);
    }

    [Theory]
    [InlineData("""
        "status":500
        """)]
    [InlineData("""
        "messageCode":500
        """)]
    public void New_items_arrive_even_if_an_earlier_request_for_them_has_failed(string error)
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"error","path":"item/get-items","times":1,{{error}}}""");
        Give(ItemIds.CLASSIC_CHEST, 1);
        Wait(1);
        Give(ItemIds.CLASSIC_CHEST, 1);
        Until(() => Inventory.GetInventoryAmount(ItemIds.CLASSIC_CHEST) == 2, "both chests", 5);
    }

    [Fact]
    public void Items_are_counted_again_after_a_request_if_the_server_does_not_report_changes()
    {
        Server.Switch("""{"switch":"answer","path":"item/open-chest","remove":["/inventory"]}""");
        Server.Switch("""{"switch":"break","how":"missing","key":"bank"}""");
        StartGame();
        SignIn();
        Give(ItemIds.CLASSIC_CHEST, 2);
        Until(() => Inventory.GetInventoryAmount(ItemIds.CLASSIC_CHEST) == 2, "both chests", 5);
        _ = Inventory.OpenChest(ItemManager.Instance.GetItemData(ItemIds.CLASSIC_CHEST)!);
        Until(() => Inventory.GetInventoryAmount(ItemIds.CLASSIC_CHEST) == 1, "the chest that is left", 5);
    }

    [Fact]
    public void Chests_and_packs_that_the_player_does_not_own_lead_to_the_missions()
    {
        StartGame();
        SignIn();
        Click("MenuButton");
        Click("inventory");
        // Deluxe dice are listed only if the player has reached the level for them or owns some.
        Assert.DoesNotContain(Inventory.DisplayItemList, static group => group.Items[0].Type == ItemTypes.PAID_ROLL);
        foreach (var item in (string[])["CHEST_GOLDEN", "CARD_PACK_GOLDEN"])
        {
            Click(item);
            Click("UseButton");
            Until(PopupManager.Instance.IsPopupOpen<MissionCollectionPopup>, "the missions", 60);
            Assert.False(PopupManager.Instance.IsPopupOpen<InventoryPopup>());
            PopupManager.Instance.Hide<MissionCollectionPopup>();
            PopupManager.Instance.Show(new Belongings());
        }
    }

    /// <summary>When the booster is used up, the key to the vault is selected, and its button lies at the same place.</summary>
    [Fact, AlsoOtherServer]
    public void Pressing_Use_again_and_again_does_not_use_the_next_item()
    {
        StartGame();
        SignIn();
        Give(ItemIds.XP_BOOSTER, 1);
        Until(static () => Owned.Contains(ItemIds.XP_BOOSTER), "the booster", 10);
        PopupManager.Instance.Show(new Belongings(ItemManager.Instance.GetItemData(ItemIds.XP_BOOSTER)));
        Until(() => Reachable("UseButton") is not null, "its button", 10);
        Wait(1);
        var place = PlaceOf("UseButton");
        // A window shows what the booster does. The player goes on pressing for a second after it has closed.
        for (var late = 0; late < 4; late += !Owned.Contains(ItemIds.XP_BOOSTER) && PopupManager.Instance.Top is InventoryPopup ? 1 : 0)
        {
            ClickAt(place);
            Wait(0.3f);
            Assert.True(PopupManager.Instance.Top is InventoryPopup or RewardPopup, $"{PopupManager.Instance.Top?.Name} has opened.");
        }
        Until(() => PlaceOf("UseButton") == place, "the next item's button in the same place", 5);
    }

    /// <param name="missing">The number of a pack that the server doesn't have.</param>
    [Theory]
    [InlineData("CARD_PACK_CLASSIC")]
    [InlineData("CARD_PACK_GOLDEN", ItemIds.CLASSIC_CARD_PACK)]
    public void Packs_button_on_the_board_shows_packs_even_if_the_player_has_none(string first, int missing = 0)
    {
        StartGame();
        SignIn();
        ItemManager.Instance.GetItemData(missing)?.Type = ItemTypes.CURRENCY_PACK;
        Give(ItemIds.CLASSIC_CHEST, 1);
        Until(() => Owned.Contains(ItemIds.CLASSIC_CHEST), "another item", 10);
        PopupManager.Instance.Show(new Belongings(ItemManager.Instance.GetItemData(ItemIds.CLASSIC_CHEST)));
        PopupManager.Instance.Hide<InventoryPopup>();
        Click("BoardButton");
        Click("PacksButton");
        Until(() => Stage.Root.Find("ItemName") is Label { IsActiveInTree: true }, "the cupboard", 20);
        Assert.Equal(LanguageManager.GetTranslation(first), ((Label)Stage.Root.Find("ItemName")!).Shown);
    }

    [Fact]
    public void Stickers_in_Belongings_lead_to_the_chat_where_they_can_be_sent()
    {
        StartGame();
        SignIn();
        Give(ItemIds.STICKERS, 2);
        Until(() => Inventory.GetInventoryAmount(ItemIds.STICKERS) == 2, "the stickers", 20);
        var sticker = new Belongings(ItemManager.Instance.GetItemData(ItemIds.STICKERS));
        PopupManager.Instance.Show(sticker);
        Until(() => ShowsKey("AVAILABLE_IN_CHAT"), "where it is used", 10);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayButton");
        Until(() => PopupManager.Instance.TableOnScreen is not null, "the table", 20);
        PopupManager.Instance.Show(sticker);
        Click("UseButton");
        Until(() => Reachable($"Say {ItemIds.STICKERS}") is not null, "the stickers in the talk", 10);
    }

    /// <summary>Other servers name these items by their number, and may call their tags something else.</summary>
    [Theory, AlsoOtherServer]
    [InlineData(ItemIds.VAULT_KEY, typeof(VaultPopup))]
    [InlineData(ItemIds.SIT_N_GO_TICKET, typeof(SitNGoPopup))]
    [InlineData(ItemIds.HOUSE_KEY, typeof(EventCalendarPopup))]
    public void Keys_and_tickets_lead_to_what_they_open_whatever_their_tags_are_called(int id, Type opened)
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"calendar","userId":{{User.UserID}},"days":14,"startedDaysAgo":0}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Give(id, 1);
        Until(() => Inventory.GetInventoryAmount(id) > 0, "the item", 10);
        var item = ItemManager.Instance.GetItemData(id)!;
        item.TagNames = [ItemTags.AVAILABLE_IN_INVENTORY, "golden_thing"];
        PopupManager.Instance.Show(new Belongings(item));
        Click("UseButton");
        Until(() => Stage.Root.Find<BasePopup>().Any(popup => popup.IsOpen && popup.GetType() == opened), "what it opens", 10);
    }

    [Fact]
    public void Belongings_opens_at_the_newest_item()
    {
        StartGame();
        SignIn();
        Until(() => Owned.Contains(ItemIds.CLASSIC_SCRATCH_COIN), "the belongings of the first log-in", 20);
        // A new portrait is given, too, but portraits aren't listed in Belongings.
        Give(ItemIds.AVATARS + 16, 1);
        Give(ItemIds.DIAMOND_CHEST, 1);
        Until(() => Inventory.GetInventoryAmount(ItemIds.DIAMOND_CHEST) == 1, "the chest", 10);
        var call = Stage.Root.Find("MenuAlert")!;
        Assert.True(call.Active);
        Click("MenuButton");
        Assert.False(call.Active, "The menu tells already what waits.");
        Click("inventory");
        Until(() => Stage.Root.Find("ItemName") is Label { IsActiveInTree: true }, "the cupboard", 20);
        Assert.Equal(LanguageManager.GetTranslation("CHEST_DIAMOND"), ((Label)Stage.Root.Find("ItemName")!).Shown);
    }

    [Fact]
    public void Balloon_describes_a_lucky_chest_in_words()
    {
        StartGame();
        SignIn();
        Give(ItemIds.LUCKY_CHESTS, 1);
        Until(() => Inventory.GetInventoryAmount(ItemIds.LUCKY_CHESTS) == 1, "the chest", 10);
        PopupManager.Instance.Show(new Belongings(ItemManager.Instance.GetItemData(ItemIds.LUCKY_CHESTS)));
        Until(() => ShowsKey("ITEM_UNLOCK_TEXT"), "the invitation to open it", 10);
        Click("InfoButton");
        Assert.Contains(Stage.Root.Find<ItemInfo>().Single(static info => info.Active).Find<Label>(),
            static label => label.Shown == LanguageManager.GetTranslation("INFO_LUCKY_CHEST"));
    }

    [Theory]
    [InlineData(ItemIds.CLASSIC_CHEST, "ITEM_UNLOCK_TEXT")]
    [InlineData(ItemIds.CLASSIC_CARD_PACK, "INFO_CARD_PACK")]
    public void Servers_notes_on_chests_and_packs_are_not_shown(int id, string text)
    {
        StartGame();
        SignIn();
        Give(id, 1);
        Until(() => Inventory.GetInventoryAmount(id) == 1, "the item", 10);
        var item = ItemManager.Instance.GetItemData(id)!;
        item.Description = "reward for quest 7";
        PopupManager.Instance.Show(new Belongings(item));
        Until(() => ShowsKey(text), "what the item is for", 10);
    }

    [Fact]
    public void Chest_lists_a_piece_only_until_the_player_has_it()
    {
        const int GOLDEN_CHEST = ItemIds.CLUB_CHESTS + 12;
        StartGame();
        SignIn();
        Give(GOLDEN_CHEST, 1);
        Until(() => Owned.Contains(GOLDEN_CHEST), "the chest", 10);
        PopupManager.Instance.Show(new Belongings(ItemManager.Instance.GetItemData(GOLDEN_CHEST)));
        Assert.Contains("Drum", Listed());
        Assert.True(MaySurpriseBy(ItemIds.DRUM));
        Give(ItemIds.DRUM, 1);
        Until(() => Inventory.IsItemOwned(ItemIds.DRUM), "the drum", 10);
        Assert.DoesNotContain("Drum", Listed());
        Assert.False(MaySurpriseBy(ItemIds.DRUM));
        // The server no longer has this item.
        Assert.False(MaySurpriseBy(99_999));

        static bool MaySurpriseBy(int item) =>
            ItemInfo.ContentsOf(new ItemData { ChestRewards = [new(Prize.RANDOM, 0)], PrizePools = [[Prize.Item(item)]] }).Length == 1;

        IReadOnlyList<string> Listed()
        {
            Click("InfoButton");
            var info = Stage.Root.Find<ItemInfo>().Single(static info => info.Active);
            string[] words = [.. info.Find<Label>().Where(static label => label.IsActiveInTree).Select(static label => label.Shown)];
            info.Hide();
            Until(() => !info.Active, "the closed list", 5);
            return words;
        }
    }

    [Fact]
    public void Open_menu_marks_new_belongings()
    {
        StartGame();
        SignIn();
        Until(() => Owned.Contains(ItemIds.CLASSIC_SCRATCH_COIN), "the first belongings", 20);
        foreach (var item in Inventory.InventoryList)
            Server.Ask(game => game.Purse.TryTake((int)User.UserID, Prize.Item(item.ItemId, (int)Inventory.GetInventoryAmount(item.ItemId))));
        _ = Inventory.Refresh();
        Until(() => Inventory.GetCurrentInventoryItemsToShow() == 0, "nothing to open or use", 10);
        Click("MenuButton");
        Until(() => Reachable("inventory") is not null, "the menu", 10);
        Assert.False(IsMarked());
        Give(ItemIds.DIAMOND_CHEST, 1);
        Until(IsMarked, "the chest", 5);

        bool IsMarked() => Stage.Root.Find("inventory")!.Find<Label>().Any(static label => label.IsActiveInTree && label.Shown == "!");
    }

    [Fact]
    public void Using_up_the_last_pack_of_a_kind_selects_another_pack()
    {
        StartGame();
        SignIn();
        Give(ItemIds.CLASSIC_CARD_PACK, 1);
        Give(ItemIds.GOLDEN_CARD_PACK, 1);
        Give(ItemIds.CLASSIC_CHEST, 1);
        Until(() => Owned.Contains(ItemIds.CLASSIC_CHEST), "the chest behind the packs", 10);
        PopupManager.Instance.Show(new Belongings(ItemManager.Instance.GetItemData(ItemIds.GOLDEN_CARD_PACK)));
        Until(() => Selected() == LanguageManager.GetTranslation("CARD_PACK_GOLDEN"), "the golden pack", 10);
        Server.Ask(game => game.Purse.TryTake((int)User.UserID, Prize.Item(ItemIds.GOLDEN_CARD_PACK)));
        _ = Inventory.Refresh();
        Until(() => Inventory.GetInventoryAmount(ItemIds.GOLDEN_CARD_PACK) == 0, "the used pack", 10);
        Assert.Equal(LanguageManager.GetTranslation("CARD_PACK_CLASSIC"), Selected());

        string? Selected() => (Stage.Root.Find("ItemName") as Label)?.Shown;
    }

    [Fact]
    public void Everything_in_the_catalogue_has_a_picture_and_a_name_and_chests_hold_what_there_is()
    {
        var catalogue = new ItemCatalogue();
        Assert.All(catalogue.All, item =>
        {
            Assert.True(Host.Pictures.Has(item.ImageUrl["art/".Length..]), item.ImageUrl);
            foreach (var key in (string[])[item.LanguageKeyName, item.Description])
                Assert.False(key.Length > 0 && LanguageManager.GetTranslation(key) == key, key);
            foreach (var prize in item.ChestRewards.Concat(item.PrizePools.SelectMany(static pool => pool)).Where(static prize => prize.Type == "item"))
                Assert.NotNull(catalogue.Find(prize.Value));
        });
        // Packs of the same kind share one place, and so one name. The places are next to each other, so their names must differ.
        var packs = catalogue.All.Where(static item => item.Type == ItemTypes.CARD_PACK).Select(static pack => (pack.PackKind, pack.LanguageKeyName)).Distinct();
        Assert.Distinct(packs.Select(static pack => pack.PackKind));
        Assert.Distinct(packs.Select(static pack => pack.LanguageKeyName));
    }

    /// <summary>
    /// The parameter <c>groups</c> has the size of each group, <c>shelves</c> a letter for each item on a shelf, and <c>lantern</c> the
    /// shelf and the column of the lantern.
    /// </summary>
    [Theory]
    [InlineData("1 1 3 3 5", "ABCCC|DDD|EEEEE", "1 3.5")]
    [InlineData("4 7 1", "AAAA|BBBBB|BBC", "2 3.5")]
    [InlineData("12", "AAAAA|AAAAA|AA", "2 2.5")]
    [InlineData("5", "AAAAA", "1 3.5")]
    public void Groups_stand_together_on_their_shelves(string groups, string shelves, string lantern)
    {
        var plan = new ShelfPlan([.. groups.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static (size, i) =>
            new ItemGroup($"{(char)('A' + i)}", [.. Enumerable.Range(0, int.Parse(size)).Select(_ => new ItemData { Type = $"{(char)('A' + i)}" })]))]);
        Assert.Equal(shelves,
            string.Join('|', plan.Spots.GroupBy(static spot => spot.Shelf).Select(static shelf => string.Concat(shelf.Select(static spot => spot.Item.Type)))));
        Assert.All(plan.Spots.GroupBy(static spot => spot.Shelf), static shelf =>
            Assert.Equal(Enumerable.Range(0, shelf.Count()), shelf.Select(static spot => spot.Column)));
        Assert.Equal(lantern, plan.Lantern is { } place ? string.Create(CultureInfo.InvariantCulture, $"{place.Shelf} {place.Column}") : "");
    }

    [Fact]
    public void An_item_that_flies_to_the_menu_says_where_it_is_kept_before_anything_else_appears()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Give(ItemIds.SPIN_TOKEN, 1);
        Until(static () => Inventory.GetInventoryAmount(ItemIds.SPIN_TOKEN) > 0, "the token", 5);
        PopupManager.Instance.Show(Reward.Of(Prize.Item(ItemIds.SPIN_TOKEN), "From your coupon"));
        NotificationManager.Instance.EnqueueNotification(new() { ID = "news", Title = "The train is back" });
        Until(() => ShowsKey("IN_YOUR_BELONGINGS"), "the words at the menu", 10);
        Until(() => !ShowsKey("IN_YOUR_BELONGINGS") || NotificationManager.Instance.IsLetterOpen, "their end", 10);
        Assert.False(ShowsKey("IN_YOUR_BELONGINGS"));
        Until(static () => NotificationManager.Instance.IsLetterOpen, "the letter", 5);
    }

    [Fact]
    public void An_item_that_is_used_up_before_it_lands_is_not_said_to_be_kept()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Assert.Equal(0, Inventory.GetInventoryAmount(ItemIds.SPIN_TOKEN));
        PopupManager.Instance.Show(Reward.Of(Prize.Item(ItemIds.SPIN_TOKEN), "From your coupon"));
        Until(() => Stage.Root.Find<RewardFlight>().Any(), "the flight", 10);
        for (var seconds = 0f; seconds < 3; seconds += 1 / 60f)
        {
            Step();
            Assert.False(ShowsKey("IN_YOUR_BELONGINGS"));
        }
    }

    private void Give(int item, int amount) => Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{item}},"amount":{{amount}}}""");
}
