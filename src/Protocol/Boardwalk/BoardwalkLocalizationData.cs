using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>One edition of the board: the same ring in another place, with names of its own.</summary>
public sealed class BoardwalkLocalizationData : HttpRecord
{
    public int LocalizationID = -1;

    /// <summary>The key of the place's name.</summary>
    public string LanguageKey = "";

    /// <summary>The address of its picture.</summary>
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

/// <summary>The language in which an edition names its tiles.</summary>
public sealed class BoardwalkLanguageData : HttpRecord
{
    public int LanguageID = -1;
    public string LanguageName = "";

    /// <summary>By which the drawings of its start are known.</summary>
    public string LanguageLabel = "";

    /// <summary>What is missing here has the name that the game's own texts give it.</summary>
    public IReadOnlyList<BoardText> Translations = [];

    protected override void Fields(JsonKeys keys)
    {
        LanguageID = keys.Int("languageId", LanguageID);
        LanguageName = keys.Text("name", LanguageName);
        LanguageLabel = keys.Text("label", LanguageLabel);
        Translations = keys.List("strings", Translations);
    }
}

public sealed class BoardText : HttpRecord
{
    public string Key = "";
    public string Text = "";

    protected override void Fields(JsonKeys keys) => (Key, Text) = (keys.Text("name", Key), keys.Text("localisation", Text));
}
