using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Tables;

/// <summary>The state of one table of any game, shared by the parts of its logic. It lives as long as the table's node.</summary>
public abstract class BaseTable(string gameId, Tournament tournament, TableQueue queue)
{
    public string GameId { get; } = gameId;
    public Tournament Tournament { get; } = tournament;
    public TableQueue Queue { get; } = queue;
    public abstract TableEvents Events { get; }
    public TableSeats Seats { get; } = new(tournament.Template.SeatCount);

    /// <summary>
    /// Whether the server has described the room. Messages before that are ignored. False again while a lost connection is being replaced.
    /// </summary>
    public bool IsReady { get; set; }

    /// <summary>
    /// Whether the connection is lost, and the table hasn't been entered over a new one yet. The players are then those from before the loss.
    /// </summary>
    public bool IsInterrupted { get; internal set; }

    /// <summary>Whether the player has entered the table, so that everybody's seat is known.</summary>
    public bool IsEntered => Events.OnEntered.TimesRaised > 0;

    /// <summary>Whether play has begun. False while a cup waits for players, when nothing is at stake yet.</summary>
    public bool HasBegun { get; set; } = !tournament.IsKnockout;

    /// <summary>
    /// The chips that the player has won in a hand that was finished without them. Negative if they have lost, 0 if there was no such hand
    /// or they have neither won nor lost. The server reports this when the player returns.
    /// </summary>
    public long HandGain { get; set; }

    /// <summary>
    /// Whether the player's last hand has ended without a result, so that they got their bets back. The server reports this when they
    /// return.
    /// </summary>
    public bool IsHandVoid { get; set; }

    /// <summary>
    /// When the local player's time to act ends, in seconds of <see cref="Engine.GameTime.Real"/>. Null if it isn't their turn.
    /// </summary>
    public double? TurnEndsAt { get; private set; }

    /// <summary>
    /// Whether the local player has to act now, so that nothing else should ask for their attention. False while they are away.
    /// </summary>
    public bool IsUserToAct => TurnEndsAt > Stage.Current.Time.Real && Seats.User is { IsAway: false };

    /// <summary>
    /// When the local player loses their seat unless they buy chips, in seconds of <see cref="Engine.GameTime.Real"/>. Null while they have
    /// chips.
    /// </summary>
    public double? SeatEndsAt { get; set; }

    /// <summary>
    /// The chips that the local player has bet in the running hand. Even if they have folded, the server counts these as theirs until the
    /// hand is over.
    /// </summary>
    public virtual long UserBets { get; set; }

    /// <summary>Whether the local player can still win the running hand, even if they have nothing more to decide.</summary>
    public virtual bool IsUserInHand => UserBets > 0;

    /// <summary>Whether the local player would lose chips in the running hand by leaving.</summary>
    public virtual bool HasUserBet => false;

    /// <summary>Whether the local player has no chips left at the table, and can only buy in again or leave.</summary>
    public virtual bool IsUserBroke => Seats.User is { IsRebuying: true };

    /// <summary>Raised when a message doesn't fit the state of the table, so that an earlier one must have been lost.</summary>
    internal event Action? TouchLost;

    public void LoseTouch(TableStep step)
    {
        Log.Warning($"{step} doesn't fit what is known of table {GameId}.");
        step.End();
        TouchLost.Raise();
    }

    /// <summary>
    /// Ends a step about a seat without a player. A server may play on for somebody who has left during the hand. Otherwise, the message that
    /// a player has sat down there must have been lost.
    /// </summary>
    public void Skip(TableStep step, int seat)
    {
        if (Seats.WasLeftInHand(seat)) step.End();
        else LoseTouch(step);
    }

    public void BeginTurn(float seconds)
    {
        TurnEndsAt = Stage.Current.Time.Real + seconds;
        Events.TurnBegan();
    }

    /// <summary>
    /// Called when the local player has nothing to answer, for example because they have acted or it is somebody else's turn.
    /// </summary>
    public void EndTurn()
    {
        TurnEndsAt = null;
        Events.TurnOver();
    }

    /// <summary>Queues a message, to be shown after the earlier ones.</summary>
    public void Show(string name, Action<TableStep> play, bool counts = true)
    {
        if (IsReady) Queue.Add(new TableStep(play, counts, name));
    }

    /// <summary>
    /// Adds chips that have been moved from the player's purse to their stack: by the automatic top-off or, at blackjack, because the player
    /// has bought them.
    /// </summary>
    public void TopOff(AutoTopoffData topOff)
    {
        // The description of the room, with the stacks before the top-off, may still be waiting to be shown.
        if (IsInterrupted || Seats.User is null) Queue.WhenShown(Add);
        else Add();

        void Add()
        {
            if (Seats.User is not { } user) return;
            user.UserChips += topOff.deducted_amount;
            user.UserBuyin += topOff.deducted_amount;
            Events.ChipsUpdated(user);
            Events.ToppedOff(user, topOff.deducted_amount);
        }
    }

    /// <summary>Adds a player who has sat down.</summary>
    public void Join(PokerPlayerData player)
    {
        if (!Seats.Add(player)) return;
        Events.UsersUpdated();
        Events.UserJoined(player);
    }

    /// <summary>Removes another player who has left.</summary>
    public void Leave(TableStep step, int seat)
    {
        if (Seats.At(seat) is not { } player)
        {
            step.End();
            return;
        }
        Seats.Remove(player);
        Events.UsersUpdated();
        Events.UserLeft(step, player);
    }
}
