using System.Globalization;
using System.Text;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.GameBase.Ui;

/// <summary>Writes prices of the store.</summary>
public static class Prices
{
    /// <summary>
    /// The names of the cultures for writing prices. The key is the code of the country, which comes after the last dash of the name.
    /// </summary>
    private static readonly Dictionary<string, string> m_RegionNames = (
        "en-029 ar-AE prs-AF sq-AL hy-AM es-AR de-AT en-AU az-Cyrl-AZ bs-Latn-BA bn-BD nl-BE bg-BG ar-BH ms-BN es-BO pt-BR be-BY en-BZ "
        + "en-CA it-CH es-CL zh-CN es-CO es-CR sr-Cyrl-CS cs-CZ de-DE da-DK es-DO ar-DZ es-EC et-EE ar-EG es-ES am-ET fi-FI fo-FO fr-FR "
        + "en-GB ka-GE kl-GL el-GR es-GT zh-HK es-HN hr-HR hu-HU id-ID en-IE he-IL hi-IN ar-IQ fa-IR is-IS it-IT en-JM ar-JO ja-JP sw-KE "
        + "ky-KG km-KH ko-KR ar-KW kk-KZ lo-LA ar-LB de-LI si-LK lt-LT lb-LU lv-LV ar-LY ar-MA fr-MC sr-Latn-ME mk-MK mn-MN zh-MO mt-MT "
        + "dv-MV es-MX ms-MY ig-NG es-NI nl-NL nn-NO ne-NP en-NZ ar-OM es-PA es-PE en-PH ur-PK pl-PL es-PR pt-PT es-PY ar-QA ro-RO "
        + "sr-Latn-RS ru-RU rw-RW ar-SA sv-SE zh-SG sl-SI sk-SK wo-SN es-SV ar-SY th-TH tg-Cyrl-TJ tk-TM ar-TN tr-TR en-TT zh-TW uk-UA "
        + "en-US es-UY uz-Cyrl-UZ es-VE vi-VN ar-YE af-ZA en-ZW").Split(' ').ToDictionary(name => name[(name.LastIndexOf('-') + 1)..]);

    /// <summary>Writes a price as usual in the player's country. If it is in another currency, that is named by its code.</summary>
    public static string Write(double price, string currency)
    {
        var culture = GetRegionName(currency, UserManager.Instance.Information.Country);
        var format = (NumberFormatInfo)CultureInfo.GetCultureInfo(culture).NumberFormat.Clone();
        if (new RegionInfo(culture).ISOCurrencySymbol != currency) format.CurrencySymbol = currency + "\u00A0";
        // Fonts may lack the narrow space that some languages have between the digits.
        return price.ToString("C", format).Replace('\u202F', '\u00A0');
    }

    /// <summary>
    /// Returns the name of the culture in which a price is written. If the currency isn't that of the player's country, the price is
    /// written as in the United States. Euro countries without a culture of their own here use that of the Netherlands.
    /// </summary>
    public static string GetRegionName(string currency, string country)
    {
        var key = IsPaidWith(currency, country) ? country.ToUpperInvariant() : "US";
        return m_RegionNames.GetValueOrDefault(key) ?? m_RegionNames[currency == "EUR" ? "NL" : "US"];
    }

    /// <summary>
    /// Returns the price that is shown as the one before a discount, in the format of the given price but without the currency. From 100
    /// cents on, the last two digits are 00, 49 or 99.
    /// </summary>
    public static string GetFakeDiscountPrice(string price, int discountPercentage)
    {
        var kept = price.Where(sign => char.IsDigit(sign) || sign is '.' or ',').ToArray();
        var digits = string.Concat(kept.Where(char.IsDigit));
        var before = 0;
        if (int.TryParse(digits, NumberStyles.None, CultureInfo.InvariantCulture, out var now))
            before = now + (int)MathF.Round(now / 100f * discountPercentage);
        else
            Log.Warning($"FormatException: Price ={price} discount={digits}");

        // Leading zeros are kept, so that prices below one whole unit still begin with 0.
        var text = new StringBuilder(EndWell(before).ToString(CultureInfo.InvariantCulture).PadLeft(now > 0 ? digits.Length : 1, '0'));
        var grown = text.Length - digits.Length;
        for (var at = 0; at < kept.Length; at++)
            if (!char.IsDigit(kept[at])) text.Insert(Math.Clamp(at + grown, 0, text.Length), kept[at]);
        return text.ToString();
    }

    private static int EndWell(int price) => price < 100 ? price : price - price % 100 + (price % 100) switch { 0 => 0, <= 50 => 49, _ => 99 };

    private static bool IsPaidWith(string currency, string country)
    {
        try
        {
            return new RegionInfo(country).ISOCurrencySymbol.Equals(currency, StringComparison.OrdinalIgnoreCase);
        }
        catch (ArgumentException)
        {
            return false;
        }
    }
}
