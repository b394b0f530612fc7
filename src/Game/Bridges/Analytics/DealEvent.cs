using Quillfern.Game.Shop;

namespace Quillfern.Game.Bridges.Analytics;

/// <summary>An offer or a deal as the player has met it.</summary>
/// <param name="Flow">"OfferPopup" or "DealPopup".</param>
/// <param name="Action">"Show" or "Click".</param>
/// <param name="TimeLeft">In seconds.</param>
/// <param name="Order">Its place among those shown together.</param>
/// <param name="Impressions">How often he has seen it since the start.</param>
public sealed record DealEvent(
    ShopProduct Product, string Flow, string Name, string Type, string Action, long TimeLeft, int Order, int Impressions, bool HasOwnPictures);
