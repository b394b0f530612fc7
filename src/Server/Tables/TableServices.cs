using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Tables;

/// <summary>What every table uses.</summary>
public sealed record TableServices(Database Database, AccountStore Accounts, TableStore Tables, Statistics Statistics, ServerClock Clock, Pace Pace, ILogger Log);
