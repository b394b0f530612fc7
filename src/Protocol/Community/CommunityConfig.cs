using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Community;

public sealed class CommunityGetConfigRequestData : HttpRequest<CommunityGetConfigResponseData>
{
    public override string Path => "team/get-config";
}

/// <summary>The rules for all clubs, and the choices that their founders have.</summary>
public sealed class CommunityGetConfigResponseData : HttpResult
{
    public override string Name => "TeamGetConfig";

    public CommunityConfig Config = new();

    /// <summary>The ranks of members, beginning with the founder's.</summary>
    public IReadOnlyList<CommunityRank> Ranks = [];
    public IReadOnlyList<CommunityLocation> Locations = [];
    public IReadOnlyList<CommunityBadgePart> BadgeParts = [];

    public IEnumerable<CommunityBadgePart> PartsOf(CommunityBadgePartType type) => BadgeParts.Where(part => part.Type == type);

    /// <summary>Returns the parts that every club can use, and these pieces of the board as further emblems.</summary>
    public CommunityGetBadgePartsResponseData PartsWith(params IEnumerable<CommunityBadgePart> pieces) => new()
    {
        BackgroundColors = [.. PartsOf(CommunityBadgePartType.Background)],
        Patterns = [.. PartsOf(CommunityBadgePartType.Pattern)],
        PatternColors = [.. PartsOf(CommunityBadgePartType.PatternColor)],
        Tokens = [.. PartsOf(CommunityBadgePartType.Token), .. pieces],
    };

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
    /// <summary>The price of a new club.</summary>
    public int CreatePriceValue;

    /// <summary>The currency of the price: a type of <see cref="Prize"/>, for chips or board money.</summary>
    public string CreatePriceType = Prize.BOARD_MONEY;

    /// <summary>The size of the largest clubs. The value here holds until the server has sent its own.</summary>
    public int MaxMembers = 50;

    /// <summary>The levels from which on players can found and join clubs. The values here hold until the server has sent its own.</summary>
    public int MinimumLevelRequiredCreatingCommunity = 5, MinimumLevelRequiredJoiningCommunity = 5;

    /// <summary>
    /// The addresses of the pictures on both sides of the popup in which players join or found a club. Empty for none.
    /// </summary>
    public string SideImageLeft = "", SideImageRight = "";

    public bool CostsChips => CreatePriceType == Prize.CHIPS;

    protected override void Fields(JsonKeys keys)
    {
        CreatePriceValue = keys.Int("createPriceValue", CreatePriceValue);
        CreatePriceType = keys.Text("createPriceType", CreatePriceType);
        MaxMembers = Math.Max(1, keys.Int("maxMembers", MaxMembers));
        MinimumLevelRequiredCreatingCommunity = keys.Int("minLevelRequiredForCreatingTeam", MinimumLevelRequiredCreatingCommunity);
        MinimumLevelRequiredJoiningCommunity = keys.Int("minLevelRequiredForJoiningTeam", MinimumLevelRequiredJoiningCommunity);
        SideImageLeft = keys.Text("onboardingSideImageLeft", SideImageLeft, unless: "");
        SideImageRight = keys.Text("onboardingSideImageRight", SideImageRight, unless: "");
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

/// <summary>A region that clubs can choose as their home.</summary>
public sealed class CommunityLocation : HttpRecord
{
    public int CommunityLocationId;
    public string NameLanguageKey = "LOCATION_UNKNOWN";

    protected override void Fields(JsonKeys keys)
    {
        CommunityLocationId = keys.Int("team_location_id", CommunityLocationId);
        // A location without a key may have a name, which is then shown in every language.
        NameLanguageKey = keys.Text("language_key_name", keys.All.Text("name", NameLanguageKey));
    }
}

public enum CommunityBadgePartType
{
    Background = 1,
    Pattern,
    PatternColor,
    Token,
}

/// <summary>A part from which clubs can make their banners.</summary>
public sealed class CommunityBadgePart : HttpRecord
{
    /// <summary>The number of the part. For an emblem, it is also sent as the number of its piece of the board.</summary>
    public int PartId;
    public CommunityBadgePartType Type;

    /// <summary>The address of one of the client's drawings; empty for backgrounds and colours.</summary>
    public string ImageUrl = "";

    /// <summary>Six hexadecimal digits; empty for patterns and emblems.</summary>
    public string Color = "";

    protected override void Fields(JsonKeys keys)
    {
        PartId = keys.Int("badgePartId", PartId);
        Type = (CommunityBadgePartType)keys.Int("type", (int)Type);
        if (Type == CommunityBadgePartType.Token && keys.Int("tokenId", PartId) is > 0 and var piece) PartId = piece;
        ImageUrl = keys.Text("imageUrl", ImageUrl, unless: "");
        Color = keys.Text("color", Color, unless: "");
    }
}

/// <summary>
/// Asks for the parts that a club can use for its banner. The emblems include the pieces of the board that at least one member owns. An
/// emblem that is already on the banner stays there. Players without a club use <see cref="CommunityGetConfigResponseData.PartsWith"/>.
/// </summary>
public sealed class CommunityGetBadgePartsRequestData : HttpRequest<CommunityGetBadgePartsResponseData>
{
    public override string Path => "team/get-badge-parts";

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
