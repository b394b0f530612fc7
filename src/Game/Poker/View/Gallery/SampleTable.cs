using Quillfern.Engine;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Poker.Table;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View.Gallery;

/// <summary>A table without a server: it is told what a list of messages says, through the game's own logic.</summary>
internal sealed class SampleTable : Component, IUpdate
{
    private static readonly (string Name, string Picture)[] m_People =
    [
        ("Marigold", "avatar_01_nana"), ("Çağrı", "avatar_10_cat"), ("Oskar V.", "avatar_02_captain"), ("Zoë", "avatar_03_amara"),
        ("Thistledown", "avatar_12_wolf"), ("İpek", "avatar_05_leyla"), ("Дмитрий", "avatar_06_raj"), ("Bramble", "avatar_13_redpanda"),
        ("Ana María", "avatar_07_pippa"),
    ];

    private readonly PokerGame m_Game;
    private readonly IReadOnlyList<(string Command, SocketObject Payload)> m_Messages;
    private double m_NextAt;
    private int m_Told;

    private SampleTable(PokerGame game, IReadOnlyList<(string, SocketObject)> messages) => (m_Game, m_Messages) = (game, messages);

    /// <summary>Messages that are told at once, to begin in the middle of a hand.</summary>
    public int HurriesTo { get; set; }
    public bool IsOver => m_Told == m_Messages.Count && m_Game.Table.Queue.IsIdle;

    public static PokerGame Make(PokerRoomData room, SampleHand? hand = null)
    {
        var blinds = new BlindLevel(room.smallBlind, room.bigBlind);
        var template = new TournamentTemplate { SeatCount = room.seats, BlindLevels = [blinds] };
        var game = new PokerGame("sample", new Tournament { Uid = "sample", SaloonId = 0, Template = template }, "", 0, false) { Stretch = 0 };
        game.Add(new PokerView(game));
        game.AddComponent(new SampleTable(game, [(TableCommands.INIT_ROOM, room.ToSocketObject()), .. hand?.Messages ?? []]));
        return game;
    }

    /// <summary>People with these stacks, as the room is told to somebody who comes in.</summary>
    public static PokerRoomData Room(int own, long smallBlind, params long[] stacks) => new()
    {
        seatIndex = own,
        seats = stacks.Length,
        smallBlind = smallBlind,
        bigBlind = 2 * smallBlind,
        playerData = [.. stacks.Select((chips, seat) => Player(seat, chips, own, stacks.Length)).Where(static player => player.UserChips > 0)],
    };

    public void Update()
    {
        if (m_Told == m_Messages.Count || Stage.Current.Time.Scaled < m_NextAt) return;
        var hurries = m_Told < HurriesTo;
        if (!hurries && !m_Game.Table.Queue.IsIdle) return;
        Tell(m_Messages[m_Told++]);
        // The table hurries by itself when more than one message waits.
        while (hurries && m_Told < HurriesTo && m_Told % 8 != 0) Tell(m_Messages[m_Told++]);
    }

    private void Tell((string Command, SocketObject Payload) message)
    {
        message.Payload[TableCommands.SOURCE_ROOM] = m_Game.GameId;
        m_Game.Table.Server.Receive(message.Command, message.Payload);
        if (message.Command == TableCommands.ON_TURN_START && m_Told >= HurriesTo) m_NextAt = Stage.Current.Time.Scaled + 0.9;
    }

    // Whoever plays here is Thistledown, wherever he sits.
    private static PokerPlayerData Player(int seat, long chips, int own, int count)
    {
        var (name, picture) = m_People[(seat - own + 4 + m_People.Length) % m_People.Length];
        return new PokerPlayerData
        {
            ServerSeatIndex = seat,
            UserID = 1000 + seat,
            UserName = name,
            UserAvatarURL = picture,
            UserChips = chips,
        };
    }
}
