using System.Diagnostics.CodeAnalysis;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Storage;
using Quillfern.Server.Tables;

namespace Quillfern.Server;

/// <summary>The features of a running server. If one of them fails, the others aren't affected.</summary>
public sealed class FeatureSet(Database database, ILogger log)
{
    private readonly List<Feature> m_Features = [];

    /// <summary>Creates the features. Must be called when all services that they use exist.</summary>
    public void Begin(Services services, IEnumerable<Func<Services, Feature>> all)
    {
        services = services with { Find = Find };
        foreach (var make in all)
        {
            if (!Try(null, () => make(services), out var feature)) continue;
            Try(feature, () =>
            {
                Schema.Prepare(database, feature);
                feature.Begin();
                m_Features.Add(feature);
            });
        }
    }

    public T? Get<T>() where T : Feature => (T?)Find(typeof(T));

    /// <summary>Calls all features. If one of them throws, its changes in the database are undone.</summary>
    public void Each(Action<Feature> work)
    {
        foreach (var feature in m_Features) Try(feature, () => work(feature));
    }

    /// <summary>Lets every feature count a hand, within the transaction that stores it.</summary>
    public void Count(PlayedHand hand) => Each(feature =>
    {
        var count = hand.Messages.Count;
        try
        {
            feature.Count(hand);
        }
        catch
        {
            hand.Messages.RemoveRange(count, hand.Messages.Count - count);
            throw;
        }
    });

    /// <summary>Returns the product of what all features return for <see cref="Feature.FactorAt"/>.</summary>
    public int FactorAt(TableKind kind)
    {
        var factor = 1;
        Each(feature => factor *= feature.FactorAt(kind));
        return factor;
    }

    /// <summary>
    /// Passes a command from a table to the feature that knows it. Returns false if none does. All features are asked in one transaction,
    /// since the first transaction of a request also stores that the request is done.
    /// </summary>
    public bool Handle(Table table, Seat seat, string command, SocketObject payload) => database.Atomically(() =>
        m_Features.Any(feature => Try(feature, () => feature.Handle(table, seat, command, payload), out var isTaken) && isTaken));

    /// <summary>Passes an order of a test to the feature that knows it. Returns null if none does.</summary>
    public JsonObject? Turn(string name, JsonElement order) =>
        m_Features.Select(feature => feature.Turn(name, order)).FirstOrDefault(static count => count is not null);

    private Feature? Find(Type type) => m_Features.Find(type.IsInstanceOfType);

    private void Try(Feature? feature, Action work) => Try(feature, () =>
    {
        work();
        return true;
    }, out _);

    private bool Try<T>(Feature? feature, Func<T> work, [NotNullWhen(true)] out T? result)
    {
        try
        {
            result = database.InSavepoint(work)!;
            return true;
        }
        catch (Exception fault) when (!Database.IsBeyondRepair(fault) && fault is not NewerDataException)
        {
            log.LogError(fault, "{Feature} fails and is passed over", feature?.Name ?? "A feature");
            result = default;
            return false;
        }
    }
}
