using Quillfern.Server.Core;

namespace Quillfern.Server.Accounts;

/// <summary>What the server can let open by itself in the lobby. If several have waited equally long, the first one is chosen.</summary>
public enum Opening
{
    /// <summary>A poster about a coupon, or about the first event of its kind.</summary>
    Poster,
    Deal,
    GiftTrain,

    /// <summary>The message that the bank counts double.</summary>
    BankMessage,

    /// <summary>The golden wheel, into which the daily one changes.</summary>
    GoldenWheel,
}

/// <summary>
/// Chooses what opens by itself for a player: one thing a day at most, and nothing on their first days, when everything is new to them. The rest
/// waits where the player can find it.
/// </summary>
public sealed class DailyOpening(Rations rations, PlayerDays days)
{
    /// <summary>The first day of a player, counted from 0, on which something can open.</summary>
    private const int FIRST_DAY = 3;

    private const string CHOICE = "opening";

    private readonly SortedDictionary<Opening, Func<Account, bool>> m_Things = [];

    /// <param name="isReady">Returns whether there is something that could open for a player now.</param>
    public void Add(Opening thing, Func<Account, bool> isReady) => m_Things[thing] = isReady;

    /// <summary>
    /// Whether this opens for the player today. The first question of a day to which something is ready decides for the whole day: of all that
    /// is ready, the thing is chosen that hasn't opened for the longest time.
    /// </summary>
    public bool IsToday(Account player, Opening thing)
    {
        if (days.Since(player.Id, player.CreatedAt) >= FIRST_DAY && !rations.IsTaken(player.Id, CHOICE))
        {
            Opening[] ready = [.. m_Things.Where(one => one.Value(player)).Select(static one => one.Key)];
            // The player's day may begin hours before the deals of that day, which follow UTC.
            if (ready.Length > 0) Choose(player.Id, ready.MinBy(one => rations.DayOf(player.Id, RationOf(one))));
        }
        return rations.IsTaken(player.Id, RationOf(thing));
    }

    /// <summary>Decides what opens for the player today.</summary>
    public void Choose(int player, Opening thing)
    {
        foreach (var ration in (string[])[CHOICE, RationOf(thing)]) rations.TryTake(player, ration);
    }

    private static string RationOf(Opening thing) => $"{CHOICE}_{thing}";
}
