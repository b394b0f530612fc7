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

    private static readonly string[] m_Names =
    [
        "Bramble", "Old Tobin", "Marigold", "Fennel", "Hazel", "Quince", "Barnaby", "Tansy", "Wren", "Linus", "Clover", "Mr Pym", "Saffron",
        "Otis", "Juniper", "Dotty", "Rusk", "Willa", "Pepper", "Captain Moss", "Nettle", "Ivo", "Poppy", "Thistle", "Aunt Sorrel", "Jasper",
    ];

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
        string[] names = [.. m_Names.Except(table.Seats.Taken.Select(seat => seat.Name))];
        var temperament = Temperament.All[random.Next(Temperament.All.Count)];
        var chips = table.Kind.BigBlind * (long)random.Next(50, 101);
        var seat = new Seat(number, m_NextId++, names[random.Next(names.Length)], random.Next(1, 20), chips) { Bot = new(temperament, random) };
        table.Seats.Take(seat);
        table.Announcer.Tell(TableCommands.ON_PLAYER_ADD_TO_SEAT, seat.ToMessage(chips));
    }
}
