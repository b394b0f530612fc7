using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tables;

/// <summary>A player or villager who sits at a table, and their chips there.</summary>
public sealed class Seat(int number, int playerId, string name, int level, long chips)
{
    public int Number => number;

    public int PlayerId => playerId;

    public string Name { get; set; } = name;

    public int Level { get; set; } = level;

    /// <summary>The player's portrait, as the path of a drawing in the client.</summary>
    public string Picture { get => field ?? Villager?.Picture ?? ""; set; }

    /// <summary>The stack at the end of the last hand, with chips that the player has bought or spent since.</summary>
    public long Chips { get; set; } = chips;

    /// <summary>The player's part in the running hand. Null if they weren't dealt in.</summary>
    public IHandPart? Hand { get; set; }

    /// <summary>The current stack.</summary>
    public long Stack => Hand?.Chips ?? Chips;

    /// <summary>All chips that the player has brought to the table so far.</summary>
    public long Brought { get; set; } = chips;

    /// <summary>The stack size that an automatic top-off restores. In a cup, the price that the player pays to take part.</summary>
    public long BuyIn { get; set; } = chips;

    /// <inheritdoc cref="Hold.IsPaidFor"/>
    public bool IsPaidFor { get; init; }

    public bool TopsOff { get; set; }

    /// <summary>
    /// When the player missed their turn, by the server's steady clock. Null if they haven't missed any since they were last back.
    /// </summary>
    public TimeSpan? AwaySince { get; set; }

    public bool IsAway => AwaySince is not null;

    public int HandsAway { get; set; }

    /// <summary>
    /// Whether the player was present when the last hand was dealt, or has made a move in it. If not, they gain only chips by the hand.
    /// </summary>
    public bool TakesPart { get; set; } = true;

    /// <summary>
    /// How often the connection was lost. The timer that waits for the player to return uses this to notice a later loss.
    /// </summary>
    public int Losses { get; set; }

    /// <summary>When the connection was last lost, by the server's clock for short waits.</summary>
    public TimeSpan LostAt { get; set; }

    /// <summary>Whether the player had this seat before a restart or a fault, and hasn't been back since.</summary>
    public bool IsRestored { get; set; }

    /// <summary>
    /// What the player has won, or lost if negative, in a hand whose end they haven't seen: it was played out because the game was closed, or
    /// their connection was lost. 0 once they have been told.
    /// </summary>
    public long HandGain { get; set; }

    /// <summary>The stack before the hand in which the connection was lost. 0 once the player is back.</summary>
    public long ChipsWhenLost { get; set; }

    /// <summary>
    /// Whether the player's last hand is void, for example because the server restarted during it, and their bets were returned. False once
    /// they are back.
    /// </summary>
    public bool IsHandVoid { get; set; }

    /// <summary>
    /// The time until which a player without chips can buy in again, by the server's steady clock. Null if they haven't been asked.
    /// </summary>
    public TimeSpan? RebuyEnd { get; set; }

    public bool IsRebuying => RebuyEnd is not null;

    /// <summary>The connection of the player's client, null while there is none.</summary>
    public TableLine? Line { get; set; }

    public Villager? Villager { get; init; }

    public bool IsBot => Villager is not null;

    /// <summary>Whether the player is connected and not away.</summary>
    public bool IsPresent => Line is not null && !IsAway;
}

/// <summary>A player's part in a running hand.</summary>
public interface IHandPart
{
    /// <summary>The current stack.</summary>
    long Chips { get; }

    /// <summary>Chips that the player has put in and can lose.</summary>
    long PutIn { get; }
}

/// <summary>A reserved seat for a player who is on their way.</summary>
/// <param name="IsPaidFor">Whether a ticket pays for the seat instead of chips.</param>
public sealed record Hold(int PlayerId, int Number, long BuyIn, TimeSpan Until, bool IsPaidFor);
