using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Missions;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.News;

namespace Quillfern.Game.News;

/// <param name="First">The article that opens first; null for the newest one.</param>
public sealed record Paper(Announcement? First = null) : IPopupArguments<AnnouncementPopup>;

/// <summary>The village's evening paper, with headlines and the selected article.</summary>
public sealed class AnnouncementPopup : BasePopup<Paper>
{
    private const float HEIGHT = 752;
    private const float TURN = 20, TURN_SECONDS = 0.15f;

    private static readonly Vector2 m_Page = new(936, HEIGHT);

    private readonly List<AnnouncementItem> m_Items = [];
    private Node m_Place = new();
    private Article? m_Article;
    private AnnouncementItem? m_Chosen;

    /// <summary>
    /// The articles' buttons lead to events, missions, tables and clubs. If one of these ends while the paper is open, or can be reached again,
    /// the buttons have to change.
    /// </summary>
    protected override IEnumerable<IEvent> Follows =>
        [GameEventsEvents.OnGameEventUpdated, MissionEvents.OnListsChanged, TournamentManager.Instance.Changed, SocialLayerManager.Instance.Joined];

    protected override Node Build()
    {
        // A paper that is opened again shows the article that was read last, unless there is a new list.
        var chosen = IsRedrawn || Arguments.First is null && !AnnouncementManager.Instance.HasNewList ? m_Chosen?.News : Arguments.First;
        m_Items.Clear();
        (m_Article, m_Chosen) = (null, null);
        var list = new Column { Spacing = 8, Padding = new Edges(10, 10, 4, 10), FillsAcross = true, Size = new Vector2(384, 0), Anchor = Anchors.TopLeft };
        var all = AnnouncementManager.Instance.Announcements;
        // An article that is being read stays, even if it has expired.
        if (IsRedrawn && chosen is not null && all.All(news => news.Id != chosen.Id))
            all = [.. all.Append(chosen).OrderByDescending(static news => news.StartTime)];
        foreach (var news in all)
        {
            var item = new AnnouncementItem(news, Select);
            m_Items.Add(item);
            list.Add(item);
        }
        var panel = new PopupPanel(Text.Key("NEWS"), Hide)
        {
            Size = new Vector2(1480, 880),
            Y = -20,
            Content =
            {
                new ScrollWell { Size = new Vector2(428, HEIGHT), Position = new Vector2(-478, -12), Content = { list } },
                (m_Place = new Node { Size = m_Page, Position = new Vector2(224, -12), Content = { new Frame("ui/frame_sheet") { Stretch = 0 } } }),
            },
        };
        if ((m_Items.Find(item => item.News.Id == chosen?.Id) ?? m_Items.FirstOrDefault()) is { } first) Turn(first);
        return panel;
    }

    protected override void OnShown()
    {
        AnnouncementManager.Instance.MarkListAsSeen();
        if (m_Chosen is { News: var first }) AnnouncementManager.Instance.MarkAsRead(first);
    }

    private void Select(AnnouncementItem chosen)
    {
        if (chosen == m_Chosen) return;
        AnnouncementManager.Instance.MarkAsRead(chosen.News);
        Turn(chosen);
    }

    private void Turn(AnnouncementItem chosen)
    {
        m_Chosen = chosen;
        var isFirst = m_Article is null;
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
