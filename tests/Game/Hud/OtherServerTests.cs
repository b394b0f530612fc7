using System.Text.Json.Nodes;
using Quillfern.Game.Items;
using Quillfern.Game.ScratchCards;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Tests.Hud;

/// <summary>Plays with a server that reports balances in another form than our own.</summary>
public sealed class OtherServerTests : GameTest
{
    [Fact]
    public void The_counter_waits_for_the_scratched_card_even_if_balances_have_no_number()
    {
        Server.Faults.EditResult = static result => (result[Balance.KEY] as JsonObject)?.Remove("number");
        Server.Faults.EditMessage = static (_, message) =>
        {
            if (message.Object(Balance.KEY) is { } bank) message[Balance.KEY] = new SocketObject { ["chips"] = bank.Long("chips"), ["gold"] = bank.Long("gold") };
            return message;
        };
        StartGame();
        SignIn();
        PutNewsAway();
        Server.Switch($$"""{"switch":"scratch","userId":{{User.UserID}},"seed":7}""");
        var before = Wallet.Instance.ShownChips;
        _ = ScratchCardManager.Instance.Use(ItemManager.Instance.GetItemData(ItemIds.CLASSIC_SCRATCH_COIN)!);
        Until(PopupManager.Instance.IsPopupOpen<ScratchCardPopup>, "the card", 20);
        for (var i = 0; i < 120; i++)
        {
            Assert.Equal(before, Wallet.Instance.ShownChips);
            Wait(1 / 60f);
        }
        Click("ScratchForMe");
        Click("CloseScratchCard");
        Until(() => Wallet.Instance.ShownChips > before, "the prize on the counter", 30);
    }
}
