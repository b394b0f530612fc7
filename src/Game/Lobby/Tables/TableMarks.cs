using Quillfern.Engine;
using Quillfern.Game.Lobby.Catalogue;

namespace Quillfern.Game.Lobby.Tables;

/// <summary>What other features show on a table, such as the sign that a mission advances there.</summary>
public sealed class TableMarks : Node
{
    public TableMarks(Tournament table)
    {
        Add([.. Features.Bring(feature => feature.OnTable(table))]);
    }
}
