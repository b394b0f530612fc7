using Quillfern.Engine;
using Quillfern.Game.Blackjack.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Blackjack;

/// <summary>A table without a server. It feeds the messages of a round to the game's own logic, and stops after the last message.</summary>
internal sealed class SampleRound : Component, IUpdate
{
    private const int SEATS = 5;

    private static readonly (string Name, string Picture, long Chips)[] m_People =
    [
        ("Thistledown", "avatar_12_wolf", 10_000), ("Oskar V.", "avatar_02_captain", 8_000), ("İpek", "avatar_05_leyla", 12_400),
        ("Zoë", "avatar_03_amara", 4_250), ("Bramble", "avatar_13_redpanda", 8_800),
    ];

    private readonly BlackjackGame m_Game;
    private readonly Queue<(string Command, SocketRecord Record)> m_Messages = [];
    private readonly Dictionary<int, BlackjackHandData> m_Hands = [];

    private SampleRound(BlackjackGame game) => m_Game = game;

    public static BlackjackGame Make()
    {
        var template = new TournamentTemplate
        {
            SeatCount = SEATS,
            BlackjackLevels = [new(100), new(250), new(500), new(1_000)],
            MinBuyInValue = 2_000,
            MaxBuyInValue = 20_000,
        };
        var kind = new Tournament
        {
            Uid = "sample",
            SaloonId = 0,
            DisplayIndex = 1,
            LanguageKeyName = "BLACKJACK_TABLE_2",
            Type = TournamentType.Blackjack,
            Template = template,
        };
        var game = new BlackjackGame(new("sample", kind, "", 0, false)) { Stretch = 0 };
        game.Add(BlackjackFeature.Dress(game));
        game.AddComponent(new SampleRound(game));
        return game;
    }

    /// <summary>Describes the room and opens the bets.</summary>
    /// <param name="dearer">The factor by which everybody has more chips than usual.</param>
    public SampleRound Open(int dearer = 1)
    {
        var players = m_People.Select((person, seat) => new PokerPlayerData
        {
            ServerSeatIndex = seat,
            UserID = seat == 0 ? (int)UserManager.Instance.Information.UserID : 1000 + seat,
            UserName = person.Name,
            UserLevel = 27 - 3 * seat,
            UserAvatarURL = person.Picture,
            UserChips = dearer * person.Chips,
        });
        Queue(TableCommands.INIT_ROOM, new BlackjackRoomData { Players = [.. players] });
        return Queue(BlackjackCommands.ON_ASK_BET, new BlackjackAskBetData
        {
            decisionTime = 15,
            bets = [100, 250, 500, 1_000],
            playersChips = [.. m_People.Select(person => dearer * person.Chips)],
        });
    }

    public SampleRound Bet(int seat, long stake) =>
        Queue(BlackjackCommands.ON_BET_PLACED, new BlackjackBetPlacedData { hand = AddHand(2 * seat, stake, "", []) });

    /// <param name="cards">The cards and the total of each seat, such as "8d 8s 16", with the dealer's last. Empty for a seat that doesn't
    /// play.</param>
    public SampleRound Deal(params ReadOnlySpan<string> cards)
    {
        for (var seat = 0; seat < cards.Length; seat++)
            if (cards[seat].Length > 0) Lay(2 * seat, cards[seat]);
        m_Hands[2 * SEATS].cards.Add(BlackjackHandData.HiddenCard);
        return Queue(
            BlackjackCommands.ON_INIT_ROUND, new BlackjackRoundData { CardDealTime = 4_000, Hands = [.. m_Hands.Values.OrderBy(static hand => hand.id)] });
    }

    public SampleRound Ask(int hand, bool canSplit = false) => Queue(BlackjackCommands.ON_NEXT_ACTION, new BlackjackNextDecisionData
    {
        index = hand / 2,
        handId = hand,
        decisionTime = 15,
        playersChips = 9_000,
        handValue = m_Hands[hand].amountBet,
        hit = true,
        stand = true,
        @double = true,
        split = canSplit,
    });

    public SampleRound Split(int hand, string first, string second)
    {
        AddHand(hand + 1, m_Hands[hand].amountBet, "", []);
        return Queue(BlackjackCommands.ON_SPLIT, new BlackjackSplitData { hand1 = Lay(hand, first), hand2 = Lay(hand + 1, second) });
    }

    public SampleRound Hit(int hand, string cards) => Queue(BlackjackCommands.ON_HIT, new BlackjackDecisionData { newHand = Lay(hand, cards) });
    public SampleRound Draw(string cards) => Queue(BlackjackCommands.ON_DEALER_CARDS, new BlackjackDecisionData { newHand = Lay(2 * SEATS, cards) });

    /// <param name="won">The chips that come back for each seat's bet.</param>
    public SampleRound End(params ReadOnlySpan<long> won)
    {
        for (var seat = 0; seat < won.Length; seat++) m_Hands[2 * seat].amountWon = won[seat];
        return Queue(BlackjackCommands.ON_END_ROUND, new BlackjackEndRoundData { hands = [.. m_Hands.Values.Where(static hand => hand.playerIndex < SEATS)] });
    }

    public void Update()
    {
        // Only the last message is played with its animation.
        var queue = m_Game.Table.Queue;
        while (queue.IsIdle && m_Messages.TryDequeue(out var next))
        {
            queue.CatchesUp = m_Messages.Count > 0;
            var payload = next.Record.ToSocketObject();
            payload[TableCommands.SOURCE_ROOM] = m_Game.GameId;
            m_Game.Server.Receive(next.Command, payload);
        }
    }

    private SampleRound Queue(string command, SocketRecord record)
    {
        m_Messages.Enqueue((command, record));
        return this;
    }

    /// <summary>
    /// Changes a hand's cards. This makes a new record each time, since earlier messages that are still waiting refer to the old one.
    /// </summary>
    private BlackjackHandData Lay(int id, string text)
    {
        var words = text.Split(' ');
        return AddHand(id, m_Hands.GetValueOrDefault(id)?.amountBet ?? 0, string.Join(' ', words[..^1]), [.. words[^1].Split('/').Select(int.Parse)]);
    }

    private BlackjackHandData AddHand(int id, long stake, string cards, List<int> values) => m_Hands[id] = new()
    {
        id = id,
        playerIndex = id / 2,
        amountBet = stake,
        cards = SampleHand.Read(cards),
        handValues = values,
        handValuesPerCard = [.. cards.Split(' ').Select(_ => values)],
        busted = values is [> 21],
        blackjack = values is [21] && cards.Split(' ').Length == 2,
    };
}
