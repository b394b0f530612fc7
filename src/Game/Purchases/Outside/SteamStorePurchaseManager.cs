using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases.Outside;

/// <summary>The platform's program, which shows orders over the game.</summary>
public interface ISteamOverlay
{
    /// <summary>The player's id on the platform.</summary>
    string UserId { get; }

    /// <summary>Shows an order, and returns whether the player has approved it.</summary>
    Task<bool> Approves(string orderId);
}

/// <summary>Payments in three steps: the game's server opens an order, the player approves it, and the server completes it.</summary>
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
