using Quillfern.Engine;
using Quillfern.GameBase.Lobby.Catalogue;

namespace Quillfern.GameBase.Lobby.Tables;

/// <summary>The signs of other features at a table, such as the one that says that a mission advances there.</summary>
public sealed class TableMarks : Node
{
    public TableMarks(Tournament table)
    {
        Add([.. Features.Bring(feature => feature.OnTable(table))]);
    }
}
