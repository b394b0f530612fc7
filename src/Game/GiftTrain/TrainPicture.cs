using Quillfern.Engine.Ui;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.GiftTrain;

/// <summary>
/// Shows one of the game's drawings. If the server has sent the address of another picture, that picture replaces the drawing as soon as it
/// is loaded.
/// </summary>
internal sealed class TrainPicture : Image
{
    public TrainPicture(string drawing, GraphicData? own) : base(drawing) => Load(own?.TextureUrl ?? "");

    /// <summary>Shows nothing until the server's picture is loaded.</summary>
    public TrainPicture(GraphicData own) => Load(own.TextureUrl);

    private async void Load(string address)
    {
        if (address.Length == 0 || await DownloadManager.Instance.GetPicture(address) is not { } picture || IsDestroyed) return;
        Picture = picture;
    }
}
