using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.Protocol.News;

namespace Quillfern.Game.News;

internal static class Pictures
{
    private const float FRAME = 6;

    /// <summary>Size of the drawing of a coupon, and the X position and width of the area in which its code is written.</summary>
    private static readonly Vector2 m_Coupon = new(960, 350), m_Paper = new(124, 590);

    /// <summary>Returns a coupon with its code if the article has one, or else the article's picture. Null if it has neither.</summary>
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

    /// <summary>
    /// Returns a framed picture that fills the given size, cropped if necessary. Null if the game neither has the picture nor can download it.
    /// </summary>
    private static Node? Framed(string address, Vector2 size) => !DownloadManager.CanShow(address) ? null : new Node
    {
        Size = size,
        Content =
        {
            new Node { Size = size - new Vector2(2 * FRAME), Clips = true, Content = { new RemotePicture(address) { Stretch = 0, Scaling = Scaling.Cover } } },
            new Frame("ui/frame_picture") { Stretch = 0 },
        },
    };
}
