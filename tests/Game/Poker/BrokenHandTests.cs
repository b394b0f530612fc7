using Quillfern.Cards;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Net.Socket;
using Quillfern.GameBase.Tables.View;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tests.Poker;

/// <summary>Loses the connection in the middle of something, and goes on with another hand. Nothing of the old one may matter any more.</summary>
public sealed class BrokenHandTests : StageTest
{
    private const int OWN = 3;

    private readonly PokerGame m_Game;

    public BrokenHandTests()
    {
        m_Game = (PokerGame)ShowExhibit("Table, come in during a hand");
        Until(() => View.Seats.Any());
    }

    private PokerView View => m_Game.Find<PokerView>().Single();

    [Fact]
    public void Cards_that_are_still_being_dealt_to_a_newcomer_do_not_disturb_the_next_flop()
    {
        Wait(0.2f);
        GoOnWith("");
        Receive(TableCommands.ON_NEW_ROUND, new PokerNewRoundData { round = 1, cards = Read("Ts 4d 9c") });
        Assert.Equal(["Ts", "4d", "9c"], View.Cards.Find<PokerCardView>().Where(static card => card.Active).Select(static card => $"{card.Value!.ToCard()}"));
    }

    [Fact]
    public void A_player_who_was_asked_to_show_their_cards_keeps_those_of_the_next_hand_open()
    {
        Receive(TableCommands.ON_SHOW_OR_HIDE_CARDS, new PokerShowOrHideCardsData { index = OWN, time = 5 });
        GoOnWith("Ts 4d 9c 2c 2h");
        var own = View.Find<HoleCards>().Single(static cards => cards.AreThere && cards.Find<PokerCardView>().All(static card => card.IsFaceUp));
        Send(TableCommands.ON_DEVIDE_WINNINGS, new PokerDevideWinningsData { players = [new() { index = 0, win = [new(300, 0)] }] });
        Wait(1);
        Assert.All(own.Find<PokerCardView>(), static card => Assert.True(card.IsFaceUp));
    }

    [Fact]
    public void A_bet_whose_player_has_left_does_not_count_in_the_next_round()
    {
        Receive(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT, new PokerPlayerRemoveData { index = 4 });
        GoOnWith("Ts 4d 9c");
        Receive(TableCommands.ON_MOVE, new PokerMoveData { index = 0, type = PokerPlayer.Action.RAISE, money = 100, chipsLeft = 900 });
        Receive(TableCommands.ON_NEW_ROUND, new PokerNewRoundData { round = 2, cards = Read("2c") });
        Assert.Equal(100, View.Find<PokerBetView>().Single(static bet => bet.State == BetState.Back).Amount);
    }

    /// <summary>The table hasn't shown the player's call yet when the connection breaks. The next player then raises.</summary>
    [Fact]
    public void An_answer_chosen_in_advance_is_given_again_after_a_raise()
    {
        GoOnWith("Ts 4d 9c", inTurn: 0);
        Wait(1);
        ((Pressable)m_Game.Find($"{PreDecision.CallAny}")!).Press();
        Receive(TableCommands.ON_TURN_START, TurnOf(OWN));
        GoOnWith("Ts 4d 9c", inTurn: 0);
        Receive(TableCommands.ON_TURN_START, TurnOf(OWN));
        Assert.False(m_Game.Find<PokerDecisionView>().Single().IsAsking);
    }

    /// <summary>After a failure, the server deals the interrupted hand again, with the same number.</summary>
    [Theory]
    [InlineData("2h Jc", PreDecision.CheckFold)]
    [InlineData("Kc Ks", PreDecision.None)]
    public void An_answer_chosen_in_advance_is_only_given_for_the_cards_that_the_player_has_seen(string next, PreDecision kept)
    {
        GoOnWith("", inTurn: 0, own: "2h Jc");
        Wait(1);
        ((Pressable)m_Game.Find($"{PreDecision.CheckFold}")!).Press();
        GoOnWith("", inTurn: 0, own: next);
        Assert.Equal(kept, m_Game.Find<PreDecisions>().Single().Chosen);
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(3, false)]
    public void The_last_hand_can_be_looked_at_unless_the_player_has_missed_its_end(int number, bool isKnown)
    {
        Receive(TableCommands.ON_NEWHAND_STARTED, new PokerNewHandData { roundsStarted = 1 });
        Receive(TableCommands.ON_DEVIDE_WINNINGS, new PokerDevideWinningsData());
        GoOnWith("", number: number);
        Assert.Equal(isKnown, m_Game.Table.LastHand is not null);
    }

    private static PokerTurnStartData TurnOf(int seat) =>
        new() { ServerSeatIndex = seat, CallAmount = 100, ChipsAmount = 1_000, MaxRaise = 1_000, TurnTime = 15 };

    /// <summary>Replaces the connection, and describes a running hand with these table cards.</summary>
    /// <param name="inTurn">The seat of the player whose turn it is; null for none.</param>
    /// <param name="number">The number of the hand.</param>
    /// <param name="own">The player's cards.</param>
    private void GoOnWith(string cards, int? inTurn = null, int number = 0, string own = "Ah Kd")
    {
        m_Game.Server.SFSConnectionState = ConnectionState.Online;
        m_Game.Server.SFSConnectionState = ConnectionState.Disconnected;
        Receive(TableCommands.INIT_ROOM, new PokerRoomData
        {
            seatIndex = OWN,
            roundsStarted = number,
            potSize = 300,
            turnData = inTurn is { } seat ? TurnOf(seat) : null,
            tableCards = Read(cards),
            playerData = [.. ((int[])[0, 1, OWN]).Select(place => new PokerPlayerData
            {
                ServerSeatIndex = place,
                UserID = 1000 + place,
                UserChips = 1_000,
                HasCards = true,
                UserCards = place == OWN ? Read(own) : [],
            })],
        });
    }

    /// <summary>Receives a message, and waits until the table has shown it.</summary>
    private void Receive(string command, SocketRecord message)
    {
        Send(command, message);
        Until(() => m_Game.Table.Queue.IsIdle);
    }

    private void Send(string command, SocketRecord message)
    {
        var payload = message.ToSocketObject();
        payload[TableCommands.SOURCE_ROOM] = m_Game.GameId;
        m_Game.Server.Receive(command, payload);
    }

    private static List<PokerCardData> Read(string cards) => [.. Card.ParseAll(cards).Select(static card => new PokerCardData(card))];
}
