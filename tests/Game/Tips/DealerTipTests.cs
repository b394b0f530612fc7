using Quillfern.Game.Poker.Table;
using Quillfern.Game.Tips;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Protocol.Tips;

namespace Quillfern.Game.Tests.Tips;

public sealed class DealerTipTests : StageTest
{
    [Fact]
    public void The_answer_to_a_tip_changes_the_stack_only_if_it_names_one()
    {
        _ = DealerTips.Instance;
        var game = (PokerGame)ShowExhibit("Tip for the dealer");
        Wait(0.5f);
        var player = game.Table.Seats.Players.First();
        var before = player.UserChips;
        Answer([]);
        Assert.Equal(before, player.UserChips);
        Answer(new() { ["updatedChipsBankValue"] = 460_000L });
        Assert.Equal(460_000, player.UserChips);

        void Answer(SocketObject payload)
        {
            (payload[TableCommands.SOURCE_ROOM], payload["seatIndex"], payload["responseState"]) = (game.GameId, player.ServerSeatIndex, "failed");
            game.Server.Receive(TipCommands.GIVEN, payload);
            Wait(2);
        }
    }
}
