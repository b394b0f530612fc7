using System.Text;
using System.Text.Json;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases;

/// <summary>The store that runs together with the game's server and takes play money.</summary>
public sealed class InAppStorePurchaseManager(BaseConfig config) : StorePurchaseManagerBase
{
    private static readonly TimeSpan m_Limit = TimeSpan.FromSeconds(10);

    private readonly ApiClient m_Client = new(config, Stage.Current.Host.Time);
    private readonly Uri m_Address = new(new Uri(config.ApiUrl), AppStore.PATH);
    private readonly CancellationTokenSource m_End = new();

    private bool m_IsMissing;

    public override bool IsMissing => m_IsMissing;

    public override async Task<StoreShelf?> Init() => (await Ask(new GetProducts())).Answer;

    public override async Task<StoreAnswer?> PurchaseItem(string sku, string reference, string payload)
    {
        var (answer, isRefused) = await Ask(new BuyProduct { Sku = sku, Reference = reference, Payload = payload });
        return answer ?? (isRefused ? new StoreAnswer() : null);
    }

    public override async Task<IReadOnlyList<StoreReceipt>?> GetUnconsumed() => (await Ask(new GetPending())).Answer?.Receipts;

    public override Task Consume(string receipt) => Ask(new ConfirmReceipt { Receipt = receipt });

    public override void Dispose()
    {
        m_End.Cancel();
        m_Client.Dispose();
    }

    private async Task<(T? Answer, bool IsRefused)> Ask<T>(StoreRequest<T> request) where T : HttpRecord, new()
    {
        request.Token = UserManager.Instance.Information.Token;
        var attempt = await m_Client.Post(new Uri(m_Address, request.Path).ToString(), JsonText.Print(request.ToJson()), m_Limit, m_End.Token);
        m_IsMissing = attempt.IsUnknownAddress;
        if (attempt is { State: AttemptState.Finished, Status: 200 } && Read<T>(attempt.Body) is { } answer) return (answer, false);
        Log.Warning($"The store doesn't answer {request.Path}: {attempt.Note}.");
        return (null, attempt is { State: AttemptState.Finished, Status: not 200 });
    }

    private static T? Read<T>(byte[] body) where T : HttpRecord, new()
    {
        try
        {
            return HttpRecord.Read<T>(JsonText.Parse(Encoding.UTF8.GetString(body)));
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
