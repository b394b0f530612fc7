using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tables;

/// <summary>
/// Seats bots at a table where people play. At least one seat stays free for another player, unless invited villagers take all seats or a
/// test wants more bots. Bots come and go between hands.
/// </summary>
/// <param name="most">The most bots at the table, unless players have invited more villagers.</param>
/// <param name="least">Bots with fewer chips than this have to leave.</param>
public sealed class BotHost(Table table, Village village, Pace pace, int most, long least)
{
    private const int FEWEST_TO_GO = 3;

    /// <summary>The villagers who have got up here. Others take their places, so that nobody seems to come back with other chips.</summary>
    private readonly HashSet<int> m_Gone = [];

    private Seat[] Bots => [.. table.Seats.Taken.Where(seat => seat.IsBot)];

    /// <param name="stacks">The stack that a test wants at each seat. Null lets bots come and go as usual.</param>
    public void Prepare(IReadOnlyList<long>? stacks)
    {
        if (stacks is null) ComeAndGo();
        else Arrange(stacks);
    }

    private void ComeAndGo()
    {
        SendBrokeHome();
        ReleaseInvited();
        int[] called = [.. village.CalledTo(table)];
        RemoveLookalikes(called);
        var coming = called.Count(villager => table.Seats.Of(villager) is null);
        // Villagers who were invited may take every seat that no player has.
        var wanted = Math.Max(
            pace.BotsPerTable ?? Math.Min(most, table.Kind.SeatCount - 1 - table.Seats.PlayerCount),
            Math.Min(called.Length, table.Kind.SeatCount - table.Seats.PlayerCount));
        foreach (var surplus in Bots.OrderByDescending(bot => called.Contains(bot.PlayerId)).Skip(Math.Max(0, wanted - coming))) SendHome(surplus);
        if (pace.BotsPerTable is null && coming == 0 && HasSentOneHome()) return;
        // Seats stay free for invited villagers who still sit at other tables.
        var busy = called.Count(villager => table.Seats.Of(villager) is null && village.IsSeated(villager));
        for (var i = Bots.Length; i < wanted - busy && table.Seats.HasRoom; i++) Welcome(village.Invite(table, m_Gone));
    }

    public void Welcome(Villager villager)
    {
        if (table.Seats.FreeNumber() is { } number) Sit(villager, number, Math.Min(table.Kind.MaxBuyIn, table.Kind.Unit * table.Chance.Random.Next(50, 101)));
    }

    private void Arrange(IReadOnlyList<long> stacks)
    {
        for (var number = 0; number < Math.Min(stacks.Count, table.Kind.SeatCount); number++)
        {
            if (table.Seats.All[number] is { } seat) table.SetStack(seat, stacks[number]);
            else if (stacks[number] > 0) Sit(village.Invite(table, m_Gone), number, stacks[number]);
        }
        SendBrokeHome();
    }

    private void SendBrokeHome()
    {
        foreach (var broke in Bots.Where(bot => bot.Chips < least)) SendHome(broke);
    }

    /// <summary>Removes bots that share a portrait with an invited villager.</summary>
    private void RemoveLookalikes(int[] called)
    {
        var faces = called.Select(static guest => Villager.Find(guest)?.Picture).ToHashSet();
        foreach (var bot in Bots.Where(bot => !called.Contains(bot.PlayerId) && faces.Contains(bot.Villager?.Picture))) SendHome(bot);
    }

    /// <summary>Removes bots that are invited to another table, so that they can sit down there.</summary>
    private void ReleaseInvited()
    {
        foreach (var bot in Bots)
        {
            if (village.AwaitedAt(bot.PlayerId) is not { } other) continue;
            SendHome(bot);
            other.Wake();
        }
    }

    /// <summary>
    /// Now and then lets a bot leave, more often one with many chips. Its seat stays empty for a hand. Returns whether one has left.
    /// </summary>
    private bool HasSentOneHome()
    {
        var (bots, random) = (Bots, table.Chance.Random);
        if (bots.Length == 0 || bots.Length < Math.Min(FEWEST_TO_GO, most)) return false;
        var tired = bots[random.Next(bots.Length)];
        if (village.IsCalled(tired.PlayerId, table)) return false;
        if (random.Next(tired.Chips > 250 * table.Kind.Unit ? 6 : 40) > 0) return false;
        SendHome(tired);
        return true;
    }

    private void SendHome(Seat bot)
    {
        m_Gone.Add(bot.PlayerId);
        table.Reception.Leave(bot);
    }

    private void Sit(Villager villager, int number, long chips) =>
        table.Reception.Introduce(table.Seats.Occupy(new(number, villager.Id, villager.Name, villager.Level, chips) { Villager = villager }));
}
