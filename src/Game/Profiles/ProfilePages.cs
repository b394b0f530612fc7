using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Profiles;

/// <summary>The right side of every profile: pages with tabs. A single page has no tabs.</summary>
internal sealed class ProfilePages : Node
{
    public const float WIDTH = 924;

    private const float HEIGHT = 732, TABS = 84;
    private const float TURN_SECONDS = 0.15f, STEP = 20;

    private readonly Node m_Page = new() { Anchor = Anchors.Bottom };
    private readonly ProfilePage[] m_Pages;

    /// <param name="opens">The name of the page that is open at first. Empty for the first page.</param>
    public ProfilePages(PlayerProfile player, Text opens = default)
    {
        Size = new Vector2(WIDTH, HEIGHT);
        Add(m_Page);
        m_Pages = [new(Text.Key("POKER"), () => new PokerPage(player)), .. Features.Bring(feature => feature.InProfile(player))];
        Build(0);
        m_Page.Size = new Vector2(WIDTH, m_Pages.Length > 1 ? HEIGHT - TABS : HEIGHT);
        if (m_Pages.Length < 2) return;
        var tabs = new OptionsSlider(WIDTH, [.. m_Pages.Select(static page => page.Name)]) { Anchor = Anchors.Top };
        tabs.OnSelectedSliderOptionIndexChanged += Turn;
        tabs.SetAsSelected(Array.FindIndex(m_Pages, page => page.Name.Value == opens.Value), animated: false);
        Add(tabs);
    }

    private void Build(int page)
    {
        m_Page.Clear();
        m_Page.Add(m_Pages[page].Build());
    }

    private void Turn(int page)
    {
        Build(page);
        // When the profile is redrawn, its new pages turn to the open one before they are visible.
        if (!IsActiveInTree) return;
        (m_Page.Alpha, m_Page.X) = (0, STEP);
        m_Page.TweenAlpha(1, TURN_SECONDS, Ease.Linear).Replacing();
        m_Page.TweenX(0, TURN_SECONDS, Ease.OutQuad).Replacing();
    }
}
