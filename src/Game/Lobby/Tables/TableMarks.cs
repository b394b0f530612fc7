using Quillfern.Engine;
using Quillfern.Game.Lobby.Catalogue;

namespace Quillfern.Game.Lobby.Tables;

/// <summary>The signs of other features at a table, such as the one that says that a mission advances there.</summary>
public sealed class TableMarks : Node
{
    public TableMarks(Tournament table)
    {
        Add([.. Features.Bring(feature => feature.OnTable(table))]);
    }
}
