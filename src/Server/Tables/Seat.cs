using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tables;

/// <summary>Somebody who sits at a table, and his chips there.</summary>
public sealed class Seat(int number, int playerId, string name, int level, long chips)
{
    public int Number => number;

    public int PlayerId => playerId;

    public string Name { get; set; } = name;

    public int Level { get; set; } = level;

    /// <summary>The player's face, a drawing of the client.</summary>
    public string Picture { get => field ?? Villager?.Picture ?? ""; set; }

    /// <summary>The stack as it was at the end of the last hand.</summary>
    public long Chips { get; set; } = chips;

    /// <summary>The player's part in the running hand, if he was dealt in.</summary>
    public IHandPart? Hand { get; set; }

    /// <summary>The stack of this moment.</summary>
    public long Stack => Hand?.Chips ?? Chips;

    /// <summary>All chips that the player has ever brought here.</summary>
    public long Brought { get; set; } = chips;

    /// <summary>What an automatic top-off fills the stack up to.</summary>
    public long BuyIn { get; set; } = chips;

    /// <inheritdoc cref="Hold.IsPaidFor"/>
    public bool IsPaidFor { get; init; }

    public bool TopsOff { get; set; }

    /// <summary>Missed a turn and hasn't come back.</summary>
    public bool IsAway { get; set; }

    public int HandsAway { get; set; }

    /// <summary>The player was there when the last hand was dealt, or has decided something in it. Without that it brings him nothing but its chips.</summary>
    public bool TakesPart { get; set; } = true;

    /// <summary>Counts lost connections, so that whoever waits for the player's return knows whether he has been here.</summary>
    public int Losses { get; set; }

    /// <summary>The player had it before the server began anew, and hasn't been back since.</summary>
    public bool IsRestored { get; set; }

    /// <summary>What his last hand has brought that was played out without him, since somebody closed the game. Until he has been back.</summary>
    public long HandGain { get; set; }

    /// <summary>The stack with which he last lost his line, without the running hand.</summary>
    public long LostWith { get; set; }

    /// <summary>The server began anew while the player was in a hand, whose bets are back. Until he has been back.</summary>
    public bool IsHandVoid { get; set; }

    /// <summary>Until when, by the server's steady clock, the player can buy in again, as he is out of chips. Null when he isn't asked.</summary>
    public TimeSpan? RebuyEnd { get; set; }

    public bool IsRebuying => RebuyEnd is not null;

    /// <summary>The player's client, while it is connected.</summary>
    public TableLine? Line { get; set; }

    public Villager? Villager { get; init; }

    public bool IsBot => Villager is not null;

    /// <summary>Somebody is there to answer.</summary>
    public bool IsPresent => Line is not null && !IsAway;
}

/// <summary>What somebody has in a hand that isn't over.</summary>
public interface IHandPart
{
    /// <summary>The stack of this moment.</summary>
    long Chips { get; }

    /// <summary>Chips that the player can lose.</summary>
    long PutIn { get; }
}

/// <summary>A seat kept free for a player who is on his way.</summary>
/// <param name="IsPaidFor">Something else than chips is promised for it.</param>
public sealed record Hold(int PlayerId, int Number, long BuyIn, TimeSpan Until, bool IsPaidFor);
