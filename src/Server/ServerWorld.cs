using Quillfern.Server.Catalogue;
using Quillfern.Server.Core;
using Quillfern.Server.Tables;

namespace Quillfern.Server;

/// <summary>
/// What tests can change about the server: its clock, schedule, pace and tables. It stays the same when a test restarts the server.
/// </summary>
public sealed class ServerWorld
{
    /// <param name="isTest">Whether events only take place if a test has staged them.</param>
    public ServerWorld(bool isTest)
    {
        Schedule = new(Clock, isTest);
        Catalogue = new(Schedule);
    }

    public ServerClock Clock { get; } = new();

    public Schedule Schedule { get; }

    public Pace Pace { get; } = new();

    public TableCatalogue Catalogue { get; }

    public IReadOnlyList<Func<Services, Feature>> Features { get; set; } = Server.Features.All;
}
