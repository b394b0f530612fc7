/*
 * Checks the socket messages of a poker table against their wire format. Most tests build a
 * record, turn it into a SocketObject and read it back with SocketRecord.Read, or read a payload
 * written by hand. They cover the nesting and number types of the keys, what missing data means,
 * and values that the records work out while reading, such as seats, totals and hand ranks.
 */
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Protocol.Tests.Tables;

public class TableMessageTests
{
    [Fact]
    public void The_room_is_read_as_it_was_sent()
    {
        // Two cards are given by numbers and one by enum values, which are the same thing: 12 and
        // 3 are the ace of spades. The chips of long.MaxValue would show a loss of digits.
        var room = new PokerRoomData
        {
            name = "501",
            seatIndex = 2,
            smallBlind = 50,
            bigBlind = 100,
            setPlayerInTurnIndex = 2,
            turnData = new PokerTurnStartData { ServerSeatIndex = 2, RaiseSteps = 100, CallAmount = 50, TurnTime = 15 },
            tableCards = [new PokerCardData(12, 3), new PokerCardData(0, 0), new PokerCardData(CardValue.Ten, CardSuit.Hearts)],
            playerData = [new() { ServerSeatIndex = 2, UserID = 1001, UserName = "Guest1001", UserChips = long.MaxValue }],
        };
        var payload = room.ToSocketObject();
        // The data of the room is nested under initRoomData, and the blinds go out as ints. As
        // getters are strict, a long here would break readers that ask for an int.
        Assert.Equal(WireType.Int, payload.Object("initRoomData")!.TypeOf("bigblind"));

        var read = SocketRecord.Read<PokerRoomData>(payload);
        // Writing the copy again and comparing the JSON covers the keys that are sent without
        // listing the members.
        Assert.Equal(payload.ToJson(), read.ToSocketObject().ToJson());
        Assert.Equal(new PokerCardData(CardValue.Ace, CardSuit.Spades), read.tableCards[0]);
        Assert.Equal((2, 100, 15), (read.turnData!.ServerSeatIndex, read.turnData.RaiseSteps, read.turnData.TurnTime));
        Assert.Equal((1001, long.MaxValue), (read.playerData[0].UserID, read.playerData[0].UserChips));
    }

    [Fact]
    public void A_room_without_its_data_is_malformed_and_one_without_a_turn_has_none()
    {
        Assert.Throws<SocketDataException>(() => SocketRecord.Read<PokerRoomData>(new SocketObject { ["name"] = "501" }));
        var empty = SocketRecord.Read<PokerRoomData>(new SocketObject { ["initRoomData"] = new SocketObject() });
        // With an empty initRoomData, -1 says that nobody is in turn, as 0 would be a seat. The
        // lists are empty, not null.
        Assert.Equal((-1, 0, 0), (empty.setPlayerInTurnIndex, empty.tableCards.Count, empty.playerData.Count));
    }

    /// <summary>
    /// The JSON has to appear in the contract character for character, so the order of the keys
    /// matters, and so do values such as the empty avatar address. The range [1..] drops the
    /// opening brace to make room for sourceRoom.
    /// </summary>
    [Fact]
    public void The_room_is_sent_exactly_like_the_example_in_the_contract()
    {
        var room = new PokerRoomData
        {
            name = "501",
            seatIndex = 2,
            smallBlind = 50,
            bigBlind = 100,
            playerData =
            [
                new()
                {
                    ServerSeatIndex = 2, UserChips = 10000, UserChipsDeducted = 10000, UserChipsBroughtToTable = 10000, UserID = 1001,
                    UserName = "Guest1001", UserLevel = 1, UserAvatarURL = "", UserChipsOnBank = 40000, UserRingCount = 0,
                },
            ],
        };
        // The table adds its number in front.
        Assert.Contains("""{"sourceRoom":"501",""" + room.ToSocketObject().ToJson()[1..], ContractDocuments.Text);
    }

    /// <summary>
    /// The plain 400 is stored as an int, and money is read as a long; 400L would be accepted.
    /// </summary>
    [Fact]
    public void An_int_where_a_long_is_due_breaks_the_message() =>
        Assert.Throws<SocketDataException>(() => SocketRecord.Read<PokerMoveData>(new SocketObject { ["index"] = 1, ["money"] = 400 }));

    [Fact]
    public void Stacks_of_a_new_hand_belong_to_the_seats_in_order()
    {
        // The stacks come without seat numbers, so the position in the array is the seat. The 0 of
        // seat 1 has to stay, or the 2500 would move from seat 2 to seat 1.
        var hand = SocketRecord.Read<PokerNewHandData>(new SocketObject { ["roundsStarted"] = 7, ["playerChips"] = new SocketArray { 1000L, 0L, 2500L } });
        Assert.Equal([new(0, 1000), new(1, 0), new(2, 2500)], hand.playerData);
    }

    [Fact]
    public void A_winner_adds_up_their_pots()
    {
        var sent = new PokerDevideWinningsData
        {
            players =
            [
                new()
                {
                    index = 3, handType = "fullhouse", win = [new(300, 0), new(120, 1)],
                    cards = [new(CardValue.Ace, CardSuit.Hearts)],
                },
            ],
        };
        var winner = SocketRecord.Read<PokerDevideWinningsData>(sent.ToSocketObject()).players.Single();
        // The total is the sum of both pots, 300 + 120 = 420. The rank of 6 belongs to the hand
        // type fullhouse.
        Assert.Equal((420, 6, new PokerCardData(12, 2)), (winner.totalWon, winner.handRank, winner.cards[0]));
        // Hand types are case-sensitive, and an unknown one gives -1 instead of an exception.
        Assert.Equal(-1, PokerDevideWinningsData.getHandRank("FullHouse"));
    }

    [Fact]
    public void A_missing_key_is_reported()
    {
        var lines = new List<string>();
        // The event is static, so the handler has to be removed below, or later reads elsewhere
        // would go on adding to this list.
        SocketRecord.OnMissingKey += lines.Add;
        var move = SocketRecord.Read<PokerMoveData>(new PokerMoveData { index = 1 }.ToSocketObject());
        // A move with only its index set still writes its other keys with default values, so
        // nothing is missing.
        Assert.Empty(lines);
        // An empty payload is reported through the event and doesn't throw.
        _ = SocketRecord.Read<PokerDealerIndexData>([]);
        SocketRecord.OnMissingKey -= lines.Add;
        Assert.Equal(1, move.index);
        Assert.Equal(["Parse Error: Missing dealer_index."], lines);
    }

    [Fact]
    public void Only_the_leaving_player_receives_their_balance()
    {
        var left = new PokerPlayerRemoveData { index = 3, chipsLeft = 500, userId = 1003 }.ToSocketObject();
        // No balance was set, so the key bank is left out altogether. The message for the other
        // players then has nothing about it.
        Assert.Equal((1003, false), (left.Object("playerData")!.Int("userId"), left.Contains("bank")));
        Assert.Equal(1003, SocketRecord.Read<PokerPlayerRemoveData>(left).userId);
    }
}
