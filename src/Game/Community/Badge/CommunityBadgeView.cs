using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>A club's badge as a banner on a rod. Its pictures lie on top of each other. All but the sign have the same size.</summary>
public sealed class CommunityBadgeView : Node
{
    /// <summary>Size of the sign and its distance above the centre, as shares of the banner's width.</summary>
    private const float SIGN = 0.56f, SIGN_RISE = 0.035f;
    private const float HEIGHT = 256 / 224f;

    private readonly Image m_Ground, m_Pattern, m_Sign;
    private readonly int m_Club;

    /// <param name="club">
    /// The club whose banner this is. If it is the player's own club, its present banner is shown, and updated whenever it changes. 0 for a
    /// banner that never changes.
    /// </param>
    public CommunityBadgeView(float width, CommunityBadge? badge = null, int club = 0)
    {
        (m_Club, Size) = (club, new Vector2(width, width * HEIGHT));
        Add(m_Ground = new Image("crests/unknown", width));
        Add(m_Pattern = new Image("crests/pattern_halves", width) { Active = false });
        Add(new Image("crests/hanging", width));
        Add(m_Sign = new Image("crests/sign_fern", width * SIGN) { Y = width * SIGN_RISE, Active = false });
        if (badge is not null) Show(badge);
    }

    protected override void OnEnable()
    {
        if (m_Club <= 0) return;
        Hear(CommunityEvents.OnCommunityUpdated, Refresh);
        Refresh();
    }

    private void Refresh()
    {
        if (CommunityManager.Instance.UserCommunity is { } own && own.CommunityId == m_Club) Show(own.Badge);
    }

    /// <summary>Shows a badge. An unknown part is replaced by the first one of its kind, but an unknown sign is left out.</summary>
    public void Show(CommunityBadge badge)
    {
        var parts = CommunityManager.Instance.Config;
        var (ground, pattern, colour) = (Part(CommunityBadgePartType.Background, badge.BackgroundColorId),
            Part(CommunityBadgePartType.Pattern, badge.PatternId), Part(CommunityBadgePartType.PatternColor, badge.PatternColorId));
        if (ground is null || pattern is null || colour is null) return;
        m_Ground.Show("crests/ground");
        m_Ground.Tint = ColourOf(ground);
        m_Pattern.Show(DrawingOf(pattern));
        m_Pattern.Tint = ColourOf(colour);
        m_Pattern.Active = true;
        m_Sign.Active = SignOf(badge.TokenId) is not null;
        if (SignOf(badge.TokenId) is { } sign) m_Sign.Show(sign);

        CommunityBadgePart? Part(CommunityBadgePartType type, int id) =>
            parts.PartsOf(type).FirstOrDefault(part => part.PartId == id) ?? parts.PartsOf(type).FirstOrDefault();
    }

    public static Colour ColourOf(CommunityBadgePart part) => Colour.TryParse(part.Color, out var colour) ? colour : Colour.White;

    public static string DrawingOf(CommunityBadgePart part) => DownloadManager.DrawingOf(part.ImageUrl, "icons/club");

    /// <summary>
    /// Returns the drawing of a sign. A sign is either one that every club can use, or a piece of the board game. Null if it is neither.
    /// </summary>
    private static string? SignOf(int id) =>
        CommunityManager.Instance.Config.PartsOf(CommunityBadgePartType.Token).FirstOrDefault(part => part.PartId == id) is { } sign
        ? DrawingOf(sign)
        : ItemManager.Instance.GetItemData(id)?.Drawing;
}
