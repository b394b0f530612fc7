using Quillfern.Engine.Ui;
using Quillfern.Game.Purchases;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop;

/// <summary>
/// Tells the player why nothing was bought, unless they have cancelled the purchase themselves or another one is still under way.
/// </summary>
internal static class PurchaseFailures
{
    /// <summary>Tells the player that the shop can't be opened.</summary>
    public static void TellClosed() =>
        PopupManager.Instance.ShowMessage(Text.Key("SHOP_INITIALIZATION_FAILED_TITLE"), Text.Key("SHOP_INITIALIZATION_FAILED_MESSAGE"));

    public static void Show(PurchaseFailedReason reason, Action? tryAgain = null)
    {
        switch (reason)
        {
            case PurchaseFailedReason.UserCanceled or PurchaseFailedReason.DuplicateTransaction:
                break;
            case PurchaseFailedReason.Blocked:
                PopupManager.Instance.ShowMessage(Text.Key("NOTICE"), Text.Key(ShopManager.Instance.PaymentBlockedWarningLanguageKey));
                break;
            case PurchaseFailedReason.ProcessingPurchases:
                PopupManager.Instance.Show(new StillCounting { Title = Text.Key("SHOP_LOADING"), Message = Text.Key("SHOP_LOADING_MESSAGE") });
                break;
            default:
                PopupManager.Instance.Show(new FailedPurchase(Text.Key(reason switch
                {
                    PurchaseFailedReason.NoInternet => "PURCHASE_FAILED_NO_INTERNET",
                    PurchaseFailedReason.TooLittleMoney => "PURCHASE_FAILED_TOO_LITTLE",
                    _ => "PURCHASE_FAILED_ERROR",
                }), tryAgain));
                break;
        }
    }
}

public sealed record StillCounting : MessageParams, IPopupArguments<StillCountingPopup>;

/// <summary>
/// Tells the player that the payment may have succeeded, but the goods haven't arrived. The popup closes when the goods arrive.
/// </summary>
public sealed class StillCountingPopup : MessagePopup;
