using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>
/// The editor of a club's badge: a large banner, rolls with signs, patterns and cloth, and dots for the pattern's colour.
/// </summary>
internal sealed class BadgeSewing : Frame
{
    private const float WAVE = 0.3f;

    private readonly CommunityBadgeView m_Banner;
    private readonly Node m_Rows = new();

    /// <param name="badge">The badge that is shown first.</param>
    public BadgeSewing(CommunityBadge badge) : base("ui/frame_felt")
    {
        Badge = badge;
        (Size, Clips) = (new Vector2(628, 768), true);
        m_Banner = new CommunityBadgeView(284, Badge) { Y = 200 };
        Add(new Image("fx/rays", 800) { Y = 176, Light = true, Alpha = 0.3f });
        Add(new Image("fx/glow", 560) { Y = 176, Light = true, Tint = "#FFE9A077" });
        Add(m_Banner);
        Add(m_Rows);
    }

    public event Action? Changed;

    public CommunityBadge Badge { get; private set; }

    protected override async void OnStart()
    {
        m_Rows.Add(new Loader(120) { Y = -184 });
        var parts = await CommunityManager.Instance.GetBadgeParts();
        if (IsDestroyed) return;
        // On some servers, the only signs are the pieces that the player owns.
        if (Badge.TokenId <= 0 && parts.Tokens is [var first, ..]) Sew(first);
        ShowParts(parts);
    }

    /// <summary>Returns the badge that a new club starts with.</summary>
    public static CommunityBadge FirstOfAll()
    {
        var config = CommunityManager.Instance.Config;
        return new(
            First(CommunityBadgePartType.Background),
            First(CommunityBadgePartType.Pattern),
            config.PartsOf(CommunityBadgePartType.PatternColor).Select(static part => part.PartId).Take(6).LastOrDefault(),
            First(CommunityBadgePartType.Token));

        int First(CommunityBadgePartType type) => config.PartsOf(type).FirstOrDefault()?.PartId ?? 0;
    }

    private void ShowParts(CommunityGetBadgePartsResponseData parts)
    {
        m_Rows.Clear();
        if (parts.Patterns.Count == 0 || parts.BackgroundColors.Count == 0) return;
        if (parts.Tokens.Count > 0)
            m_Rows.Add(new BadgeRoll(parts.Tokens, Badge.TokenId, static sign => new Image(CommunityBadgeView.DrawingOf(sign), 78), Sew) { Y = -20 });
        m_Rows.Add(new BadgeRoll(parts.Patterns, Badge.PatternId, Pattern, Sew) { Y = -134 });
        m_Rows.Add(new BadgeRoll(parts.BackgroundColors, Badge.BackgroundColorId,
            static cloth => new Image("crests/ground", 84) { Tint = CommunityBadgeView.ColourOf(cloth) }, Sew)
        { Y = -248 });
        m_Rows.Add(new BadgeDots(parts.PatternColors, Badge.PatternColorId, Sew) { Y = -338 });
    }

    private static Node Pattern(CommunityBadgePart pattern) => new()
    {
        Content = { new Image("crests/ground", 84) { Tint = "#2E8F68" }, new Image(CommunityBadgeView.DrawingOf(pattern), 84) { Tint = "#F4E2BC" } },
    };

    private void Sew(CommunityBadgePart part)
    {
        Badge = Badge.With(part);
        m_Banner.Show(Badge);
        Tween.Kill(m_Banner);
        m_Banner.Rotation = -4;
        m_Banner.TweenRotation(0, WAVE, Ease.OutBack);
        Changed.Raise();
    }
}
