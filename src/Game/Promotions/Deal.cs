using Quillfern.Engine.Ui;

namespace Quillfern.Game.Promotions;

/// <summary>A deal of the merchant's that has a popup of its own.</summary>
/// <param name="Picture">The picture on its tile: an address that <see cref="GameBase.Net.Pictures.DownloadManager"/> knows.</param>
/// <param name="EndsAt">When the deal ends, in server seconds.</param>
/// <param name="Open">Opens the deal's popup. Deals that open by themselves wait until no popup is left.</param>
public sealed record Deal(Text Name, string Picture, long EndsAt, Action Open)
{
    /// <summary>Whether the player can get something for free there now.</summary>
    public bool HasGift { get; init; }
}
