using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Items;
using Quillfern.Game.Lobby.Tables;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Tests.Lobby;

public sealed class LevelUpTests : GameTest
{
    /// <summary>From level 4 to 6: chips for the one, a chest for the other.</summary>
    [Fact]
    public void Two_levels_at_once_show_each_reward_once_and_take_nothing_off_the_counter()
    {
        StartGame();
        SignIn();
        Gain(600);
        StartGame();
        UntilLobby();
        Wait(1);
        var (before, shown) = (Wallet.Instance.ShownChips, Wallet.Instance.ShownChips);
        Assert.Equal(4, User.Level);

        Wallet.Instance.Take(Gain(900));
        User.SetExperience(User.GetExperience() + 900);
        Until(() =>
        {
            // Whatever else there is to be read at a start.
            if (PopupManager.Instance.Top is { } top and not LevelUpPopup) top.Dismiss();
            return Rises() && Reachable("CollectButton") is not null;
        }, "the new level", 30);
        var said = Stage.Root.Find<LevelUpPopup>().Single().Find<Label>().Select(static label => label.Shown).ToArray();
        Assert.Contains("6", said);
        Assert.Single(said, "+4,000");
        Assert.Single(said, "Golden chest");
        Assert.Equal(before, Wallet.Instance.ShownChips);
        Click("CollectButton");
        Until(() => Rises() && Wallet.Instance.ShownChips == before + 4_000, "the chips", 30);
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.GOLDEN_CHEST) == 1, "the chest", 30);
        Wait(3);
        Assert.False(PopupManager.Instance.IsPopupOpen<LevelUpPopup>());

        StartGame();
        UntilLobby();
        Assert.Equal((before + 4_000, 1), (Wallet.Instance.ShownChips, InventoryManager.Instance.GetInventoryAmount(ItemIds.GOLDEN_CHEST)));
        Assert.False(PopupManager.Instance.IsPopupOpen<LevelUpPopup>());

        bool Rises()
        {
            Assert.True(Wallet.Instance.ShownChips >= shown);
            shown = Wallet.Instance.ShownChips;
            return true;
        }
    }

    private Protocol.Purse.Balance Gain(long experience) => Server.Ask(game =>
    {
        game.Purse.GainExperience((int)User.UserID, experience);
        return game.Purse.Of((int)User.UserID);
    });
}
