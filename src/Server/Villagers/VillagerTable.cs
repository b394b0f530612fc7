using Quillfern.Server.Catalogue;

namespace Quillfern.Server.Villagers;

/// <summary>A table where a villager sits though no player looks. It is laid as soon as one comes.</summary>
/// <param name="Id">The table's number, which nobody else has.</param>
/// <param name="HasRoom">False once a cup is played for.</param>
public sealed record VillagerTable(Villager Host, int Id, TableKind Kind, bool HasRoom);
