using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases.Outside;

/// <summary>The notice that the platform shows before the player leaves for a web page outside the game.</summary>
public interface IExternalContentLinks
{
    bool IsConnected { get; }

    /// <summary>Returns the token by which the platform knows the payment. It must never be logged.</summary>
    Task<string> GetToken();

    /// <summary>Shows the notice, and opens the page if the player agrees.</summary>
    void ShowNativePopup(string visible, string address);
}

/// <summary>Payments on a web page that the game's server makes for each order.</summary>
public sealed class MobileWebStorePurchaseManager : PolledPayment
{
    private const string GOOGLE_EXTERNAL_PAYMENT = "GOOGLE_EXTERNAL_PAYMENT";
    private const float LONGEST_WAIT_FOR_TOKEN = 5;

    private static readonly string[] m_Endings = [".com", ".net", ".org", ".io", ".co"];

    /// <summary>Shows the platform's notice before the player leaves for the payment page. Null if the platform has none.</summary>
    public static IExternalContentLinks? Links { get; set; }

    public override bool IsChoice => true;

    private static IExternalContentLinks? ConnectedLinks =>
        Links is { IsConnected: true } links && DataPairManager.Instance.GetString(GOOGLE_EXTERNAL_PAYMENT).ToUpperInvariant() is "TRUE" or "1" ? links : null;

    protected override async Task<bool> Begin(PackageData package)
    {
        var token = "";
        if (ConnectedLinks is { } links)
        {
            token = await GetToken(links);
            if (token.Length == 0) return false;
        }
        var reply = await ExternalCommunicationManager.Instance.Ask(
            new InitMobileWebPayment { PackageId = $"{package.PackageId}", ExternalTransactionToken = token });
        if (Ended.IsCancellationRequested || reply.Value?.Url is not { Length: > 0 } url) return false;
        if (!IsPaymentPage(url))
        {
            Log.Warning("The server's address of the payment page isn't valid.");
            return false;
        }
        if (ConnectedLinks is { } notice) notice.ShowNativePopup(VisiblePart(url), url);
        else ApplicationManager.Instance.OpenUrl(url);
        return true;
    }

    /// <summary>Returns the part of a long address that the notice shows.</summary>
    public static string VisiblePart(string url)
    {
        foreach (var ending in m_Endings)
            if (url.IndexOf(ending, StringComparison.OrdinalIgnoreCase) is var at and > 0) return url[..(at + ending.Length)];
        return Uri.TryCreate(url, UriKind.Absolute, out var address) ? $"{address.Scheme}://{address.Host}" : url;
    }

    /// <summary>
    /// Whether a payment page may be opened. Whoever knows its address can pay or cancel the order, so its connection must be encrypted,
    /// unless the page is on this machine.
    /// </summary>
    private static bool IsPaymentPage(string url) =>
        Uri.TryCreate(url, UriKind.Absolute, out var address)
            && (address.Scheme == Uri.UriSchemeHttps || address.Scheme == Uri.UriSchemeHttp && address.IsLoopback);

    /// <summary>Returns the platform's token, or an empty text if the platform fails or takes too long.</summary>
    private async Task<string> GetToken(IExternalContentLinks links)
    {
        try
        {
            var asked = links.GetToken();
            var limit = new Seconds(LONGEST_WAIT_FOR_TOKEN);
            await Waits.WaitUntil(() => asked.IsCompleted || limit.IsOver(), Ended);
            return asked.IsCompleted ? await asked : "";
        }
        catch (Exception fault)
        {
            Log.Warning($"The platform gives no token for a payment outside: {fault.Message}");
            return "";
        }
    }
}
