using Quillfern.Protocol.Catalogue;
using Quillfern.Server.Accounts;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Catalogue;

/// <summary>What a location of the catalogue offers: all its tables are alike.</summary>
/// <param name="SaloonId">The location's number, by which players join.</param>
public abstract record TableKind(int SaloonId, int Level, long MinBuyIn, long MaxBuyIn, int SeatCount, int XpMultiplier)
{
    public string Uid => UidOf(SaloonId);

    /// <summary>The type of the location, by the name of the wire.</summary>
    public abstract string Saloon { get; }

    /// <summary>Where clients find these tables when they connect.</summary>
    public abstract string Zone { get; }

    public abstract int Template { get; }

    /// <summary>What is laid down at least.</summary>
    public abstract long Unit { get; }

    /// <summary>The chips on the table are the players' own.</summary>
    public virtual bool IsForMoney => true;

    public int DecisionSeconds { get; init; } = 15;

    /// <summary>The kind of event during which it takes the place of another location. At other times nobody new can sit down.</summary>
    public string? Event { get; init; }

    /// <summary>By what its tables differ from all others, if they do.</summary>
    public TournamentVisuals? Look { get; init; }

    /// <summary>How many of these tables a player may sit at.</summary>
    public int MostTables { get; init; } = 4;

    /// <summary>How many tables of the whole game.</summary>
    public virtual int MostOfGame => Floor.MOST_TABLES;

    /// <summary>Whether somebody has come far enough to play there.</summary>
    public virtual bool IsOpenTo(Account player, TableServices services) => player.Level >= Level;

    /// <summary>Whether the player has something else than chips that pays for a seat, and isn't promised to another table.</summary>
    /// <param name="here">The table, if it is a given one.</param>
    public virtual bool IsPaidFor(int player, long buyIn, TableServices services, Table? here = null) => false;

    /// <summary>Whether one can sit down there with so many chips.</summary>
    public virtual bool Takes(long buyIn) => buyIn >= MinBuyIn && buyIn <= MaxBuyIn;

    /// <summary>Counts the locations of a game.</summary>
    protected int Number => SaloonId % (Event is null ? 1_000 : 100);

    protected abstract string Name { get; }

    /// <summary>The key of the text that is its name.</summary>
    public virtual string LanguageKey => Event is null ? $"{Name.ToUpperInvariant()}_TABLE_{Number}" : $"EVENT_TABLE_{SaloonId}";

    /// <summary>A table of this kind, which nobody knows yet.</summary>
    public abstract Table Open(int id, bool isPrivate, TableServices services, Village village);

    public Location ToLocation()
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
        };
    }

    public static string UidOf(int saloonId) => $"r3a0l{saloonId}";

    protected abstract void Describe(TournamentTemplate template);
}
