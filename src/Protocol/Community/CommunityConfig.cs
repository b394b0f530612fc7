using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Community;

public sealed class CommunityGetConfigRequestData : HttpRequest<CommunityGetConfigResponseData>
{
    public override string Path => "team/get-config";
}

/// <summary>The rules of all clubs, and what they are made of.</summary>
public sealed class CommunityGetConfigResponseData : HttpResult
{
    public override string Name => "TeamGetConfig";

    public CommunityConfig Config = new();

    /// <summary>The founder's first.</summary>
    public IReadOnlyList<CommunityRank> Ranks = [];
    public IReadOnlyList<CommunityLocation> Locations = [];
    public IReadOnlyList<CommunityBadgePart> BadgeParts = [];

    public IEnumerable<CommunityBadgePart> PartsOf(CommunityBadgePartType type) => BadgeParts.Where(part => part.Type == type);

    public CommunityLocation LocationOf(int id) => Locations.FirstOrDefault(location => location.CommunityLocationId == id) ?? new();

    protected override void Fields(JsonKeys keys)
    {
        Config = keys.Record("config", Config) ?? new();
        Ranks = keys.List("ranks", Ranks);
        Locations = keys.List("locations", Locations);
        BadgeParts = keys.List("communityBadgeParts", BadgeParts);
    }
}

public sealed class CommunityConfig : HttpRecord
{
    /// <summary>Of a new club.</summary>
    public int CreatePriceValue;

    /// <summary>Chips or board money.</summary>
    public string CreatePriceType = Prize.BOARD_MONEY;
    public int MaxMembers;
    public int MinimumLevelRequiredCreatingCommunity;
    public int MinimumLevelRequiredJoiningCommunity;

    public bool CostsChips => CreatePriceType == Prize.CHIPS;

    protected override void Fields(JsonKeys keys)
    {
        CreatePriceValue = keys.Int("createPriceValue", CreatePriceValue);
        CreatePriceType = keys.Text("createPriceType", CreatePriceType);
        MaxMembers = keys.Int("maxMembers", MaxMembers);
        MinimumLevelRequiredCreatingCommunity = keys.Int("minLevelRequiredForCreatingTeam", MinimumLevelRequiredCreatingCommunity);
        MinimumLevelRequiredJoiningCommunity = keys.Int("minLevelRequiredForJoiningTeam", MinimumLevelRequiredJoiningCommunity);
    }
}

public sealed class CommunityRank : HttpRecord
{
    public RankType Type;
    public string Name = "";

    protected override void Fields(JsonKeys keys)
    {
        Type = (RankType)keys.Int("rank", (int)Type);
        Name = keys.Text("name", Name);
    }
}

/// <summary>Where a club is at home.</summary>
public sealed class CommunityLocation : HttpRecord
{
    public int CommunityLocationId;
    public string NameLanguageKey = "";

    protected override void Fields(JsonKeys keys)
    {
        CommunityLocationId = keys.Int("team_location_id", CommunityLocationId);
        NameLanguageKey = keys.Text("language_key_name", NameLanguageKey);
    }
}

public enum CommunityBadgePartType
{
    Background = 1,
    Pattern,
    PatternColor,
    Token,
}

/// <summary>Something that a banner can be sewn from.</summary>
public sealed class CommunityBadgePart : HttpRecord
{
    public int PartId;
    public CommunityBadgePartType Type;

    /// <summary>A drawing of the client, for patterns and signs.</summary>
    public string ImageUrl = "";

    /// <summary>Six hexadecimal digits, for grounds and the colours of patterns.</summary>
    public string Color = "";

    protected override void Fields(JsonKeys keys)
    {
        PartId = keys.Int("badgePartId", PartId);
        Type = (CommunityBadgePartType)keys.Int("type", (int)Type);
        ImageUrl = keys.Text("imageUrl", ImageUrl, unless: "");
        Color = keys.Text("color", Color, unless: "");
    }
}

/// <summary>What a club's founder may sew with: the pieces of the board that any of its members owns are among the signs.</summary>
public sealed class CommunityGetBadgePartsRequestData : HttpRequest<CommunityGetBadgePartsResponseData>
{
    public override string Path => "team/get-badge-parts";

    /// <summary>0 for a club that is still to be founded.</summary>
    public int CommunityId;

    protected override void Fields(JsonKeys keys) => CommunityId = keys.Int("teamId", CommunityId);
}

public sealed class CommunityGetBadgePartsResponseData : HttpResult
{
    public override string Name => "GetBadgeParts";

    public IReadOnlyList<CommunityBadgePart> BackgroundColors = [];
    public IReadOnlyList<CommunityBadgePart> Patterns = [];
    public IReadOnlyList<CommunityBadgePart> PatternColors = [];
    public IReadOnlyList<CommunityBadgePart> Tokens = [];

    protected override void Fields(JsonKeys keys)
    {
        BackgroundColors = keys.List("bgColors", BackgroundColors);
        Patterns = keys.List("patterns", Patterns);
        PatternColors = keys.List("patternColors", PatternColors);
        Tokens = keys.List("tokens", Tokens);
    }
}
