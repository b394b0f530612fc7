using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.News;

namespace Quillfern.Game.News;

/// <summary>A headline, which is marked until its article has been read.</summary>
internal sealed class AnnouncementItem : Pressable
{
    private readonly Action<AnnouncementItem> m_Select;
    private readonly Frame m_Lit = new("ui/frame_lit") { Stretch = 0, Alpha = 0 };
    private readonly Frame m_Alert =
        new("ui/badge") { Anchor = Anchors.Right, X = -22, Size = new Vector2(40), Content = { new Label("!", TextLook.Plain, 22) } };

    public AnnouncementItem(Announcement news, Action<AnnouncementItem> select)
    {
        (News, m_Select, Name, Size) = (news, select, $"News {news.Id}", new Vector2(0, 104));
        m_Alert.Active = !AnnouncementManager.Instance.IsRead(news);
        Add(new Frame("ui/frame_sheet") { Stretch = 0 });
        Add(m_Lit);
        Add(new Label(Text.Key(news.Headline), TextLook.DarkBold, 29)
        { Anchor = Anchors.Left, Position = new Vector2(28, 15), MaxWidth = m_Alert.Active ? 260 : 320 });
        Add(new Label(DateOf(news), TextLook.Faint, 22) { Anchor = Anchors.Left, Position = new Vector2(28, -21) });
        Add(m_Alert);
    }

    public Announcement News { get; }

    public static Text DateOf(Announcement news) => Times.ConvertedDateTime(PlayerDays.ClockAt(news.StartTime), "m");

    public void SetHighlightedState(bool isChosen, float seconds)
    {
        if (isChosen) m_Alert.Active = false;
        m_Lit.TweenAlpha(isChosen ? 1 : 0, seconds, Ease.Linear).Replacing();
    }

    protected override void OnPress() => m_Select(this);
}
