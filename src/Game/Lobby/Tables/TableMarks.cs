using Quillfern.Engine;
using Quillfern.Game.Lobby.Catalogue;

namespace Quillfern.Game.Lobby.Tables;

/// <summary>What features tell of a table by a mark.</summary>
public sealed class TableMarks : Node
{
    public TableMarks(Tournament table)
    {
        Add([.. Features.Bring(feature => feature.OnTable(table))]);
    }
}
