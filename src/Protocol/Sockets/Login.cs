namespace Quillfern.Protocol.Sockets;

/// <summary>
/// Asks to enter a zone, a part of the server. The parameters say who the player is: see <see cref="Tables.PlayerLogin"/>.
/// </summary>
public sealed class LoginRequest : SocketRecord
{
    public string Zone = "";
    public string User = "";

    /// <summary>
    /// Empty, since the parameters prove who the player is. Other clients may send the MD5 of session token and password, as lower-case
    /// hexadecimal digits.
    /// </summary>
    public string Password = "";
    public SocketObject Parameters = [];

    protected override void Fields(SocketKeys keys)
    {
        Zone = keys.Text("zn", Zone);
        User = keys.Text("un", User);
        Password = keys.Text("pw", Password);
        Parameters = keys.Object("p", Parameters);
    }
}

/// <summary>Why the server refuses a log-in. A wrong token is one that doesn't belong to the player.</summary>
public enum LoginRefusal : short
{
    None = 0,
    UnknownZone = 1,
    Token = 3,
    Banned = 4,
}

public sealed class LoginAnswer : SocketRecord
{
    /// <summary>The reason for a refusal. After a refusal, the other fields aren't sent.</summary>
    public LoginRefusal Refusal;
    public int Id;

    /// <summary>A name that no other connection has.</summary>
    public string User = "";
    public string Zone = "";
    public short PlayerId;
    public short ReconnectionSeconds;
    public List<RoomEntry> Rooms = [];

    /// <inheritdoc cref="NumberedRequest.KNOWN"/>
    public bool KnowsNumbers;

    protected override void Fields(SocketKeys keys)
    {
        Refusal = (LoginRefusal)keys.Short("ec", (short)Refusal, unless: 0);
        if (Refusal != LoginRefusal.None) return;
        Id = keys.Int("id", Id);
        User = keys.Text("un", User);
        Zone = keys.Text("zn", Zone);
        PlayerId = keys.Short("pi", PlayerId);
        ReconnectionSeconds = keys.Short("rs", ReconnectionSeconds);
        Rooms = keys.List("rl", Rooms, RoomEntry.Read, static room => room.ToArray());
        KnowsNumbers = keys.Object("p", new() { [NumberedRequest.KNOWN] = KnowsNumbers }).Bool(NumberedRequest.KNOWN);
    }
}

/// <summary>A room as system messages describe it.</summary>
public sealed record RoomEntry(int Id, string Name)
{
    private const string GROUP = "default";

    /// <summary>
    /// Returns the room as it is sent: id, name, group, three flags (game, hidden, password), users, capacity, variables.
    /// </summary>
    public SocketArray ToArray() => [Id, Name, GROUP, false, false, false, (short)0, (short)0, new SocketArray()];

    /// <summary>Returns the message that tells a client that it has entered this room.</summary>
    public SystemMessage ToJoined() => new(SystemAction.JoinRoom, new SocketObject { ["r"] = ToArray(), ["ul"] = new SocketArray() });

    public static RoomEntry Read(SocketValue value)
    {
        var room = value.Get<SocketArray>();
        return room.Count >= 2 ? new(room[0].Get<int>(), room[1].Get<string>()) : throw new SocketDataException("A room without a name.");
    }
}
