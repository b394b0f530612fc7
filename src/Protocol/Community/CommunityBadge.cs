using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Community;

/// <summary>A club's banner: the numbers of its four parts.</summary>
public sealed class CommunityBadge : HttpRecord
{
    public int BackgroundColorId;
    public int PatternId;
    public int PatternColorId;

    /// <summary>The emblem: a drawing that every club can use, or one of the pieces with which members play on the board.</summary>
    public int TokenId;

    public CommunityBadge() { }

    public CommunityBadge(int ground, int pattern, int patternColour, int token) =>
        (BackgroundColorId, PatternId, PatternColorId, TokenId) = (ground, pattern, patternColour, token);

    /// <summary>Returns the same banner with one part replaced.</summary>
    public CommunityBadge With(CommunityBadgePart part) => part.Type switch
    {
        CommunityBadgePartType.Background => new(part.PartId, PatternId, PatternColorId, TokenId),
        CommunityBadgePartType.Pattern => new(BackgroundColorId, part.PartId, PatternColorId, TokenId),
        CommunityBadgePartType.PatternColor => new(BackgroundColorId, PatternId, part.PartId, TokenId),
        _ => new(BackgroundColorId, PatternId, PatternColorId, part.PartId),
    };

    public bool Equals(CommunityBadge? other) => other is not null
        && (BackgroundColorId, PatternId, PatternColorId, TokenId) == (other.BackgroundColorId, other.PatternId, other.PatternColorId, other.TokenId);

    public override bool Equals(object? obj) => Equals(obj as CommunityBadge);

    public override int GetHashCode() => HashCode.Combine(BackgroundColorId, PatternId, PatternColorId, TokenId);

    protected override void Fields(JsonKeys keys)
    {
        BackgroundColorId = keys.Int("bgColorId", BackgroundColorId);
        PatternId = keys.Int("patternId", PatternId);
        PatternColorId = keys.Int("patternColorId", PatternColorId);
        TokenId = keys.Int("tokenId", TokenId);
    }
}
