using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Cards;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Testing;

/// <summary>Carries out the orders of tests. Throws for an unknown switch, and for most values that make no sense.</summary>
public sealed class Switches(ServerHost host, Faults faults)
{
    /// <summary>Carries out an order. Returns what the test wants to know, an empty object for most orders.</summary>
    public Task<JsonObject> Turn(JsonElement order)
    {
        switch (order.Text("switch"))
        {
            case "refuse" or "silent" or "hold" or "delay" or "error" or "break" or "answer":
                faults.Add(order);
                break;
            case "release":
                faults.Release(order);
                break;
            case "reset":
                faults.Reset();
                break;
            case var name:
                return host.Server.Loop.Run(() => TurnOnLoop(name, order));
        }
        return Task.FromResult(new JsonObject());
    }

    private JsonObject TurnOnLoop(string name, JsonElement order)
    {
        switch (name)
        {
            case "cut": Cut(order); break;
            case "flood": Flood(order); break;
            case "restart": Restart(order); break;
            case "maintenance": Maintain(order); break;
            case "clock": host.World.Clock.Advance(TimeSpan.FromSeconds(order.Double("forwardSeconds"))); break;
            case "table": ChangeTable(order); break;
            case "account": ChangeAccount(order); break;
            case "bots": ChangePace(order); break;
            case "seat": ChooseSeat(order); break;
            case "prize": ChoosePrize(order); break;
            case "leave": Leave(TableOf(order), order.Int("seatIndex")); break;
            case "hand": SetHand(TableOf(order) as PokerTable ?? throw new FormatException("No poker is played there."), order); break;
            case "give": host.Server.Purse.Give(order.Int("userId"), PrizeIn(order)); break;
            case "ledger": return Ledger(order.Int("userId"));
            default: return host.Server.Features.Turn(name, order) ?? throw new FormatException($"There is no switch \"{name}\".");
        }
        return [];
    }

    /// <summary>Reads an item by its number, or any other kind of prize.</summary>
    private static Prize PrizeIn(JsonElement order) =>
        order.Has("itemId") ? Prize.Item(order.Int("itemId"), order.Int("amount", 1)) : HttpRecord.Read<Prize>(order);

    /// <summary>Returns what a player owns, so that a test can compare it with what the player sees.</summary>
    private JsonObject Ledger(int player)
    {
        var account = host.Server.Accounts.Get(player);
        var ledger = new JsonObject { ["chips"] = account.Chips, ["gold"] = account.Gold, ["level"] = account.Level, ["xp"] = account.Xp };
        ledger["seats"] = new JsonArray([.. host.Server.Floor.SeatsOf(player).Select(static table => (JsonNode)table.GameId)]);
        host.Server.Features.Each(feature => feature.Audit(player, ledger));
        return ledger;
    }

    private Table TableOf(JsonElement order) =>
        host.Server.Floor.Find(order.Int("gameId")) ?? throw new FormatException($"There is no game {order.Int("gameId")}.");

    private void Cut(JsonElement order)
    {
        int? after = order.Has("afterBytes") ? order.Int("afterBytes") : null;
        foreach (var line in host.Server.Entrance.Lines.Where(line => line.PlayerId == order.Int("userId")).ToArray())
            host.SocketFaults?.Cut(line.Connection, after);
    }

    private void Flood(JsonElement order)
    {
        var table = TableOf(order);
        for (var i = 0; i < order.Int("messages"); i++)
            foreach (var seat in table.Seats.Taken)
                seat.Line?.Send(table.Message(TableCommands.ON_UPDATE_PLAYER_STATUS, new PokerPlayerStatusData { index = seat.Number, type = "none" }));
    }

    /// <summary>Sets the next prizes that the wheels of tables stop at, as multiples of the buy-in.</summary>
    private void ChoosePrize(JsonElement order)
    {
        Require(order.Long("multi") > 0, "Nobody plays for nothing.");
        for (var i = 0; i < order.Int("times", 1); i++) host.World.Pace.WantedPrizes.Enqueue(order.Long("multi"));
    }

    private static void Leave(Table table, int seat) =>
        table.Reception.Leave(table.Seats.All.ElementAtOrDefault(seat) ?? throw new FormatException("Nobody sits there."));

    private void Restart(JsonElement order) => TableOf(order).OnNextTurn = () => host.Restart(TimeSpan.FromSeconds(order.Double("seconds")));

    private void Maintain(JsonElement order)
    {
        int? saloon = order.Has("saloonId") ? order.Int("saloonId") : null;
        host.World.Catalogue.SetMaintenance(order.Bool("on"), saloon);
        if (order.Bool("on")) host.Server.Floor.Close(saloon);
    }

    private void ChangeTable(JsonElement order)
    {
        var kind = host.World.Catalogue.Find(order.Long("saloonId")) ?? throw new FormatException("There is no such location.");
        if (kind is CashKind cash)
            kind = cash with { SmallBlind = order.Int("smallBlind", cash.SmallBlind), BigBlind = order.Int("bigBlind", cash.BigBlind) };
        host.World.Catalogue.Replace(kind with
        {
            Level = order.Int("level", kind.Level),
            SeatCount = order.Int("seatCount", kind.SeatCount),
            MinBuyIn = order.Long("minBuyInValue", kind.MinBuyIn),
            MaxBuyIn = order.Long("maxBuyInValue", kind.MaxBuyIn),
            XpMultiplier = order.Int("xpMultiplier", kind.XpMultiplier),
            DecisionSeconds = order.Int("userDecisionTime", kind.DecisionSeconds),
            MostTables = order.Int("maxTablesForMultitable", kind.MostTables),
        });
    }

    private void ChangeAccount(JsonElement order)
    {
        var account = host.Server.Accounts.Get(order.Int("userId"));
        Require(order.Long("chips") >= 0 && order.Long("gold") >= 0, "Nobody owns less than nothing.");
        host.Server.Accounts.Change(account with
        {
            Chips = order.Long("chips", account.Chips),
            Gold = order.Long("gold", account.Gold),
            Level = order.Int("level", account.Level),
            Xp = order.Long("xp", account.Xp),
            IsBanned = order.Bool("banned", account.IsBanned),
        });
    }

    private void ChangePace(JsonElement order)
    {
        var pace = host.World.Pace;
        if (order.TryGetProperty("perTable", out var count)) pace.BotsPerTable = count.ValueKind == JsonValueKind.Null ? null : count.GetInt32();
        if (order.TryGetProperty("delay", out var delay))
            pace.BotDelay = delay.ValueKind == JsonValueKind.Null ? null : TimeSpan.FromSeconds(delay.GetDouble());
        if (order.Has("seed")) pace.Seed = order.Int("seed");
        pace.HasPauses = order.Bool("pauses", pace.HasPauses);
        pace.HasBreak = order.Bool("break", pace.HasBreak);
        pace.NextVillagerShows = order.Bool("shows", pace.NextVillagerShows);
        foreach (var table in host.Server.Floor.Tables) table.Wake();
    }

    private void ChooseSeat(JsonElement order)
    {
        var seat = order.Int("seatIndex", -1);
        Require(seat >= 0, "There is no such seat.");
        host.World.Pace.WantedSeats[order.Int("userId")] = seat;
    }

    private static void SetHand(PokerTable table, JsonElement order)
    {
        int? button = order.Has("button") ? order.Int("button", -1) : null;
        long[]? stacks = order.Has("stacks") ? [.. order.Array("stacks").Select(static stack => stack.GetInt64())] : null;
        var cards = order.Has("cards") ? Card.ParseAll(order.Text("cards")) : null;
        Require(button is null || button >= 0 && button < table.Kind.SeatCount, "The button has no such seat.");
        Require(stacks?.All(stack => stack >= 0) != false, "A stack is below zero.");
        Require(cards is null || cards.Distinct().Count() == cards.Length, "A card is named twice.");
        table.Script = new(button, stacks, cards,
            order.Array("moves").Select(static move => (move[0].GetInt32(), (HandAction)move[1].GetInt32(), move[2].GetInt64())));
    }

    private static void Require(bool holds, string otherwise)
    {
        if (!holds) throw new FormatException(otherwise);
    }
}
