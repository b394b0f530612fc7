using Quillfern.Protocol.Tables;
using Quillfern.Server.Poker.Bots;

namespace Quillfern.Server.Tables;

/// <summary>Bots sit down where people play, up to one free seat, and make room between hands.</summary>
internal sealed class BotHost(Table table, Pace pace)
{
    private const int MOST = 7;
    private const int FIRST_ID = 2_000_000_001;

    // Numbers are used once, so that a client never takes a newcomer for somebody it knew.
    private static int m_NextId = FIRST_ID;

    public void ComeAndGo()
    {
        Seat[] bots = [.. table.Seats.Taken.Where(seat => seat.IsBot)];
        foreach (var broke in bots.Where(seat => seat.Chips == 0)) table.Leave(broke, "busted");
        bots = [.. bots.Where(seat => seat.Chips > 0)];
        var wanted = pace.BotsPerTable ?? Math.Min(MOST, table.Kind.SeatCount - 1 - table.Seats.PlayerCount);
        foreach (var surplus in bots.Skip(Math.Max(0, wanted))) table.Leave(surplus, "left");
        for (var i = bots.Length; i < wanted && table.Seats.FreeNumber() is { } number; i++) Come(number);
    }

    private void Come(int number)
    {
        var random = pace.Random;
        var villager = Villager.Invite([.. table.Seats.Taken.Select(seat => seat.Villager).OfType<Villager>()], random);
        var chips = table.Kind.BigBlind * (long)random.Next(50, 101);
        var seat = table.Seats.Take(new(number, m_NextId++, villager.Name, random.Next(1, 20), chips)
        {
            Villager = villager,
            Bot = new(villager.Temperament, random),
        });
        table.Announcer.Tell(TableCommands.ON_PLAYER_ADD_TO_SEAT, seat.ToMessage(chips));
    }
}
