using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tables;

/// <summary>What the parts of one table's logic share, whatever is played there. All of it lives and ends with the table's node.</summary>
public abstract class BaseTable(string gameId, Tournament tournament, TableQueue queue)
{
    public string GameId { get; } = gameId;
    public Tournament Tournament { get; } = tournament;
    public TableQueue Queue { get; } = queue;
    public abstract TableEvents Events { get; }
    public TableSeats Seats { get; } = new(tournament.Template.SeatCount);

    /// <summary>The room has been told. Before that there is nobody whom a message could be about.</summary>
    public bool IsReady { get; internal set; }

    /// <summary>False while players are waited for: nothing is at stake yet.</summary>
    public bool HasBegun { get; internal set; } = !tournament.IsKnockout;

    /// <summary>What a hand has brought the player that was played to its end without him, as he was told when he came.</summary>
    public long HandGain { get; internal set; }

    /// <summary>The player's last hand has ended without a result, as he was told when he came: his bets are back.</summary>
    public bool IsHandVoid { get; internal set; }

    /// <summary>When the own player's time to act ends, by the game's own clock. Null when it isn't his turn.</summary>
    public double? TurnEndsAt { get; private set; }

    /// <summary>The own player is to act, and his time runs: meanwhile nothing else asks for him. Who is away isn't asked.</summary>
    public bool IsUserToAct => TurnEndsAt > Stage.Current.Time.Real && Seats.User is { IsAway: false };

    /// <summary>When the own player's seat is given up unless he buys chips, by the game's own clock. Null while nobody asks him to.</summary>
    public double? SeatEndsAt { get; internal set; }

    /// <summary>The own player has chips in the running hand, which stay there when he leaves.</summary>
    public virtual bool HasUserBet => false;

    /// <summary>A message doesn't fit what is known here: something before it was lost.</summary>
    internal event Action? TouchLost;

    internal void LoseTouch(TableStep step)
    {
        Log.Warning($"{step} doesn't fit what is known of table {GameId}.");
        step.End();
        TouchLost?.Invoke();
    }

    internal void BeginTurn(float seconds)
    {
        TurnEndsAt = Stage.Current.Time.Real + seconds;
        Events.TurnBegan();
    }

    /// <summary>The player has acted or goes, or it is somebody else's turn.</summary>
    internal void EndTurn()
    {
        TurnEndsAt = null;
        Events.TurnOver();
    }

    /// <summary>Queues a message to be shown in its turn.</summary>
    internal void Show(string name, Action<TableStep> play, bool counts = true)
    {
        if (IsReady) Queue.Add(new TableStep(play, counts, name));
    }

    /// <summary>Chips went from the player's bank to his stack by themselves.</summary>
    internal void TopOff(AutoTopoffData topOff)
    {
        if (Seats.User is not { } user) return;
        user.UserChips += topOff.deducted_amount;
        user.UserBuyin += topOff.deducted_amount;
        Events.ChipsUpdated(user);
        Events.ToppedOff(user, topOff.deducted_amount);
    }

    /// <summary>Somebody has sat down.</summary>
    internal void Join(TableStep step, PokerPlayerData player)
    {
        if (Seats.Add(player))
        {
            Events.UsersUpdated();
            Events.UserJoined(player);
        }
        step.End();
    }

    /// <summary>Somebody else has got up.</summary>
    internal void Leave(TableStep step, int seat)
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
