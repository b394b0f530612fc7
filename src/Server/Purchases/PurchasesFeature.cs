using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Shop;
using Quillfern.Server.Core;
using Quillfern.Server.Http;

namespace Quillfern.Server.Purchases;

/// <summary>A product that a feature sells in the store.</summary>
/// <param name="Cents">The price in cents of play money.</param>
/// <param name="IsFor">Whether a player can buy the product now.</param>
/// <param name="Paid">Called with the buyer, in the transaction of the payment.</param>
/// <param name="Awaited">Returns a player's payment for which the goods haven't arrived yet; null if there is none.</param>
public sealed record StoreEntry(int Cents, Func<Account, bool> IsFor, Action<int> Paid, Func<int, StorePayment?> Awaited);

/// <summary>
/// A store that takes play money, and that the game uses like the store of another company. It only takes payments and records them. The
/// merchant's shop decides what is sold, and hands over the goods.
/// </summary>
public sealed class PurchasesFeature(Services services) : Feature, IHttpEndpoint
{
    private const int MOST_TEXT = 100;

    private const string SILENT = "silent";

    /// <summary>An answer that tests can choose: the store takes the payment, but the buyer gets no answer.</summary>
    private const string LATE = "late";

    /// <summary>Set by tests: the store's next answer, and how often it is given.</summary>
    private (string Answer, int Times) m_NextAnswer;

    public override string Name => "store";

    public override IReadOnlyList<string> Storage => StoreBook.Storage;

    public override IEnumerable<IHttpEndpoint> HttpEndpoints => [this];

    public StoreBook Book { get; } = new(services.Database, services.Days);

    /// <summary>The products by the names under which clients buy them.</summary>
    public Dictionary<string, StoreEntry> Products { get; } = [];

    string IHttpEndpoint.Path => AppStore.PATH;

    JsonObject? IHttpEndpoint.Answer(string question, JsonElement request)
    {
        var player = services.Accounts.OfToken(request.Text("token")) ?? throw Refusal.UnknownToken();
        return question switch
        {
            "products" => Describe(player).ToJson(),
            "buy" => Sell(player, HttpRecord.Read<BuyProduct>(request))?.ToJson(),
            "pending" => new PendingReceipts { Receipts = [.. Book.OpenOf(player.Id).Select(static payment => payment.Receipt)] }.ToJson(),
            "confirm" => new ReceiptConfirmed { IsDone = Book.Close(player.Id, request.Text("receipt")) }.ToJson(),
            _ => throw Refusal.Unreadable("The store doesn't know what this is."),
        };
    }

    public override void Audit(int player, JsonObject ledger)
    {
        ledger["playMoney"] = Book.PurseOf(player).Cents;
        ledger["payments"] = services.Database.Number($"SELECT count(*) FROM store_payment WHERE account = {player}");
    }

    /// <summary>Handles the test switch "store", which chooses the next answers or sets a player's play money.</summary>
    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "store") return null;
        if (order.Has("cents")) Book.Fill(order.Int("userId"), order.Int("cents"));
        if (order.Text("answer") is not { Length: > 0 } answer) return [];
        string[] known = ["buy", "cancel", "fail", SILENT, LATE];
        m_NextAnswer = known.Contains(answer) ? (answer, order.Int("times", int.MaxValue)) : throw new FormatException($"The store doesn't answer \"{answer}\".");
        return [];
    }

    private StoreShelf Describe(Account player) => new()
    {
        Products =
        [
            .. Products.Select(static entry => new StoreProduct
            {
                Sku = entry.Key,
                Cents = entry.Value.Cents,
                PriceString = (entry.Value.Cents / 100m).ToString("0.00", CultureInfo.InvariantCulture),
            }),
        ],
        Purse = Book.PurseOf(player.Id),
    };

    private StoreAnswer? Sell(Account player, BuyProduct request)
    {
        if (request.Reference.Length is 0 or > MOST_TEXT || request.Payload.Length > MOST_TEXT) throw Refusal.Unreadable("The purchase has no name.");
        var paid = Book.Find(player.Id, request.Reference);
        var wanted = paid is null ? UseNextAnswer() : "";
        if (wanted == SILENT) return null;
        if (wanted == "cancel") return Answer(StoreAnswer.CANCELLED);
        if (wanted == "fail") return Answer(StoreAnswer.FAILED);
        if (paid is null)
        {
            if (Products.GetValueOrDefault(request.Sku) is not { } product) return Answer(StoreAnswer.FAILED);
            if (!product.IsFor(player))
            {
                // The player can't buy the product now. The reason may be that they have just paid for it without getting the answer, so
                // they get the answer now.
                paid = product.Awaited(player.Id);
                return Answer(paid is null ? StoreAnswer.FAILED : StoreAnswer.BOUGHT);
            }
            paid = Book.Pay(player.Id, product.Cents, new()
            { Receipt = Secret.Create(), Sku = request.Sku, Reference = request.Reference, Payload = request.Payload });
            if (paid is not null) product.Paid(player.Id);
        }
        return wanted == LATE ? null : Answer(paid is null ? StoreAnswer.TOO_LITTLE : StoreAnswer.BOUGHT);

        StoreAnswer Answer(string outcome) => new() { Outcome = outcome, Receipt = paid?.Receipt, Purse = Book.PurseOf(player.Id) };
    }

    private string UseNextAnswer()
    {
        if (m_NextAnswer.Times < 1) return "";
        m_NextAnswer.Times--;
        return m_NextAnswer.Answer;
    }
}
