using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;
using Quillfern.Protocol.News;

namespace Quillfern.Game.News;

/// <param name="First">What is read first; else the newest.</param>
public sealed record Paper(Announcement? First = null) : IPopupArguments<AnnouncementPopup>;

/// <summary>The village's evening paper: headlines, and the article of the one that is chosen.</summary>
public sealed class AnnouncementPopup : BasePopup<Paper>
{
    private const float HEIGHT = 752;
    private const float TURN = 20, TURN_SECONDS = 0.15f;

    private static readonly Vector2 m_Page = new(936, HEIGHT);

    private readonly List<AnnouncementItem> m_Items = [];
    private Node m_Place = new();
    private Article? m_Article;
    private AnnouncementItem? m_Chosen;

    protected override Node Build()
    {
        m_Items.Clear();
        (m_Article, m_Chosen) = (null, null);
        var list = new Column { Spacing = 8, Padding = new Edges(10, 10, 4, 10), FillsAcross = true, Size = new Vector2(384, 0), Anchor = Anchors.TopLeft };
        foreach (var news in AnnouncementManager.Instance.Announcements)
        {
            var item = new AnnouncementItem(news, Select);
            m_Items.Add(item);
            list.Add(item);
        }
        return new PopupPanel(Text.Key("NEWS"), Hide)
        {
            Size = new Vector2(1480, 880),
            Y = -20,
            Content =
            {
                new ScrollWell { Size = new Vector2(428, HEIGHT), Position = new Vector2(-478, -12), Content = { list } },
                (m_Place = new Node { Size = m_Page, Position = new Vector2(224, -12), Content = { new Frame("ui/frame_sheet") { Stretch = 0 } } }),
            },
        };
    }

    protected override void OnShown()
    {
        if ((m_Items.Find(item => item.News.Id == Arguments.First?.Id) ?? m_Items.FirstOrDefault()) is { } first) Select(first);
    }

    private void Select(AnnouncementItem chosen)
    {
        if (chosen == m_Chosen) return;
        m_Chosen = chosen;
        var isFirst = m_Article is null;
        AnnouncementManager.Instance.MarkAsRead(chosen.News);
        foreach (var item in m_Items) item.SetHighlightedState(item == chosen, isFirst ? 0 : 0.2f);
        if (m_Article is { } last)
        {
            last.TweenX(-TURN, TURN_SECONDS, Ease.InQuad);
            last.TweenAlpha(0, TURN_SECONDS, Ease.Linear).OnComplete(last.Destroy);
        }
        m_Place.Add(m_Article = new Article(chosen.News, m_Page, Hide));
        if (isFirst) return;
        (m_Article.X, m_Article.Alpha) = (TURN, 0);
        m_Article.TweenX(0, TURN_SECONDS, Ease.OutQuad).Delay(TURN_SECONDS);
        m_Article.TweenAlpha(1, TURN_SECONDS, Ease.Linear).Delay(TURN_SECONDS);
    }
}
