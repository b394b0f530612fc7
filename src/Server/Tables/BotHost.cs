using Quillfern.Protocol.Tables;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Bots;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tables;

/// <summary>Bots sit down where people play, up to one free seat, and make room between hands.</summary>
public sealed class BotHost(Table table, Village village, Pace pace)
{
    private const int MOST = 7;
    private const int FEWEST_TO_GO = 3;

    private Seat[] Bots => [.. table.Seats.Taken.Where(seat => seat.IsBot)];

    public void ComeAndGo()
    {
        SendBrokeHome();
        var wanted = pace.BotsPerTable ?? Math.Min(MOST, table.Kind.SeatCount - 1 - table.Seats.PlayerCount);
        foreach (var surplus in Bots.Skip(Math.Max(0, wanted))) table.Reception.Leave(surplus);
        if (pace.BotsPerTable is null && HasSeenOneOff()) return;
        for (var i = Bots.Length; i < wanted && table.Seats.FreeNumber() is { } number; i++)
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
        SendBrokeHome();
    }

    /// <summary>What the bot in turn does. Nobody notices that it has decided at once.</summary>
    public BotMove Think(Seat seat, Bot bot, PokerHand hand, HandScript? script)
    {
        if (script?.NextMove(seat.Number) is { } told) return told;
        var view = BotView.Of(hand) ?? throw new InvalidOperationException("It is nobody's turn.");
        var move = bot.Decide(view);
        // Who has folded doesn't like to wait long for the next hand.
        var isWatched = table.Seats.Humans.Any(human => human.Hand is { HasFolded: false });
        return move with { Delay = pace.BotDelay ?? (isWatched ? move.Delay : move.Delay / 2) };
    }

    private void SendBrokeHome()
    {
        foreach (var broke in Bots.Where(bot => bot.Chips == 0)) table.Reception.Leave(broke);
    }

    /// <summary>Now and then somebody has had enough, sooner with a lot of chips. His seat stays empty for a hand.</summary>
    private bool HasSeenOneOff()
    {
        var (bots, random) = (Bots, table.Chance.Random);
        if (bots.Length < FEWEST_TO_GO) return false;
        var tired = bots[random.Next(bots.Length)];
        if (random.Next(tired.Chips > 250L * table.Kind.BigBlind ? 6 : 40) > 0) return false;
        table.Reception.Leave(tired);
        return true;
    }

    private void Come(int number, long chips)
    {
        var villager = village.Invite(table);
        var seat = table.Seats.Take(new(number, villager.Id, villager.Name, villager.Level, chips)
        {
            Villager = villager,
            Bot = new(villager.Temperament, table.Chance.Random),
        });
        table.Announcer.Tell(TableCommands.ON_PLAYER_ADD_TO_SEAT, table.Introduce(seat));
    }
}
