using Quillfern.Engine.Ui;
using Quillfern.Game.Net.Pictures;

namespace Quillfern.Game.Promotions.Boards;

/// <summary>A picture of the server, in the box that is given to it. Until it is there the box is empty.</summary>
internal sealed class DealPicture : Image
{
    public DealPicture(string address) => Load(address);

    private async void Load(string address)
    {
        if (address.Length == 0) return;
        var picture = await DownloadManager.Instance.GetPicture(address);
        if (!IsDestroyed) Picture = picture;
    }
}
