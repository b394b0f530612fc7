using Quillfern.Protocol.Community;
using Quillfern.Protocol.Items;
using Quillfern.Server.Items;

namespace Quillfern.Server.Community;

/// <summary>
/// The parts from which a club's banner is made. Colours, patterns and most emblems are free for everybody. A piece for the boardwalk can
/// be the emblem as long as a member owns the piece.
/// </summary>
internal sealed class Banners(ItemsFeature? items)
{
    private const int GROUNDS = 1, PATTERNS = 21, PATTERN_COLOURS = 41, SIGNS = 61;

    private static readonly string[] m_Colours = ["2E8F68", "2F6CB0", "CC3340", "F2A93B", "6E4AA8", "F4E2BC", "27344E", "E8743A"];
    private static readonly string[] m_Patterns = ["halves", "stripes", "bend", "chevron", "checks", "rays", "border", "waves", "diamonds"];
    private static readonly string[] m_Signs = ["fern", "feather", "acorn", "owl", "mushroom", "teapot", "moon", "key", "spade"];

    public static IReadOnlyList<CommunityBadgePart> Parts { get; } =
    [
        .. m_Colours.Select(static (colour, i) => new CommunityBadgePart { PartId = GROUNDS + i, Type = CommunityBadgePartType.Background, Color = colour }),
        .. m_Patterns.Select(static (pattern, i) => Drawn(PATTERNS + i, CommunityBadgePartType.Pattern, "art/crests/pattern_" + pattern)),
        .. m_Colours.Select(static (colour, i) =>
            new CommunityBadgePart { PartId = PATTERN_COLOURS + i, Type = CommunityBadgePartType.PatternColor, Color = colour }),
        .. m_Signs.Select(static (sign, i) => Drawn(SIGNS + i, CommunityBadgePartType.Token, "art/crests/sign_" + sign)),
    ];

    public static CommunityBadge Of(int ground, string pattern, int patternColour, string sign) =>
        new(GROUNDS + ground, PATTERNS + m_Patterns.IndexOf(pattern), PATTERN_COLOURS + patternColour, SIGNS + m_Signs.IndexOf(sign));

    /// <param name="members">The players whose boardwalk pieces can be used.</param>
    /// <param name="sewn">
    /// The club's present banner; null for a new club. Its emblem can be used even if no member owns that piece any more.
    /// </param>
    public CommunityGetBadgePartsResponseData For(IReadOnlyCollection<int> members, CommunityBadge? sewn = null) =>
        ClubRules.Config.PartsWith(PiecesOf(members, sewn));

    /// <inheritdoc cref="For"/>
    public bool CanSew(CommunityBadge badge, IReadOnlyCollection<int> members, CommunityBadge? sewn = null)
    {
        var parts = For(members, sewn);
        return parts.BackgroundColors.Any(part => part.PartId == badge.BackgroundColorId) && parts.Patterns.Any(part => part.PartId == badge.PatternId)
            && parts.PatternColors.Any(part => part.PartId == badge.PatternColorId) && parts.Tokens.Any(part => part.PartId == badge.TokenId);
    }

    private static CommunityBadgePart Drawn(int id, CommunityBadgePartType type, string picture) => new() { PartId = id, Type = type, ImageUrl = picture };

    /// <summary>Returns the boardwalk pieces that can be emblems. The number of such a part is the piece's item number.</summary>
    private IEnumerable<CommunityBadgePart> PiecesOf(IReadOnlyCollection<int> members, CommunityBadge? sewn) =>
        from piece in items?.Catalogue.All ?? []
        where piece.AppearanceType == AppearanceTypes.TOKEN && (piece.ItemId == sewn?.TokenId || members.Any(member => items!.Owns(member, piece.ItemId)))
        select Drawn(piece.ItemId, CommunityBadgePartType.Token, piece.ImageUrl);
}
