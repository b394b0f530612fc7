using Quillfern.Engine;
using Quillfern.Game.Lobby.Catalogue;

namespace Quillfern.Game.Lobby.Tables;

/// <summary>The marks that other features put on a table.</summary>
public sealed class TableMarks : Node
{
    public TableMarks(Tournament table)
    {
        Add([.. Features.Bring(feature => feature.OnTable(table))]);
    }
}
