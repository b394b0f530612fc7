using Quillfern.Server.Catalogue;

namespace Quillfern.Server.Villagers;

/// <summary>A table where players see that a villager is playing. It only opens when a player joins.</summary>
/// <param name="Id">The table's number, which no other table has.</param>
/// <param name="HasRoom">Whether a player can join. False when a cup has begun.</param>
public sealed record VillagerTable(Villager Host, int Id, TableKind Kind, bool HasRoom);
