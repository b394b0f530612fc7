using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.News;

namespace Quillfern.Game.News;

public sealed record Poster(Announcement News) : IPopupArguments<PriorityAnnouncementPopup>;

/// <summary>Shows important news on the notice board of the village green.</summary>
public sealed class PriorityAnnouncementPopup : BasePopup<Poster>
{
    private const float UNROLL_SECONDS = 0.4f;

    private static readonly Colour m_Night = "#0B1530";
    private static readonly Vector2 m_Size = new(1320, 620);

    private Node m_Roll = new();
    private Button? m_Button;

    public override PopupKind Kind => PopupKind.Screen;

    /// <summary>If several important articles are waiting, the same board shows them one after another.</summary>
    protected override bool ShowsOneByOne => true;

    protected override Node Build()
    {
        var (news, way) = (Arguments.News, NewsActions.WayOf(Arguments.News, static () => { }));
        m_Button = new Button(Article.PaintOf(news), way.Closed is null ? Article.WordFor(news) : Text.Key("OK"), () =>
        {
            Hide();
            if (way.Closed is null) way.Go();
        }, 46)
        // If the player can't go there yet, the second line says why.
        { Name = "NewsActionButton", Y = -388, Size = new Vector2(560, 124), IsArmed = true, Sub = way.Closed ?? default };
        return new Node
        {
            Stretch = 0,
            Content =
            {
                new Shade(m_Night) { Stretch = 0 },
                new Scenery("news/board", m_Night),
                (m_Roll = new Node { Pivot = Anchors.Top, Y = 31 + m_Size.Y / 2, Size = m_Size, Clips = true, Content = { Sheet(news) } }),
                new Frame("ui/title_sign")
                {
                    Y = 392,
                    Size = new Vector2(900, 104),
                    Content = { new Label(Text.Key(news.Title), TextLook.Title, 44) { Y = 2, MaxWidth = 680 } },
                },
                m_Button,
                new CloseButton(Hide) { Position = new Vector2(716, 398) },
            },
        };
    }

    protected override void OnShown() => AnnouncementManager.Instance.MarkAsRead(Arguments.News);

    protected override void OnAppeared()
    {
        m_Roll.Size = m_Size with { Y = 0 };
        Tween.To(m_Roll, static roll => roll.Size.Y, static (roll, height) => roll.Size = m_Size with { Y = height }, m_Size.Y, UNROLL_SECONDS, Ease.OutCubic);
        m_Button!.Scale = Vector2.Zero;
        m_Button.TweenScale(1, 0.3f, Ease.OutBack).Delay(UNROLL_SECONDS);
    }

    /// <summary>Returns the article's poster. If there is none, returns the article itself.</summary>
    private static Node Sheet(Announcement news)
    {
        // A poster contains words, so nothing of it is cut off.
        if (DownloadManager.CanShow(news.Poster)) return new RemotePicture(news.Poster) { Anchor = Anchors.Top, Size = m_Size };
        var sheet = new Frame("ui/frame_sheet") { Anchor = Anchors.Top, Size = m_Size };
        var picture = Pictures.Of(news, new Vector2(600, 540));
        if (picture is not null)
        {
            picture.X = -320;
            sheet.Add(picture);
        }
        sheet.Add(new Label(Text.Key(news.Body), TextLook.Read, 34)
        {
            X = picture is null ? 0 : 325,
            Size = new Vector2(picture is null ? 1100 : 560, 520),
            Wraps = true,
            LineHeight = 1.45f,
        });
        return sheet;
    }
}
