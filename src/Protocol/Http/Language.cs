namespace Quillfern.Protocol.Http;

/// <param name="Name">The English name, which text tables and stored settings use.</param>
/// <param name="Code">The code that servers use.</param>
/// <param name="Culture">The culture that decides how dates are written.</param>
public sealed record Language(string Name, string Code, string Culture)
{
    /// <summary>All languages that can have texts. Where a language lacks a text, the first one's is shown.</summary>
    public static readonly IReadOnlyList<Language> All =
    [
        new("English", "en", "en-US"), new("French", "fr", "fr-FR"), new("Portuguese", "pt", "pt-BR"), new("Spanish", "es", "es-ES"),
        new("German", "de", "de-DE"), new("Italian", "it", "it-IT"), new("Dutch", "nl", "nl-NL"), new("Russian", "ru", "ru-RU"),
    ];
}
