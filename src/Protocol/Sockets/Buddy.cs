using System.Globalization;

namespace Quillfern.Protocol.Sockets;

/// <summary>An entry of a player's buddy list. The server decides who is in the list, and describes each buddy by variables.</summary>
/// <param name="Name">The buddy's user id as text.</param>
/// <param name="Id">The number under which the buddy receives messages; <see cref="OFFLINE"/> while they aren't connected.</param>
/// <param name="Variables">Bools, ints, doubles, texts, objects and arrays, by their names.</param>
public sealed record Buddy(string Name, int Id, SocketObject Variables)
{
    public const int OFFLINE = -1;

    /// <summary>The variable that says whether the buddy is online.</summary>
    public const string ONLINE = "$__BV_ONLINE__";

    /// <summary>The variable that names what the buddy is doing.</summary>
    public const string STATE = "$__BV_STATE__";

    public bool IsOnline => Id != OFFLINE && Variables.Bool(ONLINE, true);

    /// <summary>The buddy's user id; 0 if the name is no number.</summary>
    public int UserId => int.TryParse(Name, NumberStyles.None, CultureInfo.InvariantCulture, out var id) ? id : 0;

    /// <summary>Returns the message with a player's whole list. The player's own variables and states, which it could have, are empty.</summary>
    public static SystemMessage ToList(IEnumerable<Buddy> buddies) => new(SystemAction.BuddyList, new()
    {
        ["bl"] = SocketArray.Of(buddies, static buddy => buddy.ToArray()),
        ["mv"] = new SocketArray(),
        ["bs"] = Array.Empty<string>(),
    });

    public static SystemMessage ToRemoved(string name) => new(SystemAction.BuddyRemoved, new() { ["bn"] = name });

    public SystemMessage ToAdded() => new(SystemAction.BuddyAdded, new() { ["bn"] = ToArray() });

    public SystemMessage ToVariables() => new(SystemAction.BuddyVariables, new() { ["bn"] = Name, ["bv"] = Write(Variables) });

    /// <summary>Returns the message that the buddy has come online or gone offline.</summary>
    public SystemMessage ToOnline() => new(SystemAction.BuddyOnline, new() { ["bn"] = Name, ["bi"] = Id, ["o"] = (sbyte)(IsOnline ? 0 : 1) });

    public static Buddy Read(SocketValue value) => value.Get<SocketArray>() is [var id, var name, _, var variables, ..]
        ? new Buddy(name.Get<string>(), id.Get<int>(), []).With(variables.Get<SocketArray>())
        : throw new SocketDataException("A buddy without variables.");

    /// <summary>Returns the buddy as they are after coming online with this id, or after going offline.</summary>
    public Buddy With(int id) => With([new SocketArray { ONLINE, KindOf(true), id != OFFLINE }]) with { Id = id };

    /// <summary>Returns the buddy with these variables. All others stay as they are.</summary>
    public Buddy With(SocketArray variables)
    {
        var all = new SocketObject();
        foreach (var (name, value) in Variables) all[name] = value;
        foreach (var variable in variables)
        {
            if (variable.Get<SocketArray>() is not [var name, _, var value, ..]) throw new SocketDataException("A buddy's variable without a value.");
            all[name.Get<string>()] = value;
        }
        return this with { Variables = all };
    }

    /// <summary>Returns the buddy as they are sent: id, name, whether they are blocked, variables. Each variable is an array, too: name, kind, value.</summary>
    private SocketArray ToArray()
    {
        const bool IS_BLOCKED = false;
        return [Id, Name, IS_BLOCKED, Write(Variables)];
    }

    private static SocketArray Write(SocketObject variables) =>
        SocketArray.Of(variables, static variable => new SocketArray { variable.Key, KindOf(variable.Value), variable.Value });

    private static sbyte KindOf(SocketValue value) => value.Type switch
    {
        WireType.Bool => 1,
        WireType.Int => 2,
        WireType.Double => 3,
        WireType.Text => 4,
        WireType.Object => 5,
        WireType.Array => 6,
        _ => throw new SocketDataException($"A buddy's variable can't be {value.Type}."),
    };
}
