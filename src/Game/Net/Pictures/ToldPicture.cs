using Quillfern.Engine.Ui;

namespace Quillfern.Game.Net.Pictures;

/// <summary>A picture of the server, in the box that is given to it. Until it is there the box is empty.</summary>
internal sealed class ToldPicture : Image
{
    public ToldPicture(string address) => Load(address);

    private async void Load(string address)
    {
        if (address.Length == 0) return;
        var picture = await DownloadManager.Instance.GetPicture(address);
        if (!IsDestroyed) Picture = picture;
    }
}
