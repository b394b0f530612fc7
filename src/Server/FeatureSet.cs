using System.Diagnostics.CodeAnalysis;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Storage;
using Quillfern.Server.Tables;

namespace Quillfern.Server;

/// <summary>The features of a running server. What one of them does wrong harms only itself.</summary>
public sealed class FeatureSet(Database database, ILogger log)
{
    private readonly List<Feature> m_Features = [];

    /// <summary>Makes the features, as soon as everything is there that they may use.</summary>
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

    /// <summary>Asks all of them. What one changes in the database is taken back when it fails.</summary>
    public void Each(Action<Feature> work)
    {
        foreach (var feature in m_Features) Try(feature, () => work(feature));
    }

    /// <summary>Lets every feature count a hand, within the transaction that stores it.</summary>
    public void Count(PlayedHand hand) => Each(feature =>
    {
        var told = hand.Messages.Count;
        try
        {
            feature.Count(hand);
        }
        catch
        {
            hand.Messages.RemoveRange(told, hand.Messages.Count - told);
            throw;
        }
    });

    /// <summary>Hands what a client says at a table to whoever knows it; false when nobody does.</summary>
    public bool Handle(Table table, Seat seat, string command, SocketObject payload) =>
        m_Features.Any(feature => Try(feature, () => feature.Handle(table, seat, command, payload), out var isTaken) && isTaken);

    /// <summary>Hands an order of a test to whoever knows it; null when nobody does.</summary>
    public JsonObject? Turn(string name, JsonElement order) =>
        m_Features.Select(feature => feature.Turn(name, order)).FirstOrDefault(static told => told is not null);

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
            result = database.Partly(work)!;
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
