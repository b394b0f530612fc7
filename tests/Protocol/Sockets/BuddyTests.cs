/*
 * Checks how buddies are written to socket messages and how a buddy list changes as such messages
 * are applied. The first test compares exact JSON, including the short keys. The second applies a
 * list, online, variable and removal messages in turn to one BuddyList, so each step depends on
 * the state left by the one before. The last sends entries that are too short.
 */
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tests.Sockets;

public class BuddyTests
{
    [Fact]
    public void Buddies_are_written_as_the_contract_says()
    {
        var bo = new Buddy("1002", Buddy.OFFLINE, new()
        {
            ["isUnranked"] = false,
            ["rankIndex"] = 2,
            ["buyin"] = 0.5,
            [Buddy.STATE] = "Playing",
            ["table"] = new SocketObject(),
            ["rooms"] = new SocketArray(),
        });
        // Each variable is a triple of name, type number and value. The type follows from the
        // value: 1 for a bool, 2 for an int, 3 for a double, 4 for text, 5 for an object and 6 for
        // an array.
        const string VARIABLES = """
            [["isUnranked",1,false],["rankIndex",2,2],["buyin",3,0.5],["$__BV_STATE__",4,"Playing"],["table",5,{}],["rooms",6,[]]]
            """;
        Assert.Equal($$"""{"bl":[[-1,"1002",false,{{VARIABLES}}]],"mv":[],"bs":[]}""", $"{Buddy.ToList([bo]).Payload}");
        Assert.Equal($$"""{"bn":"1002","bv":{{VARIABLES}}}""", $"{bo.ToVariables().Payload}");
        Assert.Equal("""{"bn":"1002","bi":-1,"o":1}""", $"{bo.ToOnline().Payload}");
        var message = new BuddyMessage("hello", new() { ["a"] = 1 });
        // The receiver is sent as rc and the sender as u. Each with expression copies the original
        // message, so the second one has no receiver.
        Assert.Equal("""{"c":0,"a":7,"p":{"t":5,"rc":8,"m":"hello","p":{"a":1}}}""", $"{(message with { Receiver = 8 }).ToSocketObject()}");
        Assert.Equal("""{"c":0,"a":7,"p":{"t":5,"u":9,"m":"hello","p":{"a":1}}}""", $"{(message with { Sender = 9 }).ToSocketObject()}");
    }

    [Fact]
    public void A_buddy_list_follows_the_messages_of_the_server()
    {
        var (list, bo, cleo) = (
            new BuddyList(),
            new Buddy("1002", Buddy.OFFLINE, new() { [Buddy.ONLINE] = false, ["rankIndex"] = 1, ["leagueIndex"] = 3 }),
            new Buddy("1003", 7, []));
        // Apply returns the buddies that the message changed, here both.
        Assert.Equal(2, list.Apply(Buddy.ToList([bo, cleo])).Count);
        // Cleo has no variables, so her id of 7 is enough to make her online.
        Assert.Equal((false, true), (list.Find("1002")!.IsOnline, list.Find("1003")!.IsOnline));

        // Some servers don't send the variables again when a buddy comes online.
        var online = new Buddy("1002", 5, []).ToOnline();
        Assert.Single(list.Apply(online));
        // The same message again changes nothing and so reports nobody.
        Assert.Empty(list.Apply(online));
        // New variables are merged into the old ones: rankIndex goes from 1 to 2 and leagueIndex
        // stays 3. The message carries no id, so the buddy stays online.
        list.Apply((bo with { Variables = new() { ["rankIndex"] = 2 } }).ToVariables());
        var now = list.Find("1002")!;
        Assert.Equal((true, 3, 2), (now.IsOnline, now.Variables.Int("leagueIndex"), now.Variables.Int("rankIndex")));
        // This buddy still has the id -1, and that id takes them offline although the message is
        // the one for coming online.
        list.Apply(bo.ToOnline());
        Assert.False(list.Find("1002")!.IsOnline);

        // After a lost connection, the list comes again, without buddies who were removed in the meantime.
        Assert.Equal(["1003", "1002"], list.Apply(Buddy.ToList([bo])).Select(static buddy => buddy.Name));
        // Cleo was missing from the second list. She is reported as changed above, so that a
        // caller learns of it, but can't be found any more.
        Assert.Null(list.Find("1003"));
        Assert.Single(list.Apply(Buddy.ToRemoved("1002")));
        Assert.Null(list.Find("1002"));
    }

    [Fact]
    public void Incomplete_buddies_are_refused()
    {
        var list = new BuddyList();
        // The entries are empty, without variables, and with a variable that has a name but
        // neither type nor value.
        foreach (var broken in (SocketArray[])[[], [5, "1002", false], [5, "1002", false, new SocketArray { new SocketArray { "rankIndex" } }]])
            Assert.Throws<SocketDataException>(() => list.Apply(new(SystemAction.BuddyAdded, new() { ["bn"] = broken })));
    }
}
