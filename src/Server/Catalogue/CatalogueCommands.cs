using System.Text.Json.Nodes;
using Quillfern.Protocol.Catalogue;
using Quillfern.Server.Http;

namespace Quillfern.Server.Catalogue;

/// <summary>The lists that the client loads on its way to the lobby. Those of later features are empty.</summary>
public static class CatalogueCommands
{
    public static void AddTo(Commands commands, TableCatalogue tables)
    {
        commands.On<GetRegionData, RegionData>((_, _) => tables.Tell());
        commands["gift-calendar/info"] = new(_ => new("GiftCalendarInfo", []));
        commands["PromotionMessage/get-current-promotions"] = new(_ => new("GetCurrentPromotions", Lists("promotions")));
    }

    private static JsonObject Lists(params ReadOnlySpan<string> names)
    {
        var lists = new JsonObject();
        foreach (var name in names) lists[name] = new JsonArray();
        return lists;
    }
}
