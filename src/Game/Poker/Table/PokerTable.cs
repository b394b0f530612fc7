using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Socket;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Table;

/// <summary>The state of one poker table, shared by the parts of its logic.</summary>
public sealed class PokerTable(string gameId, Tournament tournament, PokerClientServerServiceComponent server, TableQueue queue)
    : BaseTable(gameId, tournament, queue)
{
    private const int SECONDS_IN_LESSON = 3_600;

    public PokerClientServerServiceComponent Server { get; } = server;
    public override PokerEvents Events { get; } = new();

    /// <summary>The open cards of the running hand.</summary>
    public List<PokerCardData> TableCards { get; } = [];

    /// <summary>The open cards that the player has already seen on the screen.</summary>
    public IReadOnlyList<PokerCardData> SeenCards { get; private set; } = [];

    /// <summary>The current blinds, which rise in cups.</summary>
    public long SmallBlind { get; internal set; } = tournament.SmallBlind;
    public long BigBlind { get; internal set; } = tournament.BigBlind;

    /// <summary>All chips put in during the running hand.</summary>
    public long Pot { get; internal set; }

    public override bool IsUserInHand => Pot > 0 && Seats.User is { HasCards: true };

    /// <summary>
    /// Whether the player still has cards and has put chips into the running hand. Everybody who has cards after the flop has done so. False
    /// if all others have folded: the pot then belongs to the player, even if they leave.
    /// </summary>
    public override bool HasUserBet => Pot > 0 && Seats.User is { HasCards: true } user && (user.CurrentBetAmount > 0 || TableCards.Count > 0)
        && Seats.Players.Any(static player => player is { IsClientUser: false, HasCards: true });

    /// <summary>
    /// Whether the player has lost all their chips at a cash table. The server offers them new ones a few seconds after the hand is over.
    /// </summary>
    public override bool IsUserBroke => base.IsUserBroke || !Tournament.IsKnockout && Pot == 0 && Seats.User is { UserChips: 0 };

    /// <summary>
    /// When the first hand will be dealt, in seconds of <see cref="Engine.GameTime.Real"/>. Null if no countdown is running.
    /// </summary>
    public double? BeginsAt { get; internal set; }

    /// <summary>The experience that the player's place in a cup has earned.</summary>
    public long PlacementExperience { get; internal set; }

    /// <summary>The number of the latest hand that has begun.</summary>
    public int HandNumber { get; internal set; }

    /// <summary>The result of the last hand. Null before the first one has ended, or if the player has missed its end.</summary>
    public Division? LastHand { get; internal set; }

    /// <summary>
    /// Queues each message with this command, to be shown after the earlier ones. It is read only then: if that fails, the game connects to
    /// the table again, as it does after any message that it can't show.
    /// </summary>
    internal void ShowEach<T>(string command, Action<TableStep, T> play, bool counts = true) where T : SocketRecord, new() =>
        Server.On(command, payload => Show(command, step => play(step, SocketRecord.Read<T>(payload)), counts));

    /// <summary>
    /// Fills in what the server hasn't said about a turn: its time, the player's stack and the pot, which are never 0. Also sets the time in a
    /// lesson, which pauses the table while the player reads. So their time must not run out, even if the server names the usual time.
    /// </summary>
    internal void Complete(PokerTurnStartData turn)
    {
        if (turn.ChipsAmount == 0) turn.ChipsAmount = Seats.At(turn.ServerSeatIndex)?.UserChips ?? 0;
        if (turn.PotAmount == 0) turn.PotAmount = Pot;
        if (Tournament.IsTutorial) turn.TurnTime = SECONDS_IN_LESSON;
        else if (turn.TurnTime < 1) turn.TurnTime = Tournament.Template.UserDecisionTime;
    }

    /// <summary>Ends a player's absence. Does nothing if they aren't away.</summary>
    internal void Return(PokerPlayerData player)
    {
        if (!player.IsAway) return;
        player.IsAway = false;
        Events.PlayerIsBack(player);
    }

    /// <summary>Records that the player has now seen all cards that lie on the table.</summary>
    internal void ShowCards()
    {
        SeenCards = [.. TableCards];
        Events.CardsSeen();
    }
}
