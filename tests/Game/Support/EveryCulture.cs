using System.Globalization;

namespace Quillfern.Game.Tests.Support;

/// <summary>
/// Runs a check as on machines of other countries. Turkish has a small i of its own, and the last one is a machine without a locale.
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
