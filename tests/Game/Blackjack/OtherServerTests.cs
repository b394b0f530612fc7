using Quillfern.Game.Blackjack.Table;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Socket;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tests.Blackjack;

/// <summary>Feeds a blackjack table with messages as servers other than this project's may send them.</summary>
public sealed class OtherServerTests : StageTest
{
    private const string ROOM = "601";

    private readonly BlackjackGame m_Game;

    public OtherServerTests()
    {
        UserManager.Instance.Information = new UserInformation { UserID = 1001 };
        var table = new Tournament { Uid = "table", SaloonId = 4001, Type = TournamentType.Blackjack, Template = new TournamentTemplate { SeatCount = 5 } };
        Stage.Root.Add(m_Game = new BlackjackGame(new(ROOM, table, "", 2_000, false)));
    }

    [Fact]
    public void A_player_who_sits_down_only_after_the_room_was_described_finds_their_seat()
    {
        Receive(TableCommands.INIT_ROOM, new()
        {
            ["Players"] = new SocketArray { Entry(0, PokerPlayerData.NOBODY, 0), Entry(1, 1002, 5_000) },
            ["Hands"] = new SocketArray(),
        });
        AskBet();
        Stand(1);
        Receive(TableCommands.ON_PLAYER_ADD_TO_SEAT, Entry(3, 1001, 2_000));
        AskBet();
        Until(() => m_Game.Table.OpenStakes.Count > 0);
        Assert.Equal(
            [(1, 1002, 4_000L, false), (3, 1001, 2_000L, true)],
            m_Game.Table.Seats.Players.Select(static player => (player.ServerSeatIndex, player.UserID, player.UserChips, player.IsClientUser)));
        AssertOpen();
    }

    [Fact]
    public void The_table_stays_open_if_the_server_plays_on_for_somebody_who_has_left()
    {
        Receive(TableCommands.INIT_ROOM, new()
        {
            ["Players"] = new SocketArray { Entry(1, 1002, 5_000), Entry(3, 1001, 2_000) },
            ["Hands"] = new SocketArray(),
        });
        AskBet();
        Receive(BlackjackCommands.ON_PLAYER_LEAVES, new() { ["index"] = 1 });
        Stand(1);
        AssertOpen();
    }

    [Fact]
    public void Hands_are_dealt_although_the_server_spells_their_list_otherwise_and_leaves_out_the_totals_of_each_card()
    {
        Receive(TableCommands.INIT_ROOM, new() { ["Players"] = new SocketArray { Entry(3, 1001, 2_000) }, ["hands"] = new SocketArray() });
        Receive(BlackjackCommands.ON_INIT_ROUND, new()
        {
            ["hands"] = new SocketArray
            {
                new SocketObject
                {
                    ["playerIndex"] = 3,
                    ["id"] = 6,
                    ["cards"] = new SocketArray { Card(8), Card(7) },
                    ["handValues"] = new SocketArray { 19 },
                },
            },
        });
        Until(() => m_Game.Table.Hands.Count > 0);
        var hand = m_Game.Table.Hands[6];
        Assert.Equal((2, 0, 19), (hand.cards.Count, hand.PartialShallowCopy(1).handValues.Count, hand.PartialShallowCopy(2).handValues.Single()));

        static SocketObject Card(int value) => new() { ["suit"] = 0, ["value"] = value };
    }

    private void AskBet() => Receive(BlackjackCommands.ON_ASK_BET, new()
    {
        ["decisionTime"] = 15L,
        ["bets"] = new SocketArray { 100L, 250L },
        ["playersChips"] = new SocketArray { 0, 4_000, 0, 0, 0 },
    });

    private void Stand(int seat) =>
        Receive(BlackjackCommands.ON_STAND, new() { ["newHand"] = new SocketObject { ["playerIndex"] = seat, ["id"] = 2 * seat } });

    /// <summary>Waits for as long as the game may need to replace a connection on which messages seem to be missing.</summary>
    private void AssertOpen()
    {
        Wait(6);
        Assert.Equal(ConnectionState.Offline, m_Game.Server.SFSConnectionState);
    }

    /// <summary>Makes the entry of a player, who is named only on its upper level.</summary>
    private static SocketObject Entry(int seat, int player, int chips) => new()
    {
        ["index"] = seat,
        ["userId"] = player,
        ["chips"] = chips,
        ["playerData"] = player == PokerPlayerData.NOBODY
            ? new SocketObject { ["vandrelId"] = player, ["looks"] = new SocketObject() }
            : new SocketObject { ["looks"] = new SocketObject() },
    };

    private void Receive(string command, SocketObject payload)
    {
        payload[TableCommands.SOURCE_ROOM] = ROOM;
        m_Game.Server.Receive(command, payload);
    }
}
