
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tables;

/// <summary>A table at which players see a villager, but which isn't open yet. It's opened when a player joins.</summary>
/// <param name="Id">The table's number, which no other table has.</param>
/// <param name="HasRoom">Whether a player can join. False when a cup has begun.</param>
public sealed record VillagerTable(Villager Host, int Id, TableKind Kind, bool HasRoom);
