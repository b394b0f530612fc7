using Quillfern.Game.Net.Http;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases.Outside;

/// <summary>The platform's program beside the game, which shows orders over it.</summary>
public interface ISteamOverlay
{
    /// <summary>The player's number there.</summary>
    string UserId { get; }

    /// <summary>Whether the player has approved the order.</summary>
    Task<bool> Approves(string orderId);
}

/// <summary>Orders that the game's server opens and settles, and that the player approves in between.</summary>
public sealed class SteamStorePurchaseManager(ISteamOverlay steam) : OutsidePayment
{
    protected override async Task<PurchaseResult> Pay(PackageData package)
    {
        var begun = await ExternalCommunicationManager.Instance.Ask(new InitSteamPayment { PackageId = $"{package.PackageId}", SteamId = steam.UserId });
        if (begun.Value?.OrderId is not { Length: > 0 } order) return new(null, PurchaseFailedReason.Error);
        return !await steam.Approves(order) ? new(null, PurchaseFailedReason.UserCanceled)
            : await Settle(order) is { } delivery ? new(delivery)
            : new(null, PurchaseFailedReason.Error);
    }

    private static async Task<PaymentLogged?> Settle(string order)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new FinalizeSteamPayment { OrderId = order });
        return reply.Value is { Status: SteamPaymentFinalized.SUCCESS } settled
            ? new() { Status = true, Credited = true, PackageId = settled.PackageId, Goods = settled.Goods }
            : null;
    }
}
