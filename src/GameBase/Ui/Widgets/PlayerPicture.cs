using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.Protocol.Items;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// One of the game's portraits, or a photo from a social network. Photos are cut to a circle, since the portraits are round.
/// </summary>
public class PlayerPicture : Image
{
    private const int CORNERS = 48;

    private static readonly ushort[] m_Fan = [.. Enumerable.Range(1, CORNERS).SelectMany(static i => (ushort[])[0, (ushort)i, (ushort)(i % CORNERS + 1)])];

    /// <summary>The address of the picture that is shown or still loading.</summary>
    protected string Address { get; private set; } = "";

    /// <summary>Shows the picture at this address. Until a photo has loaded, shows the portrait that players without a picture have.</summary>
    public async void Show(long userId, string address)
    {
        if (Portraits.ItemOf(address) is { } item) address = PlayerPictures.AddressOfItem(item);
        (Picture, Address) = (PlayerPictures.Of(userId, address), address);
        if (!address.StartsWith("http", StringComparison.Ordinal)) return;
        var photo = await DownloadManager.Instance.GetPicture(address, isPhoto: true);
        if (photo is not null && !IsDestroyed && Address == address) (photo.StandIn, Picture) = (Picture, photo);
    }

    protected override void Draw(Painter painter)
    {
        // Only downloaded pictures are encoded.
        if (Picture is not { Encoded: not null } photo)
        {
            base.Draw(painter);
            return;
        }
        var radius = new Vector2(Math.Min(photo.Size.X, photo.Size.Y) / 2) / photo.Size;
        Span<Vertex> corners = stackalloc Vertex[CORNERS + 1];
        corners[0] = new(Box.Centre, new Vector2(0.5f), Tint);
        for (var i = 0; i < CORNERS; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / CORNERS);
            corners[i + 1] = new(Box.Centre + new Vector2(sine, cosine) * Extent / 2, new Vector2(0.5f) + new Vector2(sine, -cosine) * radius, Tint);
        }
        painter.DrawMesh(photo, corners, m_Fan);
    }
}
