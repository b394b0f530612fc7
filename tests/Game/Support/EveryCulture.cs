using System.Globalization;

namespace Quillfern.Game.Tests.Support;

/// <summary>
/// Runs a check with the number formats and letters of several countries. In Turkish, the capital of i isn't I. The last culture is that of
/// a machine without a locale.
/// </summary>
public static class EveryCulture
{
    public static void Run(Action check)
    {
        var before = CultureInfo.CurrentCulture;
        try
        {
            foreach (var name in (string[])["en-US", "de-DE", "tr-TR", "sv-SE", ""])
            {
                CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo(name);
                check();
            }
        }
        finally
        {
            CultureInfo.CurrentCulture = before;
        }
    }
}
