using Microsoft.Data.Sqlite;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Storage;

namespace Quillfern.Server;

/// <summary>Thrown when the server won't carry out a request.</summary>
/// <param name="languageKey">
/// The key of the text that the player gets in their language. <paramref name="message"/> is for logs, and for clients that don't know the
/// key.
/// </param>
public sealed class Refusal(int code, string message, string languageKey = "") : Exception(message)
{
    public int Code => code;

    /// <summary>
    /// The text key of a table's name, so that players who sit at several tables know which one is meant. Empty if the refusal names no
    /// table.
    /// </summary>
    public string Table { get; private init; } = "";

    public ErrorMessageObject ToRecord() => new() { MessageCode = code, Message = Message, MessageKey = languageKey, Table = Table };

    /// <summary>Returns the refusal for a disk on which nothing can be stored; null for any other fault.</summary>
    public static Refusal? OfDisk(Exception fault) => fault switch
    {
        SqliteException { SqliteErrorCode: Database.FULL_DISK } => new(RefusalCodes.DISK_FULL, "The disk is full."),
        SqliteException { SqliteErrorCode: Database.READ_ONLY or Database.BROKEN_DISK } =>
            new(RefusalCodes.DISK_FAILS, "Nothing can be written to the disk."),
        _ => null,
    };

    public static Refusal Failed() => new(RefusalCodes.FAILED, "Something went wrong. Everything else still works.", "REFUSED_FAILED");
    public static Refusal NoProfile() => new(RefusalCodes.NO_PROFILE, "There is nobody with that number.", "REFUSED_NOBODY");
    public static Refusal Maintenance() => new(RefusalCodes.MAINTENANCE, "The server is being looked after. Please come back later.");
    public static Refusal Damaged() => new(RefusalCodes.DAMAGED, "The request was damaged on its way.");
    public static Refusal Banned() => new(RefusalCodes.BANNED, "This account is locked.");
    public static Refusal UnknownToken() => new(RefusalCodes.UNKNOWN_TOKEN, "You have logged in somewhere else.");
    public static Refusal NotEnoughChips() => new(RefusalCodes.NOT_ENOUGH_CHIPS, "Not enough chips for this table.", "not_enough_chips");
    public static Refusal BuyIn() => new(RefusalCodes.BUY_IN, "This buy-in is outside the limits of the table.", "REFUSED_BUY_IN");
    public static Refusal Level() => new(RefusalCodes.LEVEL, "Your level is too low for this table.", "REFUSED_LEVEL");
    public static Refusal Full() => new(RefusalCodes.NO_SEAT, "There is no free seat at this table.", RefusalKeys.TABLE_IS_FULL);
    /// <param name="why">One of <see cref="LostSeats"/>.</param>
    public static Refusal Inactive(string why = LostSeats.AWAY) => new(RefusalCodes.NO_SEAT, "You have lost your seat because you were away.", why);
    public static Refusal NoChipsLeft() => new(RefusalCodes.NO_SEAT, "You have lost your seat because you had no chips left.", RefusalKeys.NO_CHIPS_LEFT);
    public static Refusal UnknownLocation() => new(RefusalCodes.NO_TABLE, "There is no such table.", "REFUSED_NO_TABLE");
    public static Refusal Expired() => new(RefusalCodes.EXPIRED, "This game is over.", "game_expired");
    public static Refusal NotBegun(string table) =>
        new(RefusalCodes.EXPIRED, "This table has closed before the game began, and nobody has paid.", RefusalKeys.NOT_BEGUN) { Table = table };
    public static Refusal NoSeatHeld() => new(RefusalCodes.NO_SEAT_HELD, "No seat is held for you at this table.", "REFUSED_NO_SEAT");
    public static Refusal Rebuy() => new(RefusalCodes.REBUY, "You can't rebuy right now.", "REFUSED_REBUY");
    public static Refusal TooManyTables() => new(RefusalCodes.TOO_MANY_TABLES, "You are playing at as many tables as you can.");
    public static Refusal TooManyOfKind() => new(RefusalCodes.TOO_MANY_OF_KIND, "You are playing at as many tables of this kind as you can.");
    public static Refusal Ticket() => new(RefusalCodes.TICKET, "This ticket is reserved for another table.", "REFUSED_TICKET");
    public static Refusal Unreadable(string why) => new(RefusalCodes.UNREADABLE, why);
}
