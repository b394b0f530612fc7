using Quillfern.Protocol.Shop;
using Quillfern.Server.Accounts;

namespace Quillfern.Server.Shop;

/// <summary>Something that is sold, with whatever the feature that sells it has to say.</summary>
public sealed record Ware(PackageData Package)
{
    /// <summary>Whoever reads the bill when something stops being sold can still pay for so long.</summary>
    public const long SECONDS_TO_PAY = 60 * 60;

    /// <summary>Whether a player may order it now, and pay for it. What he has paid for he gets, whatever is true by then.</summary>
    public Func<Account, bool> IsFor { get; init; } = static _ => true;

    /// <summary>Called with the buyer when he has paid, in the same transaction: from then on it is sold, though the goods are still to come.</summary>
    public Action<int>? Sold { get; init; }
}
