using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Profile;

/// <summary>The right side of each profile: pages under their tabs. A single page needs none.</summary>
internal sealed class ProfilePages : Node
{
    public const float WIDTH = 924;

    private const float HEIGHT = 732, TABS = 84;
    private const float TURN_SECONDS = 0.15f, STEP = 20;

    private readonly Node m_Page = new() { Anchor = Anchors.Bottom };
    private readonly (Text Name, Func<Node> Build)[] m_Pages;

    public ProfilePages(params (Text Name, Func<Node> Build)[] pages)
    {
        m_Pages = pages;
        Size = new Vector2(WIDTH, HEIGHT);
        m_Page.Size = new Vector2(WIDTH, pages.Length > 1 ? HEIGHT - TABS : HEIGHT);
        Add(m_Page);
        m_Page.Add(pages[0].Build());
        if (pages.Length < 2) return;
        var tabs = new OptionsSlider(WIDTH, [.. pages.Select(static page => page.Name)]) { Anchor = Anchors.Top };
        tabs.OnSelectedSliderOptionIndexChanged += Turn;
        Add(tabs);
    }

    private void Turn(int page)
    {
        m_Page.Clear();
        m_Page.Add(m_Pages[page].Build());
        (m_Page.Alpha, m_Page.X) = (0, STEP);
        m_Page.TweenAlpha(1, TURN_SECONDS, Ease.Linear).Replacing();
        m_Page.TweenX(0, TURN_SECONDS, Ease.OutQuad).Replacing();
    }
}
