using Quillfern.Protocol.GiftCalendar;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Promotions;
using Quillfern.Server.Http;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Lobby;

/// <summary>
/// The answers that clients need before the lobby opens, even if a feature is missing: no access that was bought, no gift calendar, no
/// promotions. The features replace these answers by their own.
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
