using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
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

    public JsonObject ToJson()
    {
        var json = new JsonObject { ["messageCode"] = code, ["code"] = code, ["message"] = Message, ["languageKey"] = languageKey };
        if (Table.Length > 0) json["table"] = Table;
        return json;
    }

    /// <summary>Returns the refusal for a disk on which nothing can be stored; null for any other fault.</summary>
    public static Refusal? OfDisk(Exception fault) => fault switch
    {
        SqliteException { SqliteErrorCode: Database.FULL_DISK } => new(842, "The disk is full."),
        SqliteException { SqliteErrorCode: Database.READ_ONLY or Database.BROKEN_DISK } => new(843, "Nothing can be written to the disk."),
        _ => null,
    };

    public static Refusal Failed() => new(500, "Something went wrong. Everything else still works.", "REFUSED_FAILED");
    public static Refusal NoProfile() => new(303, "There is nobody with that number.", "REFUSED_NOBODY");
    public static Refusal Maintenance() => new(109, "The server is being looked after. Please come back later.");
    public static Refusal Damaged() => new(402, "The request was damaged on its way.");
    public static Refusal Banned() => new(403, "This account is locked.");
    public static Refusal UnknownToken() => new(410, "You have logged in somewhere else.");
    public static Refusal NotEnoughChips() => new(801, "Not enough chips for this table.", "not_enough_chips");
    public static Refusal BuyIn() => new(803, "This buy-in is outside the limits of the table.", "REFUSED_BUY_IN");
    public static Refusal Level() => new(804, "Your level is too low for this table.", "REFUSED_LEVEL");
    public static Refusal Full() => new(805, "There is no free seat at this table.", "sorry_game_table_is_full");
    /// <param name="why">One of <see cref="LostSeats"/>.</param>
    public static Refusal Inactive(string why = LostSeats.AWAY) => new(805, "You have lost your seat because you were away.", why);
    public static Refusal NoChipsLeft() => new(805, "You have lost your seat because you had no chips left.", "REFUSED_NO_CHIPS_LEFT");
    public static Refusal UnknownLocation() => new(808, "There is no such table.", "REFUSED_NO_TABLE");
    public static Refusal Expired() => new(810, "This game is over.", "game_expired");
    public static Refusal NotBegun(string table) =>
        new(810, "This table has closed before the game began, and nobody has paid.", "REFUSED_NOT_BEGUN") { Table = table };
    public static Refusal NoSeatHeld() => new(812, "No seat is held for you at this table.", "REFUSED_NO_SEAT");
    public static Refusal Rebuy() => new(813, "You can't rebuy right now.", "REFUSED_REBUY");
    public static Refusal TooManyTables() => new(829, "You are playing at as many tables as you can.");
    public static Refusal TooManyOfKind() => new(830, "You are playing at as many tables of this kind as you can.");
    public static Refusal Ticket() => new(831, "This ticket is reserved for another table.", "REFUSED_TICKET");
    public static Refusal Unreadable(string why) => new(2001, why);
}
