using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Net.Pictures;
using Quillfern.Protocol.News;

namespace Quillfern.Game.News;

internal static class Pictures
{
    private const float FRAME = 6;

    /// <summary>The coupon as it is drawn, and the paper on it that is left for words.</summary>
    private static readonly Vector2 m_Coupon = new(960, 350), m_Paper = new(124, 590);

    /// <summary>The coupon that the news brings, else its picture. Null where it has neither.</summary>
    public static Node? Of(Announcement news, Vector2 size)
    {
        if (news.Extras.CouponCode is not { Length: > 0 } code) return Framed(news.Image, size);
        var part = Math.Min(size.X / m_Coupon.X, size.Y / m_Coupon.Y);
        return new Node
        {
            Size = size,
            Content =
            {
                new Image("account/coupon", m_Coupon.X * part)
                { Content = { new Label(code, TextLook.DarkBold, 88 * part) { Name = "CouponCode", X = m_Paper.X * part, MaxWidth = m_Paper.Y * part } } },
            },
        };
    }

    /// <summary>A picture that fills its place, whatever its own shape. Null for what this version of the game doesn't know.</summary>
    public static Node? Filling(string address, Vector2 size) => DownloadManager.DrawingOf(address) is { } drawing
        ? new Node { Size = size, Clips = true, Content = { new Image(drawing) { Stretch = 0, Scaling = Scaling.Cover } } }
        : null;

    /// <summary>The picture of an address on paper, with a frame round it.</summary>
    private static Node? Framed(string address, Vector2 size) => Filling(address, size - new Vector2(2 * FRAME)) is { } picture
        ? new Node { Size = size, Content = { picture, new Frame("ui/frame_picture") { Stretch = 0 } } }
        : null;
}
