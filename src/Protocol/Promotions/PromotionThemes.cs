using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Promotions;

/// <summary>A picture that the server chooses.</summary>
public sealed class GraphicData : HttpRecord
{
    /// <summary>The address of the picture, such as <c>art/deals/double</c>.</summary>
    public string TextureUrl = "";

    protected override void Fields(JsonKeys keys) => TextureUrl = keys.Text("textureUrl", TextureUrl);
}

/// <summary>The picture of a promotion in one language.</summary>
public sealed class PromoLocalized : HttpRecord
{
    /// <summary>The language whose picture is shown if there is none in the player's language.</summary>
    public const string DEFAULT = "English [en-US]";

    /// <summary>The name and code of the language, such as <see cref="DEFAULT"/>.</summary>
    public string LanguageKey = DEFAULT;

    /// <summary>The address of the picture.</summary>
    public string Url = "";

    protected override void Fields(JsonKeys keys)
    {
        LanguageKey = keys.Text("lang", LanguageKey);
        Url = keys.Text("url", Url);
    }
}

/// <summary>The words and pictures of a deal or of a message.</summary>
public sealed class PromotionSign : HttpRecord
{
    /// <summary>The action that opens the vault.</summary>
    public const string OPEN_VAULT = "OPEN_VAULT_POPUP";

    /// <summary>Keys of two texts: the sentence under the title, and the words on the button of a message.</summary>
    public string Label = "", ButtonText = "";

    /// <summary>The key of a text that explains a deal to players who ask what is in it. Empty if there is nothing to explain.</summary>
    public string Description = "";

    /// <summary>The name of the action that the button of a message starts. In a deal, the same action starts after the purchase.</summary>
    public string Action = "";

    /// <summary>The pictures of a deal, one for each language.</summary>
    public IReadOnlyList<PromoLocalized> Pictures = [];

    protected override void Fields(JsonKeys keys)
    {
        Label = keys.Text("languageKeyLabel", Label);
        ButtonText = keys.Text("languageKeyButtonText", ButtonText);
        Description = keys.Text("languageKeyDescription", Description, unless: "");
        Action = keys.Text("action", Action);
        Pictures = keys.List("promoMultiLangImage", Pictures);
    }
}

/// <summary>The packages of a deal with three parts, of which players can buy one or all.</summary>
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

/// <summary>The details of a package that is sold only a limited number of times.</summary>
public sealed class LimitedAmountTheme : HttpRecord
{
    /// <summary>The JSON member by which a promotion with a limited number is recognised.</summary>
    public const string KEY = "limitedAmount";

    /// <summary>The number of the <see cref="LimitedTimeSchedule"/> by which the number of packages falls.</summary>
    public int ScheduleId;

    /// <summary>The picture that is shown if the promotion has no picture of its own.</summary>
    public GraphicData? Picture;

    protected override void Fields(JsonKeys keys)
    {
        keys.Inside(KEY, theme => Picture = theme.Record("backgroundImage", Picture));
        ScheduleId = keys.Int("limitedTimeScheduleId", ScheduleId, unless: 0);
    }
}
