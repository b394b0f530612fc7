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
        commands["team/get-config"] = new(_ => new("TeamGetConfig", Teams()));
        commands["gift-calendar/info"] = new(_ => new("GiftCalendarInfo", []));
        commands["PromotionMessage/get-current-promotions"] = new(_ => new("GetCurrentPromotions", Lists("promotions")));
    }

    private static JsonObject Lists(params ReadOnlySpan<string> names)
    {
        var lists = new JsonObject();
        foreach (var name in names) lists[name] = new JsonArray();
        return lists;
    }

    private static JsonObject Teams()
    {
        var teams = Lists("ranks", "locations", "communityBadgeParts");
        teams["config"] = new JsonObject
        {
            ["createPriceValue"] = 100,
            ["createPriceType"] = "gold",
            ["maxMembers"] = 50,
            ["minLevelRequiredForCreatingTeam"] = 5,
            ["minLevelRequiredForJoiningTeam"] = 5,
        };
        return teams;
    }
}
