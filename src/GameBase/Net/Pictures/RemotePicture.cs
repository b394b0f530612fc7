using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Net.Pictures;

/// <summary>A picture that the server names, fitted into the node's size. Empty until the picture has loaded.</summary>
public sealed class RemotePicture : Image
{
    public RemotePicture(string address) => Load(address);

    private async void Load(string address)
    {
        if (address.Length == 0) return;
        var picture = await DownloadManager.Instance.GetPicture(address);
        if (!IsDestroyed) Picture = picture;
    }
}
