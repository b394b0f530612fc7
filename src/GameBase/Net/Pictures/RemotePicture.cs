using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Net.Pictures;

/// <summary>A picture that the server names, fitted into the node's size.</summary>
public sealed class RemotePicture : Image
{
    /// <param name="standIn">The drawing to show until the picture has loaded, and if it can't be loaded. Null for none.</param>
    public RemotePicture(string address, string? standIn = null)
    {
        if (standIn is not null) Picture = Stage.Current.Host.Pictures[standIn];
        Load(address);
    }

    private async void Load(string address)
    {
        if (address.Length == 0) return;
        if (await DownloadManager.Instance.GetPicture(address) is { } picture && !IsDestroyed) Picture = picture;
    }
}
