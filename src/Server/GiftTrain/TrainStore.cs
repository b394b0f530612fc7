using Quillfern.Protocol.Http;
using Quillfern.Protocol.Promotions;
using Quillfern.Server.Storage;

namespace Quillfern.Server.GiftTrain;

/// <summary>
/// Stores each player's trains, and which wagons the player has emptied. A train stays as it was first shown, so that its wagons hold what
/// they have promised.
/// </summary>
internal sealed class TrainStore(Database database)
{
    public const string STORAGE = """
        CREATE TABLE gift_train (
            account INTEGER NOT NULL REFERENCES account (id), id INTEGER NOT NULL, promotion TEXT NOT NULL, PRIMARY KEY (account, id)) STRICT, WITHOUT ROWID
        """;

    /// <summary>Returns the player's trains, sorted by the time when they end.</summary>
    public IReadOnlyList<PromotionMessageData> Of(int player) =>
    [
        .. database.Query($"SELECT promotion FROM gift_train WHERE account = {player}", static row => JsonText.Parse(row.GetString(0)))
            .Select(HttpRecord.Read<PromotionMessageData>)
            .OrderBy(static train => train.EndTime),
    ];

    public void Save(int player, PromotionMessageData train) => database.Execute(
        $"""
        INSERT OR REPLACE INTO gift_train (account, id, promotion)
        VALUES ({player}, {train.RollingOffer!.RollingOfferId}, {JsonText.Print(train.ToJson())})
        """);

    public void Drop(int player, PromotionMessageData train) =>
        database.Execute($"DELETE FROM gift_train WHERE account = {player} AND id = {train.RollingOffer!.RollingOfferId}");

    /// <summary>Deletes a train for all players, as if nobody had seen the train yet.</summary>
    public void Delete(int train) => database.Execute($"DELETE FROM gift_train WHERE id = {train}");
}
