using Quillfern.Engine.Ui;

namespace Quillfern.Game.Promotions;

/// <summary>Something at the merchant's cart that has a popup of its own.</summary>
/// <param name="Picture">For its tile; an address that <c>DownloadManager</c> knows.</param>
/// <param name="EndsAt">Server seconds.</param>
/// <param name="Open">Shows it to the player. The next one comes when no popup is left.</param>
public sealed record Deal(Text Name, string Picture, long EndsAt, Action Open);
