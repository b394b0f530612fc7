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

/// <summary>What a board says, or a message.</summary>
public sealed class PromotionSign : HttpRecord
{
    /// <summary>Keys of texts: a sentence under the title, and the button of a message.</summary>
    public string Label = "", ButtonText = "";

    /// <summary>What the button of a message does, by name. Who has bought from a board that hung alone is led there, too.</summary>
    public string Action = "";

    /// <summary>Of a board, one for each language.</summary>
    public IReadOnlyList<PromoLocalized> Pictures = [];

    protected override void Fields(JsonKeys keys)
    {
        Label = keys.Text("languageKeyLabel", Label);
        ButtonText = keys.Text("languageKeyButtonText", ButtonText);
        Action = keys.Text("action", Action);
        Pictures = keys.List("promoMultiLangImage", Pictures);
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

/// <summary>A package of which there are only so many.</summary>
public sealed class LimitedAmountTheme : HttpRecord
{
    /// <summary>The member by which a promotion is known to be limited.</summary>
    public const string KEY = "limitedAmount";

    /// <summary>The <see cref="LimitedTimeSchedule"/> by which the packages go.</summary>
    public int ScheduleId;

    /// <summary>For a board without a picture of its own.</summary>
    public GraphicData? Picture;

    protected override void Fields(JsonKeys keys)
    {
        keys.Inside(KEY, theme => Picture = theme.Record("backgroundImage", Picture));
        ScheduleId = keys.Int("limitedTimeScheduleId", ScheduleId, unless: 0);
    }
}
