using Quillfern.Protocol.Shop;
using Quillfern.Server.Core;

namespace Quillfern.Server.Shop;

/// <summary>A package that is sold, with the conditions of the feature that sells it.</summary>
public sealed record Ware(PackageData Package)
{
    /// <summary>Seconds after the end of a sale in which players who have the bill open can still pay.</summary>
    public const long SECONDS_TO_PAY = 60 * 60;

    /// <summary>
    /// Whether a player may order and pay for the package now. Packages that are already paid are handed over in any case.
    /// </summary>
    public Func<Account, bool> IsFor { get; init; } = static _ => true;

    /// <summary>Called with the buyer's number within the transaction of the payment. The goods are handed over later.</summary>
    public Action<int>? Sold { get; init; }
}
