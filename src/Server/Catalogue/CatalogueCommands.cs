using Quillfern.Protocol.Catalogue;
using Quillfern.Protocol.GiftCalendar;
using Quillfern.Protocol.Promotions;
using Quillfern.Server.Http;

namespace Quillfern.Server.Catalogue;

/// <summary>
/// The answers that clients need before the lobby opens. The gift calendar and the promotions are empty here; their features replace these
/// two answers.
/// </summary>
public static class CatalogueCommands
{
    public static void AddTo(Commands commands, TableCatalogue tables)
    {
        commands.On<GetRegionData, RegionData>((_, _) => tables.Describe());
        commands.On<GetGiftCalendar, GiftCalendarInfo>(static (_, _) => new());
        commands.On<GetCurrentPromotions, CurrentPromotions>(static (_, _) => new());
    }
}
