using Quillfern.Engine.Ui;
using Quillfern.Game.Net.Pictures;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.GiftTrain;

/// <summary>A drawing of the game. If the server has a picture of its own, that one replaces it.</summary>
internal sealed class TrainPicture : Image
{
    public TrainPicture(string drawing, GraphicData? own) : base(drawing) => Load(own?.TextureUrl ?? "");

    private async void Load(string address)
    {
        if (address.Length == 0 || await DownloadManager.Instance.GetPicture(address) is not { } picture || IsDestroyed) return;
        Picture = picture;
    }
}
