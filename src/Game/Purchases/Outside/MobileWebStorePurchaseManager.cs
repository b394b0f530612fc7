using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Net.Http;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases.Outside;

/// <summary>The platform's own notice before a player leaves it for a page outside.</summary>
public interface IExternalContentLinks
{
    bool IsConnected { get; }

    /// <summary>By which the payment is known to the platform. Never part of a log.</summary>
    Task<string> GetToken();

    /// <summary>Shows the notice, and opens the page when the player goes on.</summary>
    void ShowNativePopup(string visible, string address);
}

/// <summary>Payments on a page that the game's server makes for each order, and that the browser shows.</summary>
public sealed class MobileWebStorePurchaseManager : PolledPayment
{
    private const string GOOGLE_EXTERNAL_PAYMENT = "GOOGLE_EXTERNAL_PAYMENT";
    private const float LONGEST_WAIT_FOR_TOKEN = 5;

    private static readonly string[] m_Endings = [".com", ".net", ".org", ".io", ".co"];

    /// <summary>Null where the platform has no such notice.</summary>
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
            Log.Warning("What the server calls a payment page is none.");
            return false;
        }
        if (ConnectedLinks is { } notice) notice.ShowNativePopup(VisiblePart(url), url);
        else ApplicationManager.Instance.OpenUrl(url);
        return true;
    }

    /// <summary>What the notice shows of a long address.</summary>
    public static string VisiblePart(string url)
    {
        foreach (var ending in m_Endings)
            if (url.IndexOf(ending, StringComparison.OrdinalIgnoreCase) is var at and > 0) return url[..(at + ending.Length)];
        return Uri.TryCreate(url, UriKind.Absolute, out var address) ? $"{address.Scheme}://{address.Host}" : url;
    }

    /// <summary>
    /// Nobody types his card's number where others can read it; only the server on this machine may do without encryption.
    /// </summary>
    private static bool IsPaymentPage(string url) =>
        Uri.TryCreate(url, UriKind.Absolute, out var address)
            && (address.Scheme == Uri.UriSchemeHttps || address.Scheme == Uri.UriSchemeHttp && address.IsLoopback);

    /// <summary>Empty when none comes in time.</summary>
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
