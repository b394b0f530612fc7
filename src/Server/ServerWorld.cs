using Quillfern.Server.Catalogue;
using Quillfern.Server.Core;
using Quillfern.Server.Tables;

namespace Quillfern.Server;

/// <summary>The conditions under which the server works. Only tests change them, and they outlive a restart.</summary>
public sealed class ServerWorld
{
    public ServerClock Clock { get; } = new();

    public Pace Pace { get; } = new();

    public TableCatalogue Catalogue { get; } = new();

    public IReadOnlyList<Func<Services, Feature>> Features { get; set; } = Server.Features.All;
}
