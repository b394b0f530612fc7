using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.Game.Wheels;
using Quillfern.Game.Wheels.Shop;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Game.Tests.Wheels;

[AlsoOtherServer]
public sealed class WheelPopupTests : GameTest
{
    [Fact]
    public void The_slice_under_the_flipper_is_what_the_banner_names_and_the_player_gets()
    {
        Begin(slice: 4);
        var before = Wallet.Instance.Chips;
        Click("WheelButton");
        Click("SpinButton");
        Until(() => Shows("Big win"), "the banner", 15);
        Until(() => Shows("+10,000"), "the amount", 5);
        Assert.Equal(4, Stage.Root.Find<SpinningWheelView>().Single().SliceUnderFlipper);
        Assert.Equal((before + 10_000, before), (Wallet.Instance.Chips, Wallet.Instance.ShownChips));
        Assert.True(PopupManager.Instance.Top!.Dismiss());
        Until(() => Shows("Five times the chips"), "the golden wheel", 20);
        Assert.All(Stage.Root.Find<SpinningWheelView>(), static wheel => Assert.Equal(4, wheel.SliceUnderFlipper));
        Click("CloseWheel");
        Until(() => Shows("19:59"), "the time of the next turn", 5);
        Until(() => Wallet.Instance.ShownChips == before + 10_000, "the chips on the counter", 10);
        Assert.False(SpinningWheelManager.Instance.IsDailySpinnerActive);
        // The golden wheel stays for the rest of the day.
        Click("WheelButton");
        Until(() => Shows("Five times the chips"), "the golden wheel", 10);
    }

    [Fact]
    public void After_a_log_in_the_free_wheel_opens_before_the_lobby_can_be_seen()
    {
        var isHidden = false;
        PopupEvents.OnPopupOpened.Add(Look);
        StartGame();
        SignIn();
        PopupEvents.OnPopupOpened.Remove(Look);
        Assert.True(isHidden);

        void Look(BasePopup popup) => isHidden |= popup is SpinningWheelPopup && SceneLoadManager.Instance.IsLoadingScene;
    }

    [Fact]
    public void On_days_without_a_golden_wheel_the_player_stays_at_the_daily_one()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"wheel","userId":{{User.UserID}},"slice":4}""");
        Click("WheelButton");
        Click("SpinButton");
        Until(() => Stage.Root.Find("WonAmount") is not null, "the prize", 20);
        // A press while the prize is being counted closes nothing.
        PopupManager.Instance.Top!.Dismiss();
        Until(() => Shows("Click to continue"), "the whole amount", 5);
        PopupManager.Instance.Top!.Dismiss();
        Until(() => ShowsKey("DAILY_WHEEL_NEXT") && Reachable("CloseWheel") is not null, "the time of the next spin", 10);
        Assert.Equal(4, Stage.Root.Find<SpinningWheelView>().Single().SliceUnderFlipper);
        Click("CloseWheel");
        Click("WheelButton");
        Until(() => Shows("Come back later"), "the way to tomorrow", 10);
    }

    [Fact]
    public void A_wheel_turns_even_if_its_theme_has_a_broken_colour_and_an_unknown_picture()
    {
        Begin(slice: 1);
        PopupManager.Instance.Show(SpinningWheelManager.Instance.DailySpinningWheelItem! with
        {
            Theme = new()
            {
                BackgroundColour = "rosy",
                SecondSliceColour = "#12",
                Background = new() { TextureUrl = "art/scenes/moon" },
                Rim = new() { TextureUrl = "art/wheel/moon" },
                Button = new(),
                Left = new(),
            },
        });
        Click("SpinButton");
        Until(() => Shows("+1,000"), "the prize", 20);
    }

    [Fact]
    public void The_help_of_a_wheel_names_the_chances_of_its_highest_prizes()
    {
        Begin(slice: 4);
        Click("WheelButton");
        Click("WheelHelp");
        Until(() => Shows("The top prize comes up in 1% of spins, the next in 2%, and the third in 5%."), "the chances", 5);
    }

    [Fact]
    public void Turns_are_for_sale_even_if_the_server_did_not_send_them_at_the_start()
    {
        Server.Switch("""{"switch":"error","path":"PromotionMessage/get-current-promotions","messageCode":500}""");
        StartGame();
        SignIn();
        PutNewsAway();
        Until(static () => !IsAsking, "the answers", 10);
        Server.Switch("""{"switch":"reset"}""");
        PopupManager.Instance.Show(new ShopVisit());
        Click("WheelTurnsButton");
        Until(() => PopupManager.Instance.IsPopupOpen<SpinningWheelShopPopup>(), "the turns", 10);
    }

    [Fact]
    public void A_press_lets_the_wheel_come_to_rest_sooner_on_the_same_slice()
    {
        Begin(slice: 4);
        Click("WheelButton");
        Click("SpinButton");
        Until(() => PopupManager.Instance.Top!.Find<SpinningWheelView>().Single().SliceUnderFlipper != 0, "the turn", 5);
        Wait(1.5f);
        Assert.False(Stage.IsCalm, "The wheel turns in half as many pictures.");
        PopupManager.Instance.Top!.Dismiss();
        Until(() => Shows("Big win"), "the banner", 3);
        Assert.Equal(4, Stage.Root.Find<SpinningWheelView>().Single().SliceUnderFlipper);
    }

    [Fact]
    public void A_game_that_ends_while_the_wheel_turns_has_the_prize_once()
    {
        Begin(slice: 1);
        var before = Wallet.Instance.Chips;
        Click("WheelButton");
        Click("SpinButton");
        Until(() => Wallet.Instance.Chips == before + 1_000, "the answer", 5);
        Assert.Null(Reachable("CloseWheel"));
        StartGame();
        UntilLobby();
        Assert.Equal((before + 1_000, before + 1_000), (Wallet.Instance.Chips, Wallet.Instance.ShownChips));
        Until(() => Shows("19:59"), "the time on the plate", 5);
    }

    [Fact]
    public void The_player_cannot_leave_the_wheel_before_the_server_has_answered()
    {
        Begin(slice: 3);
        var before = Wallet.Instance.Chips;
        Server.Switch("""{"switch":"error","path":"BonusSpin/do-spin","messageCode":4711,"times":1}""");
        Click("WheelButton");
        Click("SpinButton");
        Click("OkButton");
        Until(() => Reachable("CloseWheel") is not null, "the way out", 5);

        Server.Switch("""{"switch":"hold","path":"BonusSpin/do-spin","times":1}""");
        Click("SpinButton");
        Wait(1);
        PopupManager.Instance.Top!.Dismiss();
        Assert.Equal((true, null), (PopupManager.Instance.IsPopupOpen<SpinningWheelPopup>(), Reachable("CloseWheel")));
        // A table that needs the player closes the wheel all the same.
        PopupManager.Instance.Hide<SpinningWheelPopup>();
        Server.Switch("""{"switch":"release","path":"BonusSpin/do-spin"}""");
        Until(() => PopupManager.Instance.IsPopupOpen<RewardPopup>(), "the prize", 10);
        Until(() => Wallet.Instance.ShownChips == before + 2_000, "the chips on the counter", 10);
        Assert.Equal(before + 2_000, Server.Ask(game => game.Purse.Of((int)User.UserID)).Chips);
    }

    [Fact]
    public void The_villages_music_returns_even_if_a_second_wheel_was_opened_in_front_of_the_first()
    {
        Begin(slice: 1);
        Until(static () => SoundManager.Instance.IsPlaying(SoundNames.THEME), "the village's music", 10);
        Click("WheelButton");
        Until(static () => !SoundManager.Instance.IsPlaying(SoundNames.THEME), "the wheel's own music", 10);
        PopupManager.Instance.Show(SpinningWheelManager.Instance.DailySpinningWheelItem!);
        Wait(1);
        Click("CloseWheel");
        Until(static () => SoundManager.Instance.IsPlaying(SoundNames.THEME), "the village's music", 10);
    }

    /// <summary>The daily wheel turns into a golden one, which sells a spin and plays it at once.</summary>
    [Fact]
    public void A_golden_turn_is_bought_for_one_spin_and_ends_the_visit()
    {
        Begin(slice: 1);
        var before = Wallet.Instance.Chips;
        Click("WheelButton");
        Click("SpinButton");
        Until(() => Shows("+1,000"), "the daily prize", 20);
        Wait(0.2f);
        PopupManager.Instance.Top!.Dismiss();
        var isReady = false;
        Until(() => (isReady |= ShowsKey("DAILY_WHEEL_NEXT")) || Shows("Five times the chips"), "the golden wheel", 20);
        Assert.False(isReady, "The daily wheel stood there again before it became the golden one.");
        Until(() => Shows("With every spin"), "the booster", 10);
        StopAt(3);
        Click("SpinButton");
        Click("PayButton");
        var isHidden = false;
        Until(() => (isHidden |= PopupManager.Instance.IsPopupOpen<PurchaseThanksPopup>()) || Shows("+10,000"), "the golden prize", 30);
        Assert.False(isHidden, "The merchant's thanks stood before the turning wheel.");
        Wait(0.2f);
        PopupManager.Instance.Top!.Dismiss();
        Until(() => Wallet.Instance.ShownChips == before + 1_000 + 10_000, "the chips on the counter", 20);
        Until(() => !PopupManager.Instance.IsAPopupOpen, "the lobby", 10);
        Assert.Equal(0, InventoryManager.Instance.GetInventoryAmount(ItemIds.GOLDEN_SPIN_TOKEN));
        Assert.Equal(1, InventoryManager.Instance.GetInventoryAmount(ItemIds.XP_BOOSTER));
        Click("WheelButton");
        Until(() => Shows("Come back later"), "the way to tomorrow", 10);
        Assert.False(PopupManager.Instance.IsAPopupOpen);
    }

    [Fact]
    public void The_golden_wheel_promises_five_times_the_chips_only_if_each_slice_has_them()
    {
        Begin(slice: 1);
        Server.Switch("""
            {"switch":"answer","path":"BonusSpin/get-bonus-spin-info","set":{"/conversionWheel/config/slices/3/reward/value":9000} }
            """);
        Click("WheelButton");
        Click("SpinButton");
        Until(() => Shows("Click to continue"), "the daily prize", 20);
        PopupManager.Instance.Top!.Dismiss();
        var isPromised = false;
        Until(() => (isPromised |= Shows("Five times")) || Reachable("CloseWheel") is not null, "the golden wheel", 20);
        Click("WheelHelp");
        Until(() => Shows("Each spin takes one golden token."), "the help", 5);
        Assert.False(isPromised || Shows("ive times"));
    }

    [Fact]
    public void A_golden_token_that_is_left_over_spins_the_golden_wheel()
    {
        Begin(slice: 1);
        Click("WheelButton");
        Click("SpinButton");
        Until(() => Shows("Click to continue"), "the daily prize", 20);
        PopupManager.Instance.Top!.Dismiss();
        Until(() => Shows("Five times the chips"), "the golden wheel", 20);
        Server.Switch("""{"switch":"error","path":"BonusSpin/consume-token","messageCode":911,"times":1}""");
        Click("SpinButton");
        Click("PayButton");
        Click("OkButton");
        Until(() => !PopupManager.Instance.IsAPopupOpen, "the lobby", 10);
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("WheelButton");
        Until(() => Shows("Golden wheel"), "the golden wheel for the token", 20);
        Click("SpinButton");
        Until(() => Shows("Click to close"), "the golden prize", 30);
        PopupManager.Instance.Top!.Dismiss();
        Until(() => !PopupManager.Instance.IsAPopupOpen, "the lobby", 20);
    }

    [Fact]
    public void A_player_who_leaves_the_golden_wheel_while_they_pay_can_still_turn_it_later()
    {
        Begin(slice: 1);
        Click("WheelButton");
        Click("SpinButton");
        Until(() => Shows("Click to continue"), "the daily prize", 20);
        PopupManager.Instance.Top!.Dismiss();
        Until(() => Shows("Five times the chips"), "the golden wheel", 20);
        Server.Switch("""{"switch":"hold","path":"PaymentLog/log-payment"}""");
        Click("SpinButton");
        Click("PayButton");
        PopupManager.Instance.Hide<SpinningWheelPopup>();
        Server.Switch("""{"switch":"release","path":"PaymentLog/log-payment"}""");
        Until(() => Shows("Received"), "the token", 30);
        PutNewsAway();
        Click("WheelButton");
        Click("SpinButton");
        Until(() => Shows("Click to close"), "the golden prize", 30);
    }

    [Fact]
    public void A_prize_reaches_the_counter_when_another_wheel_opens_over_it()
    {
        Begin(slice: 4);
        var before = Wallet.Instance.Chips;
        Click("WheelButton");
        Click("SpinButton");
        Until(() => Shows("Click to continue"), "the prize", 20);
        PopupManager.Instance.Show(SpinningWheelManager.Instance.DailySpinningWheelItem!);
        Click("CloseWheel");
        Until(() => Wallet.Instance.ShownChips == before + 10_000, "the chips on the counter", 10);
    }

    [Fact]
    public void After_a_free_turn_on_another_device_the_golden_wheel_is_there_again()
    {
        Begin(slice: 1);
        TakeFreeTurn();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.GOLDEN_SPIN_TOKEN}},"amount":1}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("WheelButton");
        StopAt(1);
        Click("SpinButton");
        Until(() => Shows("Click to close"), "the golden prize", 30);
        PopupManager.Instance.Top!.Dismiss();
        Until(() => !PopupManager.Instance.IsAPopupOpen, "the lobby", 20);
        Click("WheelButton");
        Until(() => Shows("Come back later"), "the way to tomorrow", 10);

        PassTime(86_400);
        StopAt(1);
        TakeFreeTurn();
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("WheelButton");
        Until(() => Shows("Five times the chips"), "the golden wheel", 10);

        // This game isn't told of the turn, as if it had been taken on another device.
        void TakeFreeTurn()
        {
            var turn = ExternalCommunicationManager.Instance.Ask(new DoSpin());
            Until(() => turn.IsCompleted, "the free turn", 10);
        }
    }

    [Fact]
    public void A_free_turn_that_was_taken_on_another_device_is_gone_after_a_refusal_without_times()
    {
        StartGame();
        SignIn();
        var elsewhere = ExternalCommunicationManager.Instance.Ask(new DoSpin());
        Until(() => elsewhere.IsCompleted, "the turn on the other device", 10);
        Server.Faults.EditResult = static result => result.Remove("nextInfo");
        Assert.True(SpinningWheelManager.Instance.IsDailySpinnerActive);
        Click("WheelButton");
        Click("SpinButton");
        Until(() => ShowsKey("WHEEL_FAILED"), "the refusal", 10);
        Until(() => !SpinningWheelManager.Instance.IsDailySpinnerActive, "the time of the next turn", 10);
    }

    /// <summary>The next free spin comes after twenty hours, which may be on the same day.</summary>
    [Fact]
    public void A_golden_wheel_that_was_turned_today_does_not_follow_the_next_free_turn()
    {
        Begin(slice: 1);
        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{86_460 - (int)Server.Now.TimeOfDay.TotalSeconds}}}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Turn();
        Until(() => Shows("Five times the chips"), "the golden wheel", 20);
        Click("SpinButton");
        Click("PayButton");
        Until(() => Shows("Click to close"), "the golden prize", 30);
        PopupManager.Instance.Top!.Dismiss();
        Until(() => !PopupManager.Instance.IsAPopupOpen, "the lobby", 20);

        PassTime(72_000);
        Until(() => SpinningWheelManager.Instance.IsDailySpinnerActive, "the next free turn", 10);
        Turn();
        Wait(3);
        Assert.False(Shows("Five times the chips"));

        void Turn()
        {
            Click("WheelButton");
            Click("SpinButton");
            Until(() => Shows("Click to continue"), "the prize", 20);
            PopupManager.Instance.Top!.Dismiss();
        }
    }

    [Fact]
    public void Turns_that_are_bought_at_the_cart_lead_to_their_wheel()
    {
        Begin(slice: 1);
        Click("MoreButton");
        Click("WheelTurnsButton");
        Click("Buy2102");
        Click("PayButton");
        LeavePacks();
        Until(() => PopupManager.Instance.IsPopupOpen<SpinningWheelPopup>() && ShowsKey("TOKEN_WHEEL_NOTE"), "the wheel of the tokens", 30);
        Assert.Equal(8, InventoryManager.Instance.GetInventoryAmount(ItemIds.SPIN_TOKEN));
    }

    [Fact]
    public void When_a_sale_of_spins_ends_the_usual_pack_returns_to_the_open_tray()
    {
        Server.Switch("""{"switch":"event","kind":"spinSale","startsIn":0,"seconds":7200}""");
        Begin(slice: 1);
        Click("MoreButton");
        Click("WheelTurnsButton");
        Until(() => Reachable("Buy2106") is not null, "the cheaper pack", 20);
        PassTime(7_200);
        Until(() => Reachable("Buy2102") is not null, "the usual pack", 10);
    }

    [Fact]
    public void When_the_cheaper_pack_of_a_sale_has_been_bought_the_usual_one_returns_to_the_open_tray()
    {
        Server.Switch("""{"switch":"event","kind":"spinSale","startsIn":0,"seconds":7200}""");
        Begin(slice: 1);
        Click("MoreButton");
        Click("WheelTurnsButton");
        Click("Buy2106");
        Click("PayButton");
        Until(() => Reachable("Buy2102") is not null, "the usual pack", 30);
        Assert.Null(Reachable("Buy2106"));
    }

    [Fact]
    public void A_player_who_wants_spins_while_the_merchant_is_away_is_told_and_finds_him_later()
    {
        Server.Switch("""{"switch":"error","path":"store/products","status":503}""");
        Begin(slice: 1);
        Until(() => ItemManager.Instance.GetItemData(ItemIds.SPIN_TOKEN) is not null, "the catalogue", 30);
        Ask();
        Until(() => Shows("The cart is closed"), "why", 20);
        Assert.False(PopupManager.Instance.IsPopupOpen<SpinningWheelShopPopup>());
        Click("OkButton");
        Server.Switch("""{"switch":"reset"}""");
        Ask();
        Until(() => Reachable("Buy2102") is not null, "his turns", 20);

        static void Ask() => _ = ItemAction.Sources[ItemTypes.SPIN_TOKEN].Do(ItemManager.Instance.GetItemData(ItemIds.SPIN_TOKEN)!);
    }

    [Fact]
    public void The_golden_wheel_has_its_price_after_a_late_start_of_the_store()
    {
        Server.Switch("""{"switch":"error","path":"store/products","status":503}""");
        Begin(slice: 1);
        Server.Switch("""{"switch":"reset"}""");
        Click("WheelButton");
        Click("SpinButton");
        Until(() => Shows("Click to continue"), "the prize", 30);
        PopupManager.Instance.Top!.Dismiss();
        Until(() => Shows("Five times the chips"), "the golden wheel", 20);
        var price = SpinningWheelManager.Instance.ConversionSpinningWheelItem!.Product?.PriceString;
        Until(() => price is not null && Shows(price) && Reachable("SpinButton") is not null, "a golden turn for play money", 10);
    }

    [Fact]
    public void No_second_token_can_be_used_while_the_wheel_is_turning_and_the_merchant_sells_more_after_the_last_one()
    {
        Begin(slice: 1);
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.SPIN_TOKEN}},"amount":2}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Until(() => ItemManager.Instance.GetItemData(ItemIds.SPIN_TOKEN) is { } token
            && SpinningWheelManager.Instance.GetSpinningWheelItem(token) is not null, "the wheel", 30);
        PopupManager.Instance.Show(SpinningWheelManager.Instance.GetSpinningWheelItem(ItemManager.Instance.GetItemData(ItemIds.SPIN_TOKEN)!)!);
        Click("SpinButton");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.SPIN_TOKEN) == 1, "the answer", 30);
        Wait(2);
        Assert.Null(Reachable("SpinButton"));
        Until(() => Shows("Click to continue"), "the prize", 30);
        // The player presses on where the button was, until the wheel is back.
        for (var i = 0; i < 6; i++)
        {
            ClickAt(Stage.Screen.ToPixels(Stage.Pointer.Place));
            Wait(0.3f);
        }
        Assert.Equal((true, 1), (Shows("One token for each spin"), InventoryManager.Instance.GetInventoryAmount(ItemIds.SPIN_TOKEN)));
        StopAt(1);
        Click("SpinButton");
        Until(() => Shows("Click to continue"), "the last prize", 30);
        PopupManager.Instance.Top!.Dismiss();
        Until(() => PopupManager.Instance.IsPopupOpen<SpinningWheelShopPopup>(), "the merchant", 20);
        Click("Buy2102");
        Click("PayButton");
        LeavePacks();
        Until(() => Reachable("SpinButton") is not null, "the wheel again", 30);
        Assert.Equal(8, InventoryManager.Instance.GetInventoryAmount(ItemIds.SPIN_TOKEN));
    }

    [Fact]
    public void The_wheel_opens_by_itself_once_a_day_and_after_its_first_prize_the_player_gets_a_token()
    {
        StartGame();
        SignIn();
        Until(() => HasWheelOpened, "the daily wheel", 20);
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":3}""");
        StartGame();
        Until(() => HasWheelOpened, "the daily wheel again", 20);
        PutNewsAway();
        PopupManager.Instance.Show(SpinningWheelManager.Instance.DailySpinningWheelItem!);
        Wait(2);
        Assert.False(PopupManager.Instance.IsPopupOpen<TipPopup>());
        // Another slice may have a token, too.
        Server.Switch($$"""{"switch":"wheel","userId":{{User.UserID}},"slice":1}""");
        Click("SpinButton");
        Until(() => Shows("Click to continue"), "the prize", 20);
        PopupManager.Instance.Top!.Dismiss();
        Until(() => Shows("Welcome to my fair!"), "the gift", 60);
        // Escape takes the gift instead of asking whether to quit the game.
        for (var presses = 0; presses < 3 && PopupManager.Instance.IsPopupOpen<TipPopup>(); presses++)
        {
            Wait(1);
            Key(Engine.Input.Key.Escape);
        }
        Until(() => PopupManager.Instance.IsPopupOpen<RewardPopup>(), "the token", 20);
        while (PopupManager.Instance.IsPopupOpen<RewardPopup>()) GoOn();
        StartGame();
        UntilLobby();
        PutNewsAway();
        Assert.False(SpinningWheelManager.Instance.IsDailySpinnerActive);
        Assert.False(HasWheelOpened);
        Assert.Equal((1, false), (InventoryManager.Instance.GetInventoryAmount(ItemIds.SPIN_TOKEN), SpinningWheelIntroduction.Instance.IsAvailable));
    }

    /// <summary>Closes the packs after a purchase. Only then the wheel opens.</summary>
    private void LeavePacks()
    {
        Until(() => Reachable("CloseButton") is not null, "the packs", 30);
        Assert.Equal(nameof(SpinningWheelShopPopup), PopupManager.Instance.Top!.Name);
        Click("CloseButton");
    }

    private void GoOn()
    {
        if (PopupManager.Instance.Top?.Dismiss() == false) Key(Engine.Input.Key.Space);
        Wait(0.5f);
    }

    private void Begin(int slice)
    {
        StartGame();
        SignIn();
        StopAt(slice);
    }

    /// <summary>Chooses the slice of the next turn, and lets the golden wheel follow each free turn.</summary>
    private void StopAt(int slice) => Server.Switch($$"""{"switch":"wheel","userId":{{User.UserID}},"slice":{{slice}},"golden":true}""");
}
