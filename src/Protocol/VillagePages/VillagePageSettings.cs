namespace Quillfern.Protocol.VillagePages;

/// <summary>Names of the server's settings with the addresses of the village's pages.</summary>
public static class VillagePageSettings
{
    public const string WEEK = "URL_PAGE_WEEK";
    public const string PAPER = "URL_PAGE_PAPER";
    public const string BEST = "URL_PAGE_BEST";

    /// <summary>A page in a social network. Servers without pages of their own may have this one and the next two.</summary>
    public const string FACEBOOK = "URL_FACEBOOK_PAGE";
    public const string INSTAGRAM = "URL_INSTAGRAM_PAGE";
    public const string TWITTER = "URL_TWITTER_PAGE";
}
