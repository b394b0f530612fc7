using Quillfern.Engine;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>A table without a server. It feeds a list of messages to the game's own logic.</summary>
internal sealed class SampleTable : Component, IUpdate
{
    public const string GAME_ID = "sample";

    private const double THINKING = 0.9;

    /// <summary>
    /// The most messages sent in one frame. With more than one waiting, the table hurries; with more than ten, it asks for a new
    /// connection.
    /// </summary>
    private const int MOST_WAITING = 8;

    private static readonly (string Name, string Picture)[] m_People =
    [
        ("Marigold", "avatar_01_nana"), ("Çağrı", "avatar_10_cat"), ("Oskar V.", "avatar_02_captain"),
        ("Zoë", "avatar_03_amara"), ("Thistledown", "avatar_12_wolf"), ("İpek", "avatar_05_leyla"),
        ("Дмитрий", "avatar_06_raj"), ("Bramble", "avatar_13_redpanda"), ("Ana María", "avatar_07_pippa"),
    ];

    private readonly PokerGame m_Game;
    private readonly IReadOnlyList<(string Command, SocketObject Payload)> m_Messages;
    private Action? m_Then;
    private double m_NextAt;
    private int m_Sent, m_HurriesTo, m_StopsAt = int.MaxValue;

    private SampleTable(PokerGame game, SampleHand? hand, PokerRoomData room)
    {
        (m_Game, Hand) = (game, hand);
        m_Messages = [(TableCommands.INIT_ROOM, room.ToSocketObject()), .. hand?.Messages ?? []];
    }

    public SampleHand? Hand { get; }

    /// <param name="kind">The kind of table. A cash table if null.</param>
    public static PokerGame Make(PokerRoomData room, SampleHand? hand = null, Tournament? kind = null)
    {
        var template = new TournamentTemplate { SeatCount = room.seats, BlindLevels = [new BlindLevel(room.smallBlind, room.bigBlind)] };
        kind ??= new Tournament { Uid = GAME_ID, SaloonId = 0, LanguageKeyName = "CASH_TABLE_3", Template = template };
        var game = new PokerGame(new(GAME_ID, kind, "", 0, false)) { Stretch = 0 };
        game.View = PokerTables.Dress(game);
        game.AddComponent(new SampleTable(game, hand, room));
        return game;
    }

    /// <summary>Describes a table with these stacks, as the server does for a player who joins.</summary>
    /// <param name="own">The local player's seat. This player is always called Thistledown.</param>
    /// <param name="smallBlind">The small blind. The big blind is twice as high.</param>
    /// <param name="stacks">The chips at each seat; 0 for an empty one.</param>
    public static PokerRoomData Room(int own, long smallBlind, params long[] stacks) => new()
    {
        seatIndex = own,
        seats = stacks.Length,
        smallBlind = smallBlind,
        bigBlind = 2 * smallBlind,
        playerData = [.. stacks.Select((chips, seat) => Player(seat, chips, m_People[(seat - own + 4 + m_People.Length) % m_People.Length]))
            .Where(static player => player.UserChips > 0)],
    };

    /// <summary>Hurries to a named moment of the hand and plays from there to the next one.</summary>
    /// <param name="moment">The name of the moment.</param>
    /// <param name="then">Called when the moment is reached, to show something that isn't part of the hand.</param>
    public void PlayFrom(string moment, Action? then = null)
    {
        m_Then = then;
        // The message that describes the room comes before those of the hand.
        m_HurriesTo = Hand!.Moments[moment] + 1;
        m_StopsAt = Hand.Moments.Values.Where(at => at + 1 > m_HurriesTo).DefaultIfEmpty(int.MaxValue - 1).Min() + 1;
    }

    public void Update()
    {
        while (m_Sent < m_HurriesTo && m_Sent < m_Messages.Count)
        {
            SendNext();
            if (m_Sent % MOST_WAITING == 0) return;
        }
        if (!m_Game.Table.Queue.IsIdle) return;
        m_Then?.Invoke();
        m_Then = null;
        if (m_Sent < Math.Min(m_Messages.Count, m_StopsAt) && Stage.Current.Time.Scaled >= m_NextAt) SendNext();
    }

    private void SendNext()
    {
        var (command, payload) = m_Messages[m_Sent++];
        payload[TableCommands.SOURCE_ROOM] = m_Game.GameId;
        m_Game.Table.Server.Receive(command, payload);
        if (command == TableCommands.ON_TURN_START && m_Sent > m_HurriesTo) m_NextAt = Stage.Current.Time.Scaled + THINKING;
    }

    private static PokerPlayerData Player(int seat, long chips, (string Name, string Picture) person) => new()
    {
        ServerSeatIndex = seat,
        UserID = 1000 + seat,
        UserName = person.Name,
        UserLevel = 27 - 3 * seat,
        UserAvatarURL = person.Picture,
        UserChips = chips,
        UserChipsOnBank = chips * (1 + seat * 7),
        League = new(seat * 5 % 8, seat % 3, IsUnranked: seat == 7),
    };
}
