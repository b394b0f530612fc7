using Quillfern.Game.Bailout;
using Quillfern.Game.Cups;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tests.Bailout;

public sealed class BailoutTests : GameTest
{
    private static FreeCurrencyManager House => FreeCurrencyManager.Instance;

    [Fact]
    public void A_player_who_gets_nothing_from_the_house_reads_why()
    {
        Begin(1_000);
        // The game doesn't know about these chips yet.
        SetChips(9_000);
        PopupManager.Instance.Show(new BailoutOffer(House.BailoutLimit));
        Click("ClaimButton");
        Until(() => ShowsKey("BAILOUT_STILL_RICH"), "the reason", 20);
        Click("OkButton");
        Assert.Equal(9_000, User.Chips);
    }

    [Fact]
    public void While_the_help_counts_down_it_leads_to_chips_in_letters_and_to_a_game_for_the_last_chips()
    {
        Begin(1_000);
        _ = House.ClaimBailoutChips();
        Until(() => User.Chips == 6_000, "the help", 20);
        Return(2_000);
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayMeanwhile");
        Until(() => PopupManager.Instance.IsPopupOpen<SpinAndPlayPopup>(), "the wheel", 10);
        PopupManager.Instance.HideAllPopups(closeAll: true);

        PopupManager.Instance.Show(new BailoutOffer(House.BailoutLimit));
        Click("FreeChipsElsewhere");
        Click("TakeGiftButton");
        Until(() => User.Chips == 7_000, "the gift for the first evening", 20);
    }

    private void Begin(long chips)
    {
        StartGame();
        SignIn();
        Return(chips);
    }

    /// <summary>Starts the game again, with another number of chips.</summary>
    private void Return(long chips)
    {
        SetChips(chips);
        StartGame();
        UntilLobby();
        PutNewsAway();
    }

    private void SetChips(long chips) => Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":{{chips}}}""");
}
