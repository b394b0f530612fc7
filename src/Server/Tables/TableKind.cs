using Quillfern.Protocol.Lobby;
using Quillfern.Server.Core;

namespace Quillfern.Server.Tables;

/// <summary>A location of the catalogue. All its tables have the same rules.</summary>
/// <param name="SaloonId">The location's number, by which players join.</param>
public abstract record TableKind(int SaloonId, int Level, long MinBuyIn, long MaxBuyIn, int SeatCount, int XpMultiplier)
{
    public string Uid => UidOf(SaloonId);

    /// <summary>The type of the location, as it is sent to clients.</summary>
    public abstract string Saloon { get; }

    /// <summary>The socket zone in which clients find these tables.</summary>
    public abstract string Zone { get; }

    public abstract int Template { get; }

    /// <summary>The basic stake in chips: the big blind, or the lowest bet.</summary>
    public abstract long Unit { get; }

    /// <summary>
    /// Whether players play with chips from their own purse. False for cups and lessons, whose chips count only at the table.
    /// </summary>
    public virtual bool IsForMoney => true;

    public int DecisionSeconds { get; init; } = 15;

    /// <summary>
    /// The kind of event during which this location replaces an ordinary one; null for a permanent location. Outside the event, nobody new
    /// can sit down here.
    /// </summary>
    public string? Event { get; init; }

    /// <summary>
    /// The name of the planned occasions during which this location is open beside all others; null for a permanent location and for one that
    /// has an <see cref="Event"/>. Outside these times, nobody new can sit down here.
    /// </summary>
    public string? OpenDuring { get; init; }

    /// <summary>Whether only players with few chips see the location. Nobody is invited to it.</summary>
    public bool IsForFewChips { get; init; }

    /// <summary>How the tables look; null if they look like all others.</summary>
    public TournamentVisuals? Look { get; init; }

    /// <summary>How many tables of this kind a player may sit at.</summary>
    public int MostTables { get; init; } = 4;

    /// <summary>How many tables of the same game, such as blackjack, a player may sit at.</summary>
    public virtual int MostOfGame => Floor.MOST_TABLES;

    /// <summary>Whether the player may play at this location, for example because their level is high enough.</summary>
    public virtual bool IsOpenTo(Account player, TableServices services) => player.Level >= Level;

    /// <summary>Whether the player has a ticket that pays for the seat and isn't needed for another table.</summary>
    /// <param name="here">The table that the player wants to join; null for any of this kind.</param>
    public virtual bool IsPaidFor(int player, long buyIn, TableServices services, Table? here = null) => false;

    /// <summary>Whether players can sit down with this many chips.</summary>
    public virtual bool Takes(long buyIn) => buyIn >= MinBuyIn && buyIn <= MaxBuyIn;

    /// <summary>The location's number within its game, from 1 on. 0 for the cash table that only players with few chips see.</summary>
    protected int Number => SaloonId % (Event is null ? 1_000 : 100);

    protected abstract string Name { get; }

    /// <summary>The text key of the location's name.</summary>
    public virtual string LanguageKey => Event is null ? $"{Name.ToUpperInvariant()}_TABLE_{Number}" : $"EVENT_TABLE_{SaloonId}";

    /// <summary>Creates a table of this kind. The caller adds it to the floor.</summary>
    public abstract Table Open(int id, bool isPrivate, TableServices services, Village village);

    /// <param name="open">
    /// The occasion at which a location of limited time is open, or opens next. Null if there is none within the next days.
    /// </param>
    public Location ToLocation(Occasion? open = null)
    {
        var template = new TournamentTemplate
        {
            WorldTemplateId = Template,
            Level = Level,
            SeatCount = SeatCount,
            UserDecisionTime = DecisionSeconds,
            MinBuyInValue = MinBuyIn,
            MaxBuyInValue = MaxBuyIn,
            MaxTablesForMultitable = MostTables,
            XpMultiplier = XpMultiplier,
            IsGameEvent = Event is not null,
        };
        Describe(template);
        return new()
        {
            Uid = Uid,
            SaloonId = SaloonId,
            DisplayIndex = Number - 1,
            Name = $"{Name} {Number}",
            LanguageKeyName = LanguageKey,
            Type = Saloon,
            Template = template,
            Visuals = Look,
            LimitedTime = OpenDuring is not null,
            StartTime = open?.Start ?? 0,
            EndTime = open?.End ?? 0,
            AnnouncementTime = open?.Start - SecondsIn.DAY ?? 0,
        };
    }

    public static string UidOf(int saloonId) => $"r3a0l{saloonId}";

    protected abstract void Describe(TournamentTemplate template);
}
