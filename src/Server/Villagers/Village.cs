using Quillfern.Server.Tables;

namespace Quillfern.Server.Villagers;

/// <summary>Which villager sits where.</summary>
public sealed class Village(IReadOnlyCollection<Table> tables)
{
    /// <summary>More than one only when there are too few villagers for all tables.</summary>
    public IEnumerable<Table> TablesOf(Villager villager) => tables.Where(table => table.Seats.Of(villager.Id) is not null);

    /// <summary>Somebody for a free seat. The players there see neither him nor his face at another of their tables while there are others.</summary>
    public Villager Invite(Table table)
    {
        Seat[] near = [.. tables.Where(other => table.Seats.PlayerIds.Any(other.Seats.Knows)).Append(table).SelectMany(other => other.Seats.Taken)];
        var ids = near.Select(seat => seat.PlayerId).ToHashSet();
        var faces = near.Select(seat => seat.Picture).Concat(table.Seats.PlayerIds.Select(table.FaceOf)).ToHashSet();
        return Villager.All.Where(villager => table.Seats.Of(villager.Id) is null).MinBy(villager => (
            ids.Contains(villager.Id),
            faces.Contains(villager.Picture),
            TablesOf(villager).Any(),
            villager.SaloonId != table.Kind.SaloonId,
            table.Chance.Random.Next()))!;
    }
}
