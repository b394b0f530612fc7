using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Poker.Tables;

/// <param name="Small">The small blind in chips.</param>
/// <param name="Big">The big blind in chips.</param>
public readonly record struct Blinds(long Small, long Big);

/// <summary>A table where poker is played.</summary>
public abstract class PokerTable : Table
{
    protected PokerTable(int id, TableKind kind, bool isPrivate, TableServices services) : base(id, kind, isPrivate, services) =>
        (Minds, Marks) = (new(this, services.Pace, services.Gossip), new(this));

    public abstract override PokerReception Reception { get; }

    /// <summary>The blinds of the next hand.</summary>
    public abstract Blinds Blinds { get; }

    /// <summary>What a test or a lesson prescribes for the next hand, null for a normal hand.</summary>
    public HandScript? Script { get; set; }

    /// <summary>The deck and the betting rules of this table.</summary>
    protected virtual HandRules Rules { get; } = new();

    public override bool WaitsForScreens => true;

    internal HandRunner? Hand { get; private set; }

    internal SeatMarks Marks { get; }

    internal BotMinds Minds { get; }

    /// <summary>Whether somebody is watching, so that villagers take their time.</summary>
    internal virtual bool HasAudience => Seats.HasPlayers;

    /// <summary>Whether villagers now and then show their cards or tip the dealer. They don't in tests and simulations that need no picture.</summary>
    internal bool HasSurprises => HasAudience && Services.Pace is { HasPauses: true, Seed: null };

    /// <summary>The prizes of a cup, from first place on. Empty at cash tables.</summary>
    internal virtual IReadOnlyList<long> PrizesLeft => [];

    /// <summary>How casually the villagers play here, from 0 (they play their best) to 1.</summary>
    internal virtual double Ease => 0;

    /// <summary>Whether the hand stands still until a player does something.</summary>
    internal virtual bool IsPaused => false;

    /// <summary>The seat that had the dealer button in the last hand, -1 before the first hand.</summary>
    protected int Button { get; set; } = -1;

    /// <summary>The number of the player who posted the big blind in the last hand, 0 before the first hand.</summary>
    protected int BigBlindPlayer { get; set; }

    /// <summary>Hands played here, the running one included.</summary>
    protected int HandCount { get; set; }

    protected override bool Handle(Seat seat, string command, SocketObject payload)
    {
        switch (command)
        {
            case TableRequest.MOVE:
                var move = SocketRecord.Read<MoveRequest>(payload);
                Act(seat, (HandAction)move.Action, move.Value);
                return true;
            case TableRequest.SHOW_OR_HIDE:
                if (seat.Hand is not null) Hand?.Show(seat, SocketRecord.Read<ShowOrHideRequest>(payload).Show);
                return true;
            case TableRequest.IM_BACK:
                // The player isn't away any more, but their client may not know: the message about it is lost if it arrives before the
                // client has opened the table.
                if (!seat.IsAway) seat.Line?.SendWhenReady(Message(TableCommands.ON_PLAYER_IS_BACK, seat.ToAwayMessage()));
                Reception.Back(seat);
                return true;
            case TableRequest.LEAVE:
                if (!HasBegun || !SocketRecord.Read<LeaveRequest>(payload).UnlessBegun) Reception.Leave(seat);
                return true;
            default:
                // A request to pause is ignored here, since only lessons can be paused.
                return command == TableRequest.PAUSE;
        }
    }

    public override void RepeatTurn(Seat seat)
    {
        if (Hand is { Hand.Turn: { } turn } hand) seat.Line?.SendWhenReady(Message(TableCommands.ON_TURN_START, Describe(turn, hand), turn));
    }

    /// <summary>Describes a running turn: the time that is left, and the chips that the player still has after a tip.</summary>
    private static PokerTurnStartData Describe(TurnStarted turn, HandRunner hand)
    {
        var message = turn.ToMessage(hand.SecondsLeft);
        message.ChipsAmount = hand.Hand.At(turn.Seat)?.Chips ?? turn.ChipAmount;
        message.MaxRaise = Math.Min(turn.MaxRaise, message.ChipsAmount);
        return message;
    }

    /// <summary>Sends the cards that players have already shown in the running hand to a client that has just received the table.</summary>
    internal void RepeatOpenCards(TableLine line)
    {
        if (Hand?.Hand is not { IsOver: false } hand) return;
        foreach (var player in hand.Players.Where(static player => player is { HasShown: true, HasFolded: false }))
            line.SendWhenReady(Message(
                TableCommands.ON_PLAYER_CARDS_REVEALED, new Revealed(player.Seat, player.Cards).ToMessage(Seats.All[player.Seat]?.Name ?? "")));
    }

    public override void Drop(Seat seat)
    {
        if (seat.Hand is not null) Hand?.Leave(seat);
    }

    /// <summary>Describes the table to a player who has just come in.</summary>
    /// <param name="deducted">Chips that were just taken from the player's bank.</param>
    public virtual PokerRoomData RoomFor(Seat own, long deducted)
    {
        var hand = Hand?.Hand is { IsOver: false } running ? running : null;
        return new()
        {
            name = $"{Id}",
            seatIndex = own.Number,
            setPlayerInTurnIndex = hand?.Turn?.Seat ?? -1,
            turnData = Hand is { Hand: { IsOver: false, Turn: { } turn } } runner ? Describe(turn, runner) : null,
            tableCards = Messages.ToData(hand?.TableCards ?? []),
            dealer = Button,
            smallBlind = Blinds.Small,
            bigBlind = Blinds.Big,
            potSize = hand?.Pot ?? 0,
            handBetAmount = own.Hand?.PutIn ?? 0,
            roundsStarted = HandCount,
            playerData = [.. Seats.Taken.Select(seat => Messages.AddHand(Introduce(seat, seat == own ? deducted : 0), seat, seat == own))],
            bank = Bank.BalanceOf(own),
            handGain = own.HandGain,
            isHandVoid = own.IsHandVoid,
        };
    }

    /// <summary>Stores the result of a hand, with all that the players have gained by it.</summary>
    /// <returns>The record of the hand, with the messages that features send to its players.</returns>
    internal virtual PlayedHand EndHand(Divided end, IReadOnlyList<Seat?> dealtIn)
    {
        dealtIn = WithoutDeleted(dealtIn);
        var played = HandRecord.Of(this, end, dealtIn);
        var lit = Marks.Count(end, dealtIn);
        // Players whose connection is lost before they have seen the result are told when they return. Those who have folded themselves know it.
        foreach (var seat in Seats.Humans.Where(static seat => seat is { TakesPart: true, Hand: HandPlayer hand } && (!hand.HasFolded || seat.IsAway)))
            seat.HandGain = seat.Stack - seat.Chips;
        StoreHand(() => Services.Database.Atomically(() =>
        {
            HandStatistics.Count(Services.Statistics, end, dealtIn, played.IsForMoney);
            foreach (var seat in lit.Where(static seat => !seat.IsBot)) Services.Statistics.Add(seat.PlayerId, "onFire");
            Bank.EndHand(played, (seat, gain) => played.Add(seat.PlayerId, TableCommands.ON_XP_GAINED, gain));
        }));
        return played;
    }

    protected override async Task Play()
    {
        var script = Script;
        Script = null;
        if (HandCount > 0) Marks.Announce();
        Seat?[] dealtIn = [.. Seats.All.Select(seat => seat is { Chips: > 0 } ? seat : null)];
        var cards = Chance.Shuffle(script?.Cards, Rules.LowestCard);
        var setup = new HandSetup(script?.Button ?? After(Button), [.. dealtIn.Select(seat => seat?.Chips)], Blinds.Small, Blinds.Big, cards) { Rules = Rules };
        // Nobody posts the big blind twice in a row.
        if (script?.Button is null && BigBlind()?.PlayerId == BigBlindPlayer) setup = setup with { Button = After(setup.Button) };
        (Button, BigBlindPlayer) = (setup.Button, BigBlind()?.PlayerId ?? 0);
        Hand = new(setup, dealtIn, ++HandCount, this,
            (seat, villager, hand) => Minds.Think(seat, villager, hand, script), (seat, hand) => Minds.WantsToShow(seat, hand, script));
        StoreHand(() => Bank.BeginHand(dealtIn.OfType<Seat>()));
        await Hand.Play();
        Hand = null;
        await Announcer.Rest();
        foreach (var seat in Seats.Humans.Where(static seat => seat.Line is not null)) seat.HandGain = 0;

        int After(int button) => Seats.After(button, seat => dealtIn[seat.Number] is not null).Number;
        Seat? BigBlind() => dealtIn[setup.BigBlindSeat];
    }

    protected override IReadOnlyCollection<Seat> FinishHand(int closer)
    {
        Hand?.PlayOut(closer);
        return [];
    }

    private void Act(Seat seat, HandAction action, long value)
    {
        // A move that comes a moment too late for one turn must not count for the player's next turn, which they haven't seen yet.
        var isAsked = Hand is { Hand.Turn: { } turn } && turn.Seat == seat.Number && ReferenceEquals(seat.Line?.ToldTurn, turn);
        if (Hand is null || seat.Hand is null || isAsked && Hand.Act(seat, action, value)) return;
        Services.Log.LogWarning("Table {Table}: {Action} of {Value} by player {Player} was refused", Id, action, value, seat.PlayerId);
        // Only the player in turn still has to act, so their client gets the turn again.
        if (isAsked) RepeatTurn(seat);
    }
}
