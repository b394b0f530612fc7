using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Storage;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tables;

/// <summary>The parts of the server that every table uses.</summary>
public sealed record TableServices(
    Database Database, AccountStore Accounts, Purse Purse, TableStore Tables, Statistics Statistics, ServerClock Clock, Pace Pace,
        FeatureSet Features, ILogger Log)
{
    /// <summary>What the villagers at all tables know about the habits of the players.</summary>
    public Gossip Gossip { get; } = new();
}
