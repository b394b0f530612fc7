using Quillfern.Server.Core;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Villagers;

/// <summary>Which villager sits where.</summary>
public sealed class Village(IReadOnlyCollection<Table> tables, ServerClock clock)
{
    /// <summary>The table to which each was called last.</summary>
    private readonly Dictionary<int, int> m_Calls = [];

    /// <summary>A player wants him there. He puts his cup down, comes as soon as he can sit down, and stays while others have had enough.</summary>
    public void Call(Villager villager, Table table) => GameLoop.Start(async () =>
    {
        await clock.Wait(TimeSpan.FromSeconds(Random.Shared.Next(2, 7)));
        m_Calls[villager.Id] = table.Id;
        table.Wake();
    });

    public bool IsCalled(int villager, Table table) => m_Calls.GetValueOrDefault(villager) == table.Id;

    /// <summary>Those who were called to a table, and sit there or are on their way.</summary>
    public IEnumerable<int> CalledTo(Table table) => m_Calls.Where(call => call.Value == table.Id).Select(static call => call.Key);

    /// <summary>More than one only when there are too few villagers for all tables.</summary>
    public IEnumerable<Table> TablesOf(Villager villager) => tables.Where(table => table.Seats.Of(villager.Id) is not null);

    /// <summary>Somebody for a free seat: who was called, or else a new face. The players there see neither him nor his face at another of their tables while there are others.</summary>
    public Villager Invite(Table table)
    {
        Seat[] near = [.. tables.Where(other => table.Seats.PlayerIds.Any(other.Seats.Knows)).Append(table).SelectMany(other => other.Seats.Taken)];
        var ids = near.Select(seat => seat.PlayerId).ToHashSet();
        var faces = near.Select(seat => seat.Picture).Concat(table.Seats.PlayerIds.Select(table.FaceOf)).ToHashSet();
        return Villager.All.Where(villager => table.Seats.Of(villager.Id) is null).MinBy(villager => (
            !IsCalled(villager.Id, table),
            ids.Contains(villager.Id),
            faces.Contains(villager.Picture),
            TablesOf(villager).Any(),
            villager.SaloonId != table.Kind.SaloonId,
            table.Chance.Random.Next()))!;
    }
}
