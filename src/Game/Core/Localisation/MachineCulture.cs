using System.Globalization;

namespace Quillfern.Game.Core.Localisation;

/// <summary>The culture that the player has chosen for his machine. It tells where he lives, and changes nothing else in the game.</summary>
internal static class MachineCulture
{
    /// <summary>Where the player lives, as two small letters; empty when his machine doesn't tell.</summary>
    public static string? Country { get; private set; }

    /// <summary>What the game prints and reads without naming a culture means the same on every machine from now on.</summary>
    public static void Replace()
    {
        Country ??= RegionInfo.CurrentRegion.TwoLetterISORegionName is [>= 'A' and <= 'Z', >= 'A' and <= 'Z'] and not "IV" and var name
            ? name.ToLowerInvariant() : "";
        var culture = CultureInfo.GetCultureInfo("en-US");
        (CultureInfo.CurrentCulture, CultureInfo.CurrentUICulture) = (culture, culture);
        (CultureInfo.DefaultThreadCurrentCulture, CultureInfo.DefaultThreadCurrentUICulture) = (culture, culture);
    }
}
