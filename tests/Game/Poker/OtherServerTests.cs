using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Socket;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tests.Poker;

/// <summary>Feeds a poker table with messages as servers other than this project's may send them.</summary>
public sealed class OtherServerTests : StageTest
{
    [Fact]
    public void Everybody_gets_two_cards_if_a_deal_names_each_seat_once_and_a_round_before_the_flop_follows()
    {
        var game = (PokerGame)ShowExhibit("Table");
        Until(() => game.Find<PokerView>().Single().Seats.Any());
        int[] dealt = [];
        game.Events.OnDealCards.Add((step, _) => step.WhenOver(() => dealt =
            [.. game.Find<HoleCards>().Select(static cards => cards.Find<PokerCardView>().Count(static card => card.Active)).Where(static count => count > 0)]));
        Receive(TableCommands.ON_DEAL_PLAYER_CARDS, new() { ["deal_sequence"] = new SocketArray { 1, 2, 3 } });
        Until(() => dealt.Length > 0, 10);
        Assert.Equal([2, 2, 2], dealt);
        Receive(TableCommands.ON_NEW_ROUND, new() { ["round"] = 0 });
        // By then, the game would have replaced a connection on which messages seem to be missing.
        Wait(6);
        Assert.Equal(ConnectionState.Offline, game.Server.SFSConnectionState);

        void Receive(string command, SocketObject payload)
        {
            payload[TableCommands.SOURCE_ROOM] = game.GameId;
            game.Server.Receive(command, payload);
        }
    }

    [Theory]
    [InlineData(true, 9)]
    [InlineData(false, 0)]
    public void Players_who_return_see_the_time_of_the_running_turn_even_if_the_server_announces_the_turn_only_once(bool isOwn, int seconds)
    {
        var game = (PokerGame)ShowExhibit("Table, come in during a hand");
        UserManager.Instance.Server = ServerHabits.Of(numbersBalances: false);
        Until(() => game.Table.Seats.User is not null);
        game.Tournament.Template.UserDecisionTime = 15;
        var acting = game.Table.Seats.Players.First(player => player.IsClientUser == isOwn).ServerSeatIndex;
        var room = new PokerRoomData
        {
            seatIndex = game.Table.Seats.UserSeat,
            playerData = [.. game.Table.Seats.Players],
            turnData = new() { ServerSeatIndex = acting, ChipsAmount = 900, CallAmount = 10, TurnTime = seconds },
        }.ToSocketObject();
        room[TableCommands.SOURCE_ROOM] = game.GameId;
        game.Server.Receive(TableCommands.INIT_ROOM, room);
        Until(() => game.Find<PokerPlayerView>().Any(seat => seat.Player.ServerSeatIndex == acting && seat.Ring.Left > 8), 5);
    }

    [Fact]
    public void A_turn_without_the_players_stack_and_the_pot_leaves_both_as_they_are()
    {
        var game = (PokerGame)ShowExhibit("Table, come in during a hand");
        Until(() => game.Table.Seats.User is not null);
        game.Server.Receive(TableCommands.ON_TURN_START, new()
        {
            [TableCommands.SOURCE_ROOM] = game.GameId,
            ["index"] = game.Table.Seats.UserSeat,
            ["costCall"] = 10L,
            ["turntime"] = 15,
        });
        Until(() => game.Table.IsUserToAct, 10);
        Wait(1);
        Assert.True(Stage.Root.Find<Button>().Single(static button => button.Name == "CallButton").Interactable);
        Assert.Equal(1_500, game.Find<PokerPotView>().Single().Amount);
    }

    [Fact]
    public void The_last_hand_shows_the_winners_if_the_server_describes_nobody_else()
    {
        var game = (PokerGame)ShowExhibit("Table", "showdown");
        Until(() => game.Table.LastHand is not null, 30);
        var last = game.Table.LastHand!.Data;
        last.lastHandResult.Clear();
        LastHandResult.Show(game.Table);
        Until(() => Stage.Root.Find<LastHandResultPopup>().Any());
        Assert.Equal(last.players.Count, Stage.Root.Find<LastHandResultPopup>().Single().Find<Portrait>().Count());
    }

    [Fact]
    public void Chips_of_the_top_off_are_added_to_the_stack_whatever_type_their_number_has()
    {
        var game = (PokerGame)ShowExhibit("Table");
        Until(() => game.Table.Seats.User is not null);
        var before = game.UserChips;
        game.Server.Receive(TableCommands.ON_AUTO_TOPOFF, new() { [TableCommands.SOURCE_ROOM] = game.GameId, ["deducted_amount"] = 350 });
        Assert.Equal(before + 350, game.UserChips);
    }

    /// <param name="isTurn">Whether the message begins the player's turn. Otherwise, it names the dealer.</param>
    [Theory]
    [InlineData(TableCommands.ON_DEALER_INDEX, false)]
    [InlineData(TableCommands.ON_TURN_START, true)]
    public void Messages_without_their_numbers_neither_misplace_the_button_nor_end_a_turn_at_once(string message, bool isTurn)
    {
        var game = (PokerGame)ShowExhibit("Table", "showdown");
        Until(() => game.Find<PokerView>().Single().Seats.Any() && game.Table.LastHand is not null, 30);
        game.Tournament.Template.UserDecisionTime = 15;
        var payload = new SocketObject { [TableCommands.SOURCE_ROOM] = game.GameId };
        if (isTurn) payload["index"] = game.Table.Seats.UserSeat;
        game.Server.Receive(message, payload);
        Until(() => game.Table.Queue.IsIdle, 20);
        Wait(1);
        Assert.Equal(isTurn, game.Table.IsUserToAct);
        if (!isTurn) Assert.False(game.Find("DealerButton") is { IsActiveInTree: true });
    }
}
