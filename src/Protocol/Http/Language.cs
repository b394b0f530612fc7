namespace Quillfern.Protocol.Http;

/// <param name="Name">The English name, which text tables and stored settings use.</param>
/// <param name="Code">The code that servers use.</param>
/// <param name="Culture">The culture that decides how dates are written.</param>
public sealed record Language(string Name, string Code, string Culture)
{
    /// <summary>All languages of the game. If a text is missing in one of them, it is shown in the first one.</summary>
    public static readonly IReadOnlyList<Language> All =
    [
        new("English", "en", "en-US"), new("French", "fr", "fr-FR"), new("Portuguese", "pt", "pt-BR"), new("Spanish", "es", "es-ES"),
        new("German", "de", "de-DE"), new("Italian", "it", "it-IT"), new("Dutch", "nl", "nl-NL"), new("Russian", "ru", "ru-RU"),
    ];
}
