using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Bridges.Analytics;

/// <summary>An offer or a deal that the player has seen or pressed.</summary>
/// <param name="Flow">"OfferPopup" or "DealPopup".</param>
/// <param name="Action">"Show" or "Click".</param>
/// <param name="TimeLeft">Remaining seconds.</param>
/// <param name="Order">Position among the offers that are shown together.</param>
/// <param name="Impressions">How often the player has seen it since the start of the game.</param>
public sealed record DealEvent(
    PackageData Package, string Flow, string Name, string Type, string Action, long TimeLeft, int Order, int Impressions, bool HasOwnPictures);
