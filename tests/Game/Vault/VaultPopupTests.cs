using Quillfern.Engine.Ui;
using Quillfern.Game.Shop;
using Quillfern.Game.Vault;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Vault;

namespace Quillfern.Game.Tests.Vault;

public sealed class VaultPopupTests : GameTest
{
    [Fact, AlsoOtherServer]
    public void A_key_opens_the_vault_once_whatever_the_connection_does()
    {
        var before = Begin(10_000);
        Server.Switch("""{"switch":"error","path":"piggy-bank/break-piggy-bank","messageCode":508,"times":1}""");
        UseKey();
        Click("OkButton");
        Assert.Equal((1, before), (VaultManager.Instance.Keys, Wallet.Instance.Chips));

        Server.Switch("""{"switch":"hold","path":"piggy-bank/break-piggy-bank","times":1}""");
        UseKey();
        Wait(1);
        Click("CloseVault");
        Assert.False(PopupManager.Instance.IsPopupOpen<VaultPopup>());
        // The key is turned again before the answer has come. This sends no second request, and shows no error.
        var again = VaultManager.Instance.OpenVault();
        Server.Switch("""{"switch":"release","path":"piggy-bank/break-piggy-bank"}""");
        Until(() => Wallet.Instance.ShownChips == before + 10_000, "the chips on the counter", 30);
        Assert.Null(Neighbour.Finish(() => again));
        Assert.False(PopupManager.Instance.IsPopupOpen<ErrorMessagePopup>());
        Assert.Equal((0, 20_000), (VaultManager.Instance.Keys, VaultManager.Instance.VaultData!.MaxValue));
    }

    [Fact, AlsoOtherServer]
    public void The_vaults_chips_are_paid_even_if_the_game_ends_before_its_door_is_open()
    {
        var before = Begin(10_000);
        UseKey();
        Until(() => Wallet.Instance.Chips == before + 10_000, "the answer", 10);
        Assert.Equal(before, Wallet.Instance.ShownChips);
        StartGame();
        UntilLobby();
        Assert.Equal((before + 10_000, 0), (Wallet.Instance.ShownChips, VaultManager.Instance.Keys));

        Server.Switch($$"""{"switch":"vault","userId":{{User.UserID}},"value":20000,"level":2}""");
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":4001,"amount":1}""");
        StartGame();
        UntilLobby();
        Click("VaultButton");
        UseKey();
        Click("TurnForMeButton");
        Until(() => Shows("20,000"), "what was in it", 20);
        Click("CloseVault");
        Click("WonderfulButton");
        Until(() => Wallet.Instance.ShownChips == before + 30_000, "the chips on the counter", 20);
    }

    [Fact]
    public void The_next_vault_can_be_opened_and_its_key_bought_even_if_the_server_names_the_key_only_at_the_log_in()
    {
        Server.Faults.EditResult = static result =>
        {
            if ($"{result["cmd"]}" != "BreakPiggyBank") return;
            foreach (var member in (string[])["tokenItemId", "tokenTagName", "packageId"]) result[VaultData.KEY]!.AsObject().Remove(member);
        };
        Begin(10_000);
        UseKey();
        Until(() => VaultManager.Instance.VaultData!.MaxValue == 20_000, "the next vault", 10);
        Assert.NotNull(VaultManager.Instance.VaultProduct);
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.VAULT_KEY}},"amount":1}""");
        Until(() => VaultManager.Instance.Keys == 1, "the new key", 10);
    }

    [Fact]
    public void The_vaults_chips_are_shown_in_the_purse_if_the_player_comes_again_before_its_door_is_open()
    {
        var before = Begin(5_000);
        UseKey();
        Until(() => ShowsKey("VAULT_TURN"), "the handle", 10);
        PopupManager.Instance.Show<VaultPopup>();
        Until(() => Wallet.Instance.ShownChips == before + 5_000, "the chips on the counter", 20);
    }

    [Fact]
    public void A_restart_of_the_game_opens_no_popup_about_the_larger_vault()
    {
        Begin(10_000);
        UseKey();
        Until(() => ShowsKey("VAULT_TURN"), "the handle", 10);
        ApplicationManager.Instance.RestartGame();
        Assert.False(PopupManager.Instance.IsAPopupOpen);
    }

    [Fact]
    public void A_player_who_goes_from_the_vault_to_a_table_is_told_in_the_lobby_that_it_has_grown()
    {
        Begin(10_000);
        UseKey();
        Until(() => ShowsKey("VAULT_TURN"), "the handle", 10);
        GamesControllerEvents.OnLedToTable.Raise();
        Assert.False(PopupManager.Instance.IsPopupOpen<VaultLevelUpPopup>());
        Click("WonderfulButton");
    }

    [Fact, AlsoOtherServer]
    public void A_player_who_has_no_key_buys_one_and_sees_at_once_what_is_inside()
    {
        var before = Begin(10_000);
        Server.Ask(game => game.Purse.TryTake((int)User.UserID, Prize.Item(ItemIds.VAULT_KEY)));
        StartGame();
        UntilLobby();
        Click("VaultButton");
        Server.Switch("""{"switch":"store","answer":"cancel","times":1}""");
        BuyKey();
        Wait(1);
        Assert.Equal((0, before), (VaultManager.Instance.Keys, Wallet.Instance.Chips));

        BuyKey();
        Until(() => Wallet.Instance.Chips == before + 10_000, "what was in it", 30);
        // The merchant doesn't hand over a key that is already spent.
        Assert.False(PopupManager.Instance.IsPopupOpen<PurchaseThanksPopup>());
        Click("TurnForMeButton");
        Until(() => Shows("50,000"), "the open door", 20);
        Assert.Equal(0, VaultManager.Instance.Keys);
    }

    /// <param name="isNamed">Whether the merchant's package names the key in it. Some servers only say that it belongs to the vault.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_player_who_leaves_while_they_pay_for_a_key_keeps_it_and_is_told(bool isNamed)
    {
        if (!isNamed) Server.Faults.EditResult = static result =>
        {
            foreach (var package in result["packageList"]?.AsArray() ?? [])
                if ((int)package!["packageId"]! == (int)result[VaultData.KEY]!["packageId"]!)
                    foreach (var list in (string[])["itemList", "itemListWithAmounts"]) package.AsObject().Remove(list);
        };
        var before = Begin(10_000);
        Server.Ask(game => game.Purse.TryTake((int)User.UserID, Prize.Item(ItemIds.VAULT_KEY)));
        StartGame();
        UntilLobby();
        Click("VaultButton");
        Server.Switch("""{"switch":"hold","path":"PaymentLog/log-payment"}""");
        BuyKey();
        PopupManager.Instance.Hide<VaultPopup>();
        Server.Switch("""{"switch":"release","path":"PaymentLog/log-payment"}""");
        Until(() => Shows("Received"), "the key", 30);
        Assert.Equal((1, before), (VaultManager.Instance.Keys, Wallet.Instance.Chips));
    }

    [Fact]
    public void An_empty_vault_says_why_its_key_is_of_no_use_yet()
    {
        Begin(0);
        Until(() => ShowsKey("VAULT_EMPTY"), "why", 5);
    }

    [Theory]
    [InlineData(1, false, "Open it when it is full, and it will hold twice as much.", "A full vault grows when you open it.")]
    [InlineData(8, false, "No vault holds more than yours.", "No vault holds more than yours.")]
    [InlineData(1, true, "until you have three.", "This uses one key.")]
    public void A_vault_promises_to_grow_only_if_the_server_says_that_it_can(int level, bool isSilent, string help, string question)
    {
        if (isSilent) Server.Faults.EditResult = static result => result[VaultData.KEY]?.AsObject().Remove("isLargest");
        Begin(10_000, level);
        Click("VaultHelp");
        Until(() => ShowsEnd(help), help, 10);
        PopupManager.Instance.Hide<TipPopup>();
        Click("UseKeyButton");
        Until(() => ShowsEnd(question), question, 10);

        bool ShowsEnd(string text) =>
            Stage.Root.Find<Label>().Any(label => label.IsActiveInTree && label.Shown.Replace('\n', ' ').EndsWith(text, StringComparison.Ordinal));
    }

    /// <summary>A theme keeps the day's usual look wherever it doesn't set its own.</summary>
    [Theory]
    [InlineData(1, "", "VAULT_TITLE", "VAULT_FULL_SUBTITLE", null)]
    [InlineData(3, "unheard of", "VAULT_TITLE", "VAULT_FULL_SUBTITLE", null)]
    [InlineData(2, "Winter", "VAULT_WINTER_TITLE", "VAULT_TWICE_FULL_SUBTITLE", "vault/winter")]
    public void A_theme_changes_only_the_parts_that_it_names(int multiplier, string theme, string title, string subtitleVaultFull, string? adornment)
    {
        var look = VaultVisuals.Of(multiplier, theme);
        Assert.Equal((title, subtitleVaultFull, adornment), (look.Title, look.SubtitleVaultFull, look.Adornment));
    }

    [Fact]
    public void The_vaults_lock_opens_after_three_turns_in_alternating_directions()
    {
        var turned = new VaultLock();
        turned.Turn(200);
        turned.Turn(-159);
        Assert.Equal(0, turned.Open);
        Assert.InRange(turned.MarkOf(0), 350, 360);
        Assert.Equal((74, 163), (turned.MarkOf(1), turned.MarkOf(2)));
        turned.Turn(1);
        Assert.Equal((1, 0), (turned.Open, turned.MarkOf(0)));
        turned.Turn(5_000);
        Assert.Equal((3, 0, 0), (turned.Open, turned.MarkOf(1), turned.MarkOf(2)));
    }

    private long Begin(long value, int level = 1)
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"vault","userId":{{User.UserID}},"value":{{value}},"level":{{level}}}""");
        StartGame();
        UntilLobby();
        Click("VaultButton");
        return Wallet.Instance.Chips;
    }

    private void BuyKey()
    {
        Click("BuyKeyButton");
        Click("PayButton");
    }

    private void UseKey()
    {
        Click("UseKeyButton");
        Click("YesButton");
    }
}
