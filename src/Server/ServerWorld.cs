using Quillfern.Server.Core;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server;

/// <summary>
/// What tests can change about the server: its clock, schedule, pace and tables. It stays the same when a test restarts the server.
/// </summary>
public sealed class ServerWorld
{
    public ServerWorld(ServerOptions options)
    {
        Clock = new(options.Time);
        // On a server for tests, events only take place if a test has staged them.
        Schedule = new(Clock, options.IsTest);
        Catalogue = new(Schedule);
        Catalogue.Offer(CashKind.All);
    }

    public ServerClock Clock { get; }

    public Schedule Schedule { get; }

    public Pace Pace { get; } = new();

    public TableCatalogue Catalogue { get; }

    public IReadOnlyList<Func<Services, Feature>> Features { get; set; } = Server.Features.All;
}
