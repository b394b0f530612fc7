using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>
/// A place in the world whose names the board can show. The ring of tiles is the same everywhere, but each place has its own names for the
/// tiles.
/// </summary>
public sealed class BoardwalkLocalizationData : HttpRecord
{
    public int LocalizationID = -1;

    /// <summary>The key of the place's name.</summary>
    public string LanguageKey = "";

    /// <summary>The address of the place's picture.</summary>
    public string FlagURL = "";
    public IReadOnlyList<BoardwalkLanguageData> Languages = [];

    protected override void Fields(JsonKeys keys)
    {
        LocalizationID = keys.Int("localisationId", LocalizationID);
        LanguageKey = keys.Text("languageKeyName", LanguageKey);
        FlagURL = keys.Text("flag", FlagURL);
        Languages = keys.List("languages", Languages);
    }
}

/// <summary>A language in which there are names for the tiles of a place.</summary>
public sealed class BoardwalkLanguageData : HttpRecord
{
    public int LanguageID = -1;
    public string LanguageName = "";

    /// <summary>A word that is part of the names of the place's drawings: its scene, start, houses and cards.</summary>
    public string LanguageLabel = "";

    /// <summary>The names of tiles and the words on cards. A name that is missing here is taken from the game's own texts.</summary>
    public IReadOnlyList<BoardText> Translations = [];

    protected override void Fields(JsonKeys keys)
    {
        LanguageID = keys.Int("languageId", LanguageID);
        LanguageName = keys.Name("name", LanguageName);
        LanguageLabel = keys.Text("label", LanguageLabel);
        Translations = keys.List("strings", Translations);
    }
}

public sealed class BoardText : HttpRecord
{
    public string Key = "";
    public string Text = "";

    protected override void Fields(JsonKeys keys) => (Key, Text) = (keys.Text("name", Key), keys.Name("localisation", Text));
}
