using Quillfern.Cards;
using Quillfern.Engine.Ui;
using Quillfern.Game.Blackjack.Hud;
using Quillfern.Game.Blackjack.Table;
using Quillfern.Game.Blackjack.View;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Socket;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tests.Blackjack;

/// <summary>Loses the connection in the middle of a round, and goes on with the next one.</summary>
public sealed class BrokenRoundTests : StageTest
{
    private readonly BlackjackGame m_Game;

    public BrokenRoundTests()
    {
        UserManager.Instance.Information = new UserInformation { UserID = 1000 };
        m_Game = (BlackjackGame)ShowExhibit("Blackjack");
        GoOnWith([]);
    }

    [Fact]
    public void The_dealer_invites_no_more_bets_when_the_cards_have_been_dealt_meanwhile()
    {
        var dealer = m_Game.Find<BlackjackView>().Single().Dealer;
        Wait(1);
        var rest = dealer.Hand.X;
        Send(BlackjackCommands.ON_ASK_BET, new BlackjackAskBetData { decisionTime = 15, bets = [100] });
        Until(() => !IsAtRest(), 2);
        GoOnWith([HandOf(0)]);
        Until(IsAtRest, 2);

        bool IsAtRest() => Math.Abs(dealer.Hand.X - rest) < 20;
    }

    [Fact]
    public void The_next_round_is_shown_in_full_even_if_its_first_messages_come_together()
    {
        Send(BlackjackCommands.ON_DEALER_CARDS, new BlackjackDecisionData { newHand = HandOf(5) });
        Until(() => m_Game.Table.Queue.IsIdle);
        GoOnWith([]);
        for (var time = 0; time < 3; time++) Send(BlackjackCommands.ON_ASK_BET, new BlackjackAskBetData { decisionTime = 15, bets = [100] });
        Until(() => m_Game.Table.Queue.IsIdle);
        Send(BlackjackCommands.ON_INIT_ROUND, new BlackjackRoundData { CardDealTime = 2_000, Hands = [HandOf(0), HandOf(5)] });
        Wait(1);
        Assert.False(m_Game.Table.Queue.IsIdle);
    }

    [Fact]
    public void The_tile_names_no_winner_of_a_round_that_is_over()
    {
        var tile = new MultiTableBlackjack(m_Game);
        Stage.Root.Add(tile);
        var won = HandOf(0);
        won.amountWon = 200;
        Send(BlackjackCommands.ON_END_ROUND, new BlackjackEndRoundData { hands = [won] });
        Until(() => Shown().Contains("WINNER"));
        GoOnWith([HandOf(0)]);
        Assert.DoesNotContain("WINNER", Shown());

        IEnumerable<string> Shown() => tile.Find<Label>().Where(static label => label.IsActiveInTree).Select(static label => label.Shown);
    }

    private static BlackjackHandData HandOf(int seat) => new()
    {
        id = 2 * seat,
        playerIndex = seat,
        amountBet = 100,
        cards = [.. Card.ParseAll("Th 9c").Select(static card => new PokerCardData(card))],
        handValues = [19],
        handValuesPerCard = [[10], [19]],
    };

    /// <summary>Replaces the connection, and describes a round with these hands.</summary>
    private void GoOnWith(List<BlackjackHandData> hands)
    {
        m_Game.Server.SFSConnectionState = ConnectionState.Disconnected;
        Send(TableCommands.INIT_ROOM, new BlackjackRoomData
        {
            Players = [new() { ServerSeatIndex = 0, UserID = 1000, UserChips = 5_000 }, new() { ServerSeatIndex = 1, UserID = 1001, UserChips = 5_000 }],
            Hands = hands,
        });
        m_Game.Server.SFSConnectionState = ConnectionState.Online;
        Until(() => m_Game.Table.Queue.IsIdle);
    }

    private void Send(string command, SocketRecord message)
    {
        var payload = message.ToSocketObject();
        payload[TableCommands.SOURCE_ROOM] = m_Game.GameId;
        m_Game.Server.Receive(command, payload);
    }
}
