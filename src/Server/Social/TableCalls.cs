using Quillfern.Protocol.Lobby;
using Quillfern.Server.Core;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Social;

/// <summary>
/// A group of people whom players know, such as friends or club members. The villagers in the group may invite a player to their tables.
/// </summary>
/// <param name="Of">Returns the people in the group whom a player knows.</param>
/// <param name="Call">Sends a player the invitation to a table.</param>
public sealed record Callers(Func<int, IEnumerable<int>> Of, Action<int, VillagerTable> Call);

/// <summary>
/// Lets villagers invite players to their tables now and then, a player at most once in 15 minutes. A villager may also answer a player's
/// message by an invitation. Nobody is invited during a hand, a cup or a lesson.
/// </summary>
public sealed class TableCalls(Services services, SocialLine line, People people)
{
    public static IReadOnlyList<string> Storage { get; } =
        ["CREATE TABLE table_call (account INTEGER PRIMARY KEY REFERENCES account (id), called_at INTEGER NOT NULL) STRICT",
            .. Rations.TakeOver(CALL, "called_at")];

    private const string CALL = "table_call";
    private const int SHORTEST = 15 * 60, LONGEST = 30 * 60;

    /// <summary>
    /// Seconds until the first invitation of a player who has just come online and wants to look around, and until the next try if no
    /// villager could invite the player.
    /// </summary>
    private const int TO_THE_FIRST = 5 * 60, TO_THE_NEXT_TRY = 60;
    private static readonly TimeSpan m_Round = TimeSpan.FromSeconds(3);

    /// <summary>When each player who is online may be invited next, in server seconds.</summary>
    private readonly Dictionary<int, long> m_Next = [];

    /// <summary>How often each player has been invited since the server started.</summary>
    private readonly Dictionary<int, int> m_Counts = [];

    /// <summary>The groups of people who may invite a player, added by features. Friends come before club members.</summary>
    public List<Callers> Callers { get; } = [];

    public void Begin()
    {
        line.Joined += Greet;
        line.Left += player => m_Next.Remove(player);
        GameLoop.Every(services.Clock, m_Round, () => CallDue(line.Players));
    }

    /// <summary>Invites players right after a hand, since they are free only for the short time between two hands.</summary>
    public void Count(PlayedHand hand) => GameLoop.Start(async () =>
    {
        await Task.Yield();
        CallDue(hand.Players.Select(static player => player.Player).Where(line.IsOnline));
    });

    /// <summary>
    /// Lets a villager invite a player to their table, as an answer to the player's message. False if that isn't possible, for example
    /// because one of them is busy.
    /// </summary>
    public bool TryCall(int player, Villager villager) =>
        IsFree(player) && Callers.Find(callers => callers.Of(player).Contains(villager.Id)) is { } those && TryCall(player, villager, those.Call);

    private void CallDue(IEnumerable<int> players)
    {
        foreach (var player in players.Where(IsDue).ToArray()) services.Database.Atomically(() => Call(player));
    }

    private void Greet(int player)
    {
        if (m_Next.ContainsKey(player)) return;
        m_Next[player] = Math.Max(services.Clock.Seconds + TO_THE_FIRST, services.Rations.NextOf(player, CALL, SHORTEST));
    }

    private bool IsDue(int player)
    {
        var (next, now) = (m_Next.GetValueOrDefault(player), services.Clock.Seconds);
        // If the stored time is further away than the longest pause, the clock has been set back since. The player may then be invited now.
        return (next <= now || next > now + LONGEST) && IsFree(player);
    }

    /// <summary>Whether the player isn't in the middle of a hand, a cup or a lesson.</summary>
    private bool IsFree(int player) =>
        services.Floor.Tables.Where(table => table.Expects(player) || table.Seats.Knows(player))
            .All(table => table.Kind.IsForMoney && table.Seats.Of(player) is { Hand: null });

    private void Call(int player)
    {
        var now = services.Clock.Seconds;
        m_Next[player] = now + TO_THE_NEXT_TRY;
        // Every fourth invitation comes from somebody whom the player knows less well, if possible.
        var count = m_Counts.GetValueOrDefault(player) + 1;
        var possible = from callers in count % 4 > 0 ? Callers : Callers.AsEnumerable().Reverse()
                       from villager in callers.Of(player).Select(Villager.Find).OfType<Villager>()
                           .OrderByDescending(services.Floor.Village.IsHere).ThenBy(static _ => Random.Shared.Next())
                       select (villager, callers.Call);
        if (possible.Any(one => TryCall(player, one.villager, one.Call))) m_Counts[player] = count;
    }

    private bool TryCall(int player, Villager villager, Action<int, VillagerTable> call)
    {
        var village = services.Floor.Village;
        if (village.TablesOf(villager).Any() || village.IsExpected(villager)) return false;
        if (people.HasMuted(player, villager.Id)) return false;
        if (TableFor(villager, player) is not { } table) return false;
        call(player, table);
        m_Next[player] = services.Clock.Seconds + Random.Shared.Next(SHORTEST, LONGEST);
        services.Rations.Record(player, CALL, services.Clock.Seconds);
        return true;
    }

    /// <summary>
    /// Returns the villager's own table if the player can play there. Otherwise, lets the villager wait at a table whose stakes the player
    /// can afford. Null if there is no such table, or if the villager already waits for a player at other stakes.
    /// </summary>
    private VillagerTable? TableFor(Villager villager, int player)
    {
        var (village, account) = (services.Floor.Village, services.Accounts.Get(player));
        var kind = village.VillagerTableOf(villager) is { HasRoom: true } outing && Suits(outing.Kind) ? outing.Kind
            : village.IsHost(villager) ? null
            : services.Floor.Catalogue.StakeFor(SaloonTypes.CASH_GAME, villager.Level, kind => kind.SaloonId <= villager.SaloonId && Suits(kind));
        return kind is null ? null : village.WaitAt(villager, kind);

        // Clients ignore invitations to the small table.
        bool Suits(TableKind kind) =>
            !kind.IsForFewChips && services.Floor.Admits(account, kind) && (kind is not CashKind cash || account.Chips >= cash.BankLow);
    }
}
