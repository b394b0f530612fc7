using System.Globalization;
using Quillfern.Game.Core.Localisation;

namespace Quillfern.Game.Ui;

public static class Cultures
{
    /// <summary>How dates are written in the chosen language.</summary>
    public static CultureInfo CultureInfoByCurrentLanguage => CultureInfo.GetCultureInfo(LanguageManager.Instance.CurrentLanguage switch
    {
        "German" => "de-DE",
        "Russian" => "ru-RU",
        "French" => "fr-FR",
        "Dutch" => "nl-NL",
        "Spanish" => "es-ES",
        "Portuguese" => "pt-BR",
        "Italian" => "it-IT",
        _ => "en-US",
    });
}
