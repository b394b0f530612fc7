namespace Quillfern.Protocol.Http;

/// <summary>
/// The codes by which a server refuses requests. A code that belongs to a single request is in the class of that request.
/// </summary>
public static class RefusalCodes
{
    /// <summary>The client is too old.</summary>
    public const int OLD_CLIENT = 108;
    public const int MAINTENANCE = 109;
    public const int NO_PROFILE = 303;

    /// <summary>The request doesn't match its checksum.</summary>
    public const int DAMAGED = 402;
    public const int BANNED = 403;

    /// <summary>The player isn't logged in, or has logged in somewhere else since.</summary>
    public const int UNKNOWN_TOKEN = 410;
    public const int NO_APPLE_SIGN_IN = 430;

    /// <summary>The player takes a break.</summary>
    public const int ON_BREAK = 437;

    /// <summary>The request has failed on the server. Everything else still works.</summary>
    public const int FAILED = 500;
    public const int NOT_ENOUGH_CHIPS = 801;
    public const int BUY_IN = 803;
    public const int LEVEL = 804;

    /// <summary>The player has no seat: the table is full, or they have lost their seat. The text key says which.</summary>
    public const int NO_SEAT = 805;
    public const int NO_TABLE = 808;

    /// <summary>The game at the table is over, or the table has closed before it began.</summary>
    public const int EXPIRED = 810;
    public const int NO_SEAT_HELD = 812;
    public const int REBUY = 813;

    /// <summary>Other servers send this code instead of <see cref="MAINTENANCE"/>.</summary>
    public const int OTHER_MAINTENANCE = 817;
    public const int TOO_MANY_TABLES = 829;

    /// <summary>The player has too many tables of one kind.</summary>
    public const int TOO_MANY_OF_KIND = 830;
    public const int TICKET = 831;
    public const int DISK_FULL = 842;

    /// <summary>Nothing can be written to the disk.</summary>
    public const int DISK_FAILS = 843;

    /// <summary>It is too early for another name.</summary>
    public const int NAME_TOO_SOON = 910;

    /// <summary>The player can't change their name.</summary>
    public const int NAME_FIXED = 1100;

    /// <summary>The request can't be read, or has a value that is out of range.</summary>
    public const int UNREADABLE = 2001;
}

/// <summary>Text keys by which the game tells apart refusals with the same code. See also <see cref="Tables.LostSeats"/>.</summary>
public static class RefusalKeys
{
    public const string TABLE_IS_FULL = "sorry_game_table_is_full";

    /// <summary>The player has lost their seat because they had no chips left.</summary>
    public const string NO_CHIPS_LEFT = "REFUSED_NO_CHIPS_LEFT";

    /// <summary>The table has closed before its game began.</summary>
    public const string NOT_BEGUN = "REFUSED_NOT_BEGUN";
}
