namespace Quillfern.Protocol.Http;

/// <param name="Name">As tables of texts and players' preferences call it.</param>
/// <param name="Code">As servers know it.</param>
/// <param name="Culture">By which dates are written.</param>
public sealed record Language(string Name, string Code, string Culture)
{
    /// <summary>All languages in which there may be texts; the first is shown where another has none.</summary>
    public static readonly IReadOnlyList<Language> All =
    [
        new("English", "en", "en-US"), new("French", "fr", "fr-FR"), new("Portuguese", "pt", "pt-BR"), new("Spanish", "es", "es-ES"),
        new("German", "de", "de-DE"), new("Italian", "it", "it-IT"), new("Dutch", "nl", "nl-NL"), new("Russian", "ru", "ru-RU"),
    ];
}
