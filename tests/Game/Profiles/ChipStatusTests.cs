using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.CatchingUp;
using Quillfern.Game.ChipStatus;
using Quillfern.Game.Notices;
using Quillfern.Game.Profiles;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Tests.Profiles;

public sealed class ChipStatusTests : GameTest
{
    [Fact]
    public void A_higher_chip_status_is_celebrated_once_when_no_other_popup_is_open()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        PopupManager.Instance.Show(new MessagePopupParams { Title = "Something", Message = "else" });
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"type":"chips","value":600000}""");
        CatchUpManager.Instance.Ask();
        Wait(4);
        Assert.False(PopupManager.Instance.IsPopupOpen<ChipStatusChangePopup>());
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Until(() => Shows("It holds 500K chips or more."), "the purse", 30);
        Click("OnwardButton");
        Wait(5);
        Assert.False(PopupManager.Instance.IsAPopupOpen);
        // The status isn't announced again at the next start.
        StartGame();
        UntilLobby();
        PutNewsAway();
        Assert.Equal(500_000, ChipStatusManager.Instance.CurrentClientChipStatus?.MinimumChipAmount);
        Assert.False(PopupManager.Instance.IsPopupOpen<ChipStatusChangePopup>());
        // The note about a lower status goes with the next press, which still reaches its button.
        PopupManager.Instance.EnqueuePopup(new ChipStatusChange(ChipStatusTier.All[0], IsPromoted: false));
        Until(() => Shows("Your purse is lighter"), "the lighter purse", 20);
        Wait(1);
        ClickAt(PlaceOf("PlayButton"));
        Until(() => Reachable("SelectButton") is not null, "the tables", 5);
        Assert.False(PopupManager.Instance.IsPopupOpen<ChipStatusChangePopup>());
    }

    [Fact]
    public void A_prize_that_comes_before_the_lobby_is_quiet_is_celebrated_too()
    {
        StartGame();
        SignIn();
        GameEvents.OnGameDataProcessed.Add(Win);
        StartGame();
        UntilLobby();
        GameEvents.OnGameDataProcessed.Remove(Win);
        Until(() => Shows("It holds 500K chips or more."), "the purse", 20);

        static void Win() => Wallet.Instance.Apply(new Balance(600_000, User.HalvestraMoney, Wallet.Instance.Number + 1));
    }

    [Fact]
    public void Letters_wait_for_a_higher_chip_status_even_if_the_chips_are_still_flying()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Until(() => !Stage.Root.Find<NotificationToast>().Any(), "the end of the first letters", 30);
        PopupManager.Instance.Show<MessagesPopup>();
        var letter = new Notification { ID = "letter", Title = "A letter" };
        NotificationManager.Instance.EnqueueNotification(letter);
        var won = Reward.Of(Prize.Chips(600_000), "Gift");
        Wallet.Instance.Apply(new Balance(User.Chips + 600_000, User.HalvestraMoney, Wallet.Instance.Number + 1));
        won.Fly();
        // Some queued introductions turn out to be needless, and show nothing.
        PopupManager.Instance.EnqueuePopup(static () => { }, Arrival.Introduction);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        var isInterrupted = false;
        Until(() => (isInterrupted |= letter.Shown) || Shows("It holds 500K chips or more."), "the purse", 5);
        Assert.False(isInterrupted);
        Click("OnwardButton");
        Until(() => letter.Shown, "the letter", 5);
    }

    /// <summary>The player may have changed to another account.</summary>
    [Fact]
    public void Other_chips_after_a_restart_are_no_new_status()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        PopupManager.Instance.Show<MessagesPopup>();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":600000}""");
        ApplicationManager.Instance.RestartGame();
        UntilLobby();
        Wait(5);
        Assert.False(PopupManager.Instance.IsPopupOpen<ChipStatusChangePopup>());
    }

    [Fact]
    public void Each_seat_shows_the_chip_status_of_its_player()
    {
        Server.Switch("""{"switch":"bots","perTable":4,"delay":0,"seed":7}""");
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"type":"chips","value":451000}""");
        CatchUpManager.Instance.Ask();
        Until(() => Shows("It holds 500K chips or more."), "the purse", 30);
        Click("OnwardButton");
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayButton");
        Until(() => Stage.Root.Find<PokerPlayerView>().Count() == 5, "the others", 20);
        // The buy-in is on the table, but still counts for the player's status.
        Assert.Equal("chips/chip_07_500k", BadgeOf(Stage.Root.Find<PokerUserView>().Single()));
        PopupManager.Instance.Show(new OwnProfile());
        Assert.Equal("chips/chip_07_500k", BadgeOf(Stage.Root.Find<ChipStatusBadge>().Single()));
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Until(() => !Stage.Root.Find<ChipStatusBadge>().Any());
        foreach (var seat in Stage.Root.Find<PokerPlayerView>().Where(static seat => !seat.Player.IsClientUser).ToArray())
        {
            var atTable = BadgeOf(seat);
            PopupManager.Instance.Show(new PlayerToSee(seat.Player.UserID));
            Until(() => Stage.Root.Find<ChipStatusBadge>().Any(), "the profile", 10);
            Assert.Equal(BadgeOf(Stage.Root.Find<ChipStatusBadge>().Single()), atTable);
            PopupManager.Instance.HideAllPopups(closeAll: true);
            Until(() => !Stage.Root.Find<ChipStatusBadge>().Any());
        }
    }

    [Fact]
    public void A_restart_that_leads_back_to_a_table_keeps_the_status_and_announces_nothing_after_the_game()
    {
        StartGame();
        SignIn();
        // Only with the buy-in, which stays at the table, are these enough for the status of 500,000 chips.
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":502000}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayButton");
        Until(static () => GamesController.Instance.Active?.Table.Seats.User is not null, "a seat", 20);
        StartGame();
        Until(static () => GamesController.Instance.Active?.Table.Seats.User is not null, "the same seat", 60);
        Assert.Equal(100_000, ChipStatusManager.Instance.CurrentClientChipStatus?.MinimumChipAmount);
        GamesController.Instance.Active!.RequestLeave();
        Until(static () => ChipStatusManager.Instance.CurrentClientChipStatus?.MinimumChipAmount == 500_000, "the status with all chips", 60);
        Wait(3);
        Assert.False(PopupManager.Instance.IsPopupOpen<ChipStatusChangePopup>());
    }

    [Fact]
    public void Chips_that_are_still_at_a_table_lower_no_status_while_the_connection_is_lost()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"type":"chips","value":451000}""");
        CatchUpManager.Instance.Ask();
        Until(() => Shows("It holds 500K chips or more."), "the purse", 30);
        Click("OnwardButton");
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayButton");
        Until(static () => GamesController.Instance.Active?.Table.Seats.User is not null, "a seat", 20);
        Server.Switch("""{"switch":"error","path":"poker/leave-game","status":503}""");
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        GamesController.Instance.Active!.RequestLeave();
        Until(() => SceneName == SceneNames.MAIN_SCENE && !SceneLoadManager.Instance.IsLoadingScene, "the lobby", 20);
        Wait(3);
        Assert.True(GamesController.Instance.AwaitsChips);
        Server.Switch("""{"switch":"reset"}""");
        Until(static () => !GamesController.Instance.AwaitsChips, "the server's answer", 20);
        Wait(3);
        Assert.Equal(500_000, ChipStatusManager.Instance.CurrentClientChipStatus?.MinimumChipAmount);
        Assert.False(PopupManager.Instance.IsPopupOpen<ChipStatusChangePopup>());
    }

    private static string? BadgeOf(Node shown) =>
        shown.Find<Image>()
            .FirstOrDefault(static image => image.Active && image.Picture?.Name.StartsWith("chips/", StringComparison.Ordinal) == true)?.Picture!.Name;
}
