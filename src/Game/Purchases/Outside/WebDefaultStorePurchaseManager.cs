using Quillfern.GameBase.Core.Localisation;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases.Outside;

/// <summary>The web page that contains the game when it runs in a browser.</summary>
public interface IHostingPage
{
    void DoPayment(string sku, string packageId, string language);
}

/// <summary>Lets the page around the game take the payment.</summary>
public sealed class WebDefaultStorePurchaseManager(IHostingPage page) : PolledPayment
{
    protected override Task<bool> Begin(PackageData package)
    {
        page.DoPayment(package.Sku, $"{package.PackageId}", LanguageManager.Instance.CurrentLanguage);
        return Task.FromResult(true);
    }
}
