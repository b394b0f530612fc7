using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Promotions;

/// <summary>A picture of the server.</summary>
public sealed class GraphicData : HttpRecord
{
    /// <summary>An address that <c>DownloadManager</c> knows, such as <c>art/deals/double</c>.</summary>
    public string TextureUrl = "";

    protected override void Fields(JsonKeys keys) => TextureUrl = keys.Text("textureUrl", TextureUrl);
}

/// <summary>The picture of a promotion in one language.</summary>
public sealed class PromoLocalized : HttpRecord
{
    /// <summary>For who has another language than all that there are.</summary>
    public const string DEFAULT = "English [en-US]";

    /// <summary>Name and code, such as <see cref="DEFAULT"/>.</summary>
    public string LanguageKey = DEFAULT;

    /// <summary>An address that <c>DownloadManager</c> knows.</summary>
    public string Url = "";

    protected override void Fields(JsonKeys keys)
    {
        LanguageKey = keys.Text("lang", LanguageKey);
        Url = keys.Text("url", Url);
    }
}

/// <summary>Three packages, and one that holds exactly what they hold together.</summary>
public sealed class BuyOneOrAllTheme : HttpRecord
{
    public int FirstPackage, SecondPackage, ThirdPackage, AllPackage;
    public GraphicData? FirstPicture, SecondPicture, ThirdPicture;

    protected override void Fields(JsonKeys keys)
    {
        FirstPackage = keys.Int("firstPackage", FirstPackage);
        SecondPackage = keys.Int("secondPackage", SecondPackage);
        ThirdPackage = keys.Int("thirdPackage", ThirdPackage);
        AllPackage = keys.Int("allPackage", AllPackage);
        FirstPicture = keys.Record("headerFirstDealImage", FirstPicture);
        SecondPicture = keys.Record("headerSecondDealImage", SecondPicture);
        ThirdPicture = keys.Record("headerThirdDealImage", ThirdPicture);
    }
}

public sealed class LimitedAmountTheme : HttpRecord
{
    public GraphicData? Picture;

    protected override void Fields(JsonKeys keys) => Picture = keys.Record("backgroundImage", Picture);
}
