using System.Text.Json.Nodes;
using Quillfern.Server.Accounts;
using Quillfern.Server.Catalogue;
using Quillfern.Server.Core;

namespace Quillfern.Server.Tables;

/// <summary>All open tables, and who gets a seat at which.</summary>
public sealed class Floor
{
    public const int MOST_TABLES = 4;

    private readonly TableServices m_Services;
    private readonly TableCatalogue m_Catalogue;
    private readonly Dictionary<int, Table> m_Tables = [];
    private readonly List<TableLine> m_Lines = [];

    public Floor(TableServices services, TableCatalogue catalogue)
    {
        (m_Services, m_Catalogue) = (services, catalogue);
        services.Accounts.OnTokenReplaced += PushOut;
    }

    public Table? Find(int id) => m_Tables.GetValueOrDefault(id);

    /// <summary>Keeps a seat at the fullest table of a kind.</summary>
    public Table Join(Account player, long saloonId, long buyIn, bool isPrivate)
    {
        var kind = m_Catalogue.Find(saloonId) ?? throw Refusal.UnknownLocation();
        Check(player, kind, buyIn);
        var open = m_Tables.Values.Where(table => table.Kind == kind && !table.IsPrivate && !isPrivate)
            .Where(table => table.Seats.HasRoom && !IsAt(table, player.Id)).MaxBy(table => table.Seats.PlayerCount);
        var chosen = open ?? Open(kind, isPrivate);
        chosen.Seats.Keep(player.Id, buyIn);
        if (open is null) GameLoop.Start(() => Run(chosen));
        return chosen;
    }

    /// <summary>Keeps a seat at one table, or finds the one that is his.</summary>
    public Table Join(Account player, string id, long buyIn)
    {
        _ = int.TryParse(id, out var number);
        if (m_Services.Database.Execute($"DELETE FROM lost_seat WHERE account = {player.Id} AND table_id = {number}") > 0) throw Refusal.Inactive();
        var table = Find(number) ?? throw Refusal.Expired();
        if (table.Seats.Of(player.Id) is not null) return table;
        if (table.Seats.HoldOf(player.Id) is null) Check(player, table.Kind, buyIn);
        return table.Seats.Keep(player.Id, buyIn) ? table : throw Refusal.Full();
    }

    /// <summary>The tables where a player sits, for his way back.</summary>
    public JsonArray SeatsOf(int player) => [.. m_Tables.Values.Where(table => table.Seats.Of(player) is not null)
        .Select(table => new JsonObject { ["game_id"] = table.Id, ["location_uid"] = table.Kind.Uid })];

    public void Greet(TableLine line) => m_Lines.Add(line);

    public void Forget(TableLine line) => m_Lines.Remove(line);

    private void PushOut(int player)
    {
        foreach (var line in m_Lines.Where(line => line.PlayerId == player).ToArray())
        {
            line.Refuse(Refusal.UnknownToken());
            line.Close();
        }
    }

    private void Check(Account player, TableKind kind, long buyIn)
    {
        if (player.Level < kind.Level) throw Refusal.Level();
        if (buyIn < kind.MinBuyIn || buyIn > kind.MaxBuyIn) throw Refusal.BuyIn();
        if (player.Chips < buyIn) throw Refusal.NotEnoughChips();
        Table[] own = [.. m_Tables.Values.Where(table => IsAt(table, player.Id))];
        if (own.Length >= MOST_TABLES) throw Refusal.TooManyTables();
        if (own.Count(table => table.Kind.SaloonId == kind.SaloonId) >= kind.MostTables) throw Refusal.TooManyOfKind();
    }

    private static bool IsAt(Table table, int player) => table.Seats.Of(player) is not null || table.Seats.HoldOf(player) is not null;

    private Table Open(TableKind kind, bool isPrivate)
    {
        var id = (int)m_Services.Database.Number($"INSERT INTO poker_table (saloon, is_private) VALUES ({kind.SaloonId}, {isPrivate}) RETURNING id");
        return m_Tables[id] = new(id, kind, isPrivate, m_Services);
    }

    private async Task Run(Table table)
    {
        await table.Run();
        m_Tables.Remove(table.Id);
        m_Services.Database.Execute($"DELETE FROM poker_table WHERE id = {table.Id}");
    }
}
