using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.ScratchCards;

namespace Quillfern.Game.ScratchCards;

/// <summary>
/// The sign above the kiosk's cards. It names today's theme. If some cards are sold for a limited time, it also shows the time until the
/// first of these sales ends.
/// </summary>
internal sealed class ScratchCardBanner : Node
{
    private const float WIDTH = 640, HEIGHT = 92, LOGO = 74;
    private const float FIRST = 0.33f, BETWEEN = 0.13f, COMES = 0.33f;

    private readonly Node m_Sign = new();
    private readonly Label m_Time = new("", TextLook.Light, 26) { Name = "KioskTime", X = 18, MaxWidth = 190 };
    private readonly Frame m_Clock;
    private ScratchCardShopBannerData? m_Shown;

    public ScratchCardBanner()
    {
        Size = new Vector2(WIDTH, HEIGHT);
        m_Clock = new Frame("ui/label") { Size = new Vector2(260, 50), Y = -HEIGHT / 2 - 22, Content = { new Image("icons/clock", 38) { X = -96 }, m_Time } };
        Add(m_Clock);
        Add(m_Sign);
    }

    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, Refresh);
        Refresh();
    }

    private void Refresh()
    {
        var first = ScratchCardManager.Instance.ShortestLimited;
        m_Clock.Active = first is not null;
        if (first is not null) m_Time.Text = Times.FormatTimeDays(TimeManager.Instance.SecondsUntil(first.EndTime));
        if (ScratchCardManager.Instance.Banner is { } banner && banner.ScratchCardShopBannerId != m_Shown?.ScratchCardShopBannerId) Show(banner);
    }

    private void Show(ScratchCardShopBannerData banner)
    {
        m_Shown = banner;
        m_Sign.Clear();
        m_Sign.Add(banner.BannerImage.Length > 0
            ? new RemotePicture(banner.BannerImage) { Size = Size }
            : new Frame("ui/title_sign") { Size = Size });
        var parts = new Row { Spacing = 16, Y = 2 };
        foreach (var logo in banner.Logos) parts.Add(new RemotePicture(logo) { Size = new Vector2(LOGO) });
        parts.Add(new Label(Text.Key(banner.BannerText), TextLook.Title, 46) { MaxWidth = 460 - parts.Children.Count * (LOGO + 16) });
        m_Sign.Add(parts);
        foreach (var (i, part) in parts.Children.Index())
        {
            (part.Scale, part.Alpha) = (Vector2.Zero, 0);
            part.TweenScale(1, COMES, Ease.OutBack).Delay(FIRST + i * BETWEEN);
            part.TweenAlpha(1, COMES, Ease.OutQuad).Delay(FIRST + i * BETWEEN);
        }
    }
}
