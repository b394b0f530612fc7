using System.Globalization;

namespace Quillfern.GameBase.Core.Localisation;

/// <summary>Replaces the number and date formats of the player's computer by fixed ones, and remembers the player's country.</summary>
public static class MachineCulture
{
    /// <summary>
    /// The player's country as two small letters. Empty if the computer doesn't name it, null before <see cref="Replace"/>.
    /// </summary>
    public static string? Country { get; private set; }

    /// <summary>
    /// Sets a fixed culture for everything that the game formats or parses without naming a culture, so that the game works in the same way
    /// on every computer.
    /// </summary>
    public static void Replace()
    {
        Country ??= RegionInfo.CurrentRegion.TwoLetterISORegionName is [>= 'A' and <= 'Z', >= 'A' and <= 'Z'] and not "IV" and var name
            ? name.ToLowerInvariant() : "";
        var culture = CultureInfo.GetCultureInfo("en-US");
        (CultureInfo.CurrentCulture, CultureInfo.CurrentUICulture) = (culture, culture);
        (CultureInfo.DefaultThreadCurrentCulture, CultureInfo.DefaultThreadCurrentUICulture) = (culture, culture);
    }
}
