using System.Text.Json.Nodes;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Rescue;
using Quillfern.Server.Core;
using Quillfern.Server.Notices;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Rescue;

/// <summary>Tells each player once that the server's data was damaged, and whether anything was lost. If so, they get a gift.</summary>
public sealed class RescueFeature(Services services) : Feature
{
    /// <summary>Seconds until a player can get the next gift, so that nobody gains by damaging files.</summary>
    private const long BETWEEN_GIFTS = 30 * SecondsIn.DAY;

    /// <summary>The players who have loaded their data since this start.</summary>
    private readonly HashSet<int> m_Seen = [];

    public override string Name => "rescue";

    /// <summary>Stores who still has to be told, since the server may restart before a player comes back.</summary>
    public override IReadOnlyList<string> Storage =>
        ["CREATE TABLE untold_rescue (account INTEGER PRIMARY KEY REFERENCES account (id), is_whole INTEGER NOT NULL, file TEXT NOT NULL) STRICT"];

    public override void Begin()
    {
        if (services.Database.Rescued is { } rescued)
            services.Database.Execute($"""
                INSERT INTO untold_rescue (account, is_whole, file) SELECT id, {rescued.IsWhole}, {rescued.File} FROM account WHERE true
                ON CONFLICT DO UPDATE SET is_whole = min(is_whole, excluded.is_whole), file = excluded.file
                """);
    }

    public override void AddGameData(Account player, JsonObject gameData)
    {
        var isFirst = m_Seen.Add(player.Id);
        // Players who have lost their account come back as new guests, of whom nothing is stored.
        if ((TakeUntold(player.Id) ?? (isFirst ? services.Database.Rescued : null)) is not { } rescued) return;
        gameData[RescuedData.KEY] = new RescuedData { IsWhole = rescued.IsWhole, File = rescued.File }.ToJson();
        if (rescued.IsWhole || !services.Rations.TryTake(player.Id, "gift_after_fault", BETWEEN_GIFTS)) return;
        services.Get<NoticesFeature>()?.Send(player.Id, new()
        {
            Type = Notice.FREE_GIFT,
            Message = "STABILITY_GIFT_RECEIVED",
            User = new() { Title = "STABILITY_GIFT" },
            Request = new() { ItemId = ItemIds.GOLDEN_CARD_PACK, Reason = Notice.STABILITY_GIFT },
        });
    }

    /// <summary>Returns what the player hasn't been told yet, which then counts as told. Null for nothing.</summary>
    private Rescued? TakeUntold(int player)
    {
        var untold = services.Database.Query($"SELECT is_whole, file FROM untold_rescue WHERE account = {player}",
            static row => new Rescued(row.GetBoolean(0), row.GetString(1))).SingleOrDefault();
        if (untold is not null) services.Database.Execute($"DELETE FROM untold_rescue WHERE account = {player}");
        return untold;
    }
}
