using Quillfern.Protocol.Tables;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Bots;

namespace Quillfern.Server.Tables;

/// <summary>Bots sit down where people play, up to one free seat, and make room between hands.</summary>
public sealed class BotHost(Table table, Pace pace)
{
    private const int MOST = 7;
    private const int FIRST_ID = 2_000_000_001;
    private const int IDS_PER_TABLE = 1000;
    private const int IDS = int.MaxValue - FIRST_ID - IDS_PER_TABLE;

    private int m_Count;

    public void ComeAndGo()
    {
        Seat[] bots = [.. table.Seats.Taken.Where(seat => seat.IsBot)];
        foreach (var broke in bots.Where(seat => seat.Chips == 0)) table.Reception.Leave(broke);
        bots = [.. bots.Where(seat => seat.Chips > 0)];
        var wanted = pace.BotsPerTable ?? Math.Min(MOST, table.Kind.SeatCount - 1 - table.Seats.PlayerCount);
        foreach (var surplus in bots.Skip(Math.Max(0, wanted))) table.Reception.Leave(surplus);
        for (var i = bots.Length; i < wanted && table.Seats.FreeNumber() is { } number; i++)
            Come(number, table.Kind.BigBlind * (long)table.Chance.Random.Next(50, 101));
    }

    /// <summary>Gives every seat the stack that a test wants there.</summary>
    public void Arrange(IReadOnlyList<long> stacks)
    {
        for (var number = 0; number < Math.Min(stacks.Count, table.Kind.SeatCount); number++)
        {
            if (table.Seats.All[number] is { } seat) table.SetStack(seat, stacks[number]);
            else if (stacks[number] > 0) Come(number, stacks[number]);
        }
        foreach (var broke in table.Seats.Taken.Where(seat => seat.IsBot && seat.Chips == 0).ToArray()) table.Reception.Leave(broke);
    }

    /// <summary>What the bot in turn does. Nobody notices that it has decided at once.</summary>
    public BotMove Think(Seat seat, Bot bot, PokerHand hand, HandScript? script)
    {
        if (script?.NextMove(seat.Number) is { } told) return told;
        var view = BotView.Of(hand) ?? throw new InvalidOperationException("It is nobody's turn.");
        var move = bot.Decide(view);
        return pace.BotDelay is { } delay ? move with { Delay = delay } : move;
    }

    private void Come(int number, long chips)
    {
        var random = table.Chance.Random;
        var villager = Villager.Invite([.. table.Seats.Taken.Select(seat => seat.Villager).OfType<Villager>()], random);
        // A new one each time, so that clients never take a newcomer for somebody they knew.
        var id = FIRST_ID + (table.Id * IDS_PER_TABLE + m_Count++ % IDS_PER_TABLE) % IDS;
        var seat = table.Seats.Take(new(number, id, villager.Name, random.Next(1, 20), chips)
        {
            Villager = villager,
            Bot = new(villager.Temperament, random),
        });
        table.Announcer.Tell(TableCommands.ON_PLAYER_ADD_TO_SEAT, seat.ToMessage(chips));
    }
}
