using Quillfern.Server.Accounts;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Tables;

/// <summary>What every table uses.</summary>
public sealed record TableServices(Database Database, AccountStore Accounts, Statistics Statistics, Pace Pace, ILogger Log);
