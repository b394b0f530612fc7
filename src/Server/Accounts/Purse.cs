using Quillfern.Protocol.Purse;
using Quillfern.Server.Http;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Accounts;

/// <summary>
/// How one kind of prize is given to a player, and taken as a price. Taking returns false and changes nothing if the player has too little.
/// </summary>
public sealed record PrizeKind(Action<int, Prize> Give, Func<int, Prize, bool> Take)
{
    /// <summary>Whether a player can get such prizes now.</summary>
    public Func<int, bool> IsFor { get; init; } = static _ => true;

    /// <summary>Adds to the answer of a command that its player has got the prize. Null if the answer includes the new balance anyway.</summary>
    public Action<CommandCall, Prize>? Report { get; init; }
}

/// <summary>
/// All chips, board money, items and experience that players gain or pay go through this class, in the same transaction as the reason for
/// it, such as a purchase. Each change gives the balance a new number, by which clients know the newest one.
/// </summary>
public sealed class Purse
{
    private readonly Database m_Database;
    private readonly AccountStore m_Accounts;

    public Purse(Database database, AccountStore accounts)
    {
        (m_Database, m_Accounts) = (database, accounts);
        Kinds = new()
        {
            [Prize.CHIPS] = new((player, prize) => Add(player, prize.Value), (player, prize) => Add(player, -prize.Value)),
            [Prize.BOARD_MONEY] = new((player, prize) => AddMoney(player, prize.Value), (player, prize) => AddMoney(player, -prize.Value)),
            [Prize.EXPERIENCE] = new((player, prize) => GainExperience(player, prize.Value), (_, _) => false),
        };
    }

    /// <summary>The kinds of prizes by type. Features add their own kinds.</summary>
    public Dictionary<string, PrizeKind> Kinds { get; }

    /// <summary>Returns the factor for the experience that a player gains at tables.</summary>
    public Func<int, int> ExperienceFactor { get; set; } = static _ => 1;

    /// <summary>Raised with a player who has reached another level.</summary>
    public event Action<int>? Levelled;

    public Balance Of(int player) => m_Database.Query($"SELECT chips, gold, balance, level, xp FROM account WHERE id = {player}",
        static row => new Balance(row.GetInt64(0), row.GetInt64(1), row.GetInt64(2), row.GetInt32(3), row.GetInt64(4))).Single();

    public void Give(int player, params IEnumerable<Prize> prizes) => m_Database.Atomically(() =>
    {
        foreach (var prize in prizes) KindOf(prize).Give(player, prize);
    });

    /// <summary>Takes the whole price. Returns false and takes nothing if the player doesn't own enough.</summary>
    public bool TryTake(int player, params IEnumerable<Prize> price)
    {
        try
        {
            return m_Database.InSavepoint(() => price.All(part => KindOf(part).Take(player, part)) ? true : throw new TooLittle());
        }
        catch (TooLittle)
        {
            return false;
        }
    }

    /// <summary>Adds experience and pays for the levels that it completes.</summary>
    /// <returns>The player's level and their experience in it.</returns>
    public (int Level, long Xp) GainExperience(int player, long xp)
    {
        var old = m_Accounts.Get(player);
        var (level, rest, rewards) = Levels.Gain(old.Level, old.Xp + xp);
        m_Database.Execute($"UPDATE account SET level = {level}, xp = {rest} WHERE id = {player}");
        Give(player, rewards);
        if (level != old.Level) Levelled?.Invoke(player);
        return (level, rest);
    }

    private PrizeKind KindOf(Prize prize) =>
        prize is { Value: >= 0, Amount: >= 0 }
            ? Kinds[prize.Type] : throw new ArgumentException($"{prize.Type} of {prize.Amount} × {prize.Value} is no prize.");

    private bool Add(int player, long chips) =>
        m_Database.Execute($"UPDATE account SET chips = chips + {chips} WHERE id = {player} AND chips + {chips} >= 0") == 1;

    private bool AddMoney(int player, long money) =>
        m_Database.Execute($"UPDATE account SET gold = gold + {money} WHERE id = {player} AND gold + {money} >= 0") == 1;

    private sealed class TooLittle : Exception;
}
