using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.RegularExpressions;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Storage;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Core.Localisation;

/// <summary>
/// Translates keys into texts of the chosen language. The game contains all texts; the server may offer newer ones at each start.
/// </summary>
public sealed partial class LanguageManager : Singleton<LanguageManager>
{
    public const string LANGUAGE_SAVE_KEY = "languageChosenByUser";
    private const int MOST_BYTES = 16 << 20;

    private static readonly string m_English = Language.All[0].Name;
    private static readonly StringComparer m_WithoutAccents =
        CultureInfo.InvariantCulture.CompareInfo.GetStringComparer(CompareOptions.IgnoreCase | CompareOptions.IgnoreNonSpace);
    private static readonly TimeSpan m_Limit = TimeSpan.FromSeconds(20);
    private static readonly Lazy<LocalisationTable> m_Shipped = new(ReadShipped);

    private readonly HashSet<string> m_Missing = [];
    private LocalisationTable m_Table = m_Shipped.Value;
    private string m_Language = m_English;
    private int m_Loads;

    /// <summary>All languages of the game. The first one is used if another has no text for a key.</summary>
    public IReadOnlyList<string> Languages { get; } = [.. Language.All.Select(static language => language.Name)];

    /// <summary>The languages that have texts, from which the player can choose.</summary>
    public IEnumerable<string> OfferedLanguages => Languages.Where(m_Table.HasTexts);

    public string CurrentLanguage => m_Table.HasTexts(m_Language) ? m_Language : m_English;

    public string CurrentLanguageCode => Current.Code;
    public CultureInfo CurrentCulture => CultureInfo.GetCultureInfo(Current.Culture);

    private Language Current => Language.All.First(language => language.Name == CurrentLanguage);

    /// <summary>Lets labels find their texts, even in tools that never start the game.</summary>
#pragma warning disable CA2255 // This library is the application; the program around it only gives it a window.
    [ModuleInitializer]
    internal static void ServeLabels()
#pragma warning restore CA2255
    {
        Texts.Find = GetTranslation;
        Texts.PictureOf = TextPictures.Find;
    }

    /// <summary>Returns the text for a key, or the key itself if there is no text.</summary>
    public static string GetTranslation(string term) => term == "" ? "" : Instance.Find(term);

    public static string GetTranslationToUpper(string term) => GetTranslation(term).ToUpperInvariant();

    public bool Knows(string term) => m_Table.Find(term, m_English) is not null;

    /// <summary>
    /// Whether the value contains the text for the key <paramref name="term"/>, in any language. Exclamation marks don't matter and, where
    /// that text is a separate word, neither do its accents.
    /// </summary>
    public bool ContainsTranslation(string value, string term)
    {
        var calm = WithoutExclamation(value);
        var words = BetweenWords().Split(calm);
        return Languages.Any(language => m_Table.Find(term, language) is { } text && WithoutExclamation(text) is { Length: > 0 } said
            && (calm.Contains(said, StringComparison.OrdinalIgnoreCase) || words.Contains(said, m_WithoutAccents)));
    }

    private static string WithoutExclamation(string text) =>
        text.Replace("!", "", StringComparison.Ordinal).Replace("¡", "", StringComparison.Ordinal).Trim();

    /// <summary>Replaces {[LANGUAGE]} in an address by the code of the current language.</summary>
    public static string WithLanguage(string address) => address.Replace("{[LANGUAGE]}", Instance.CurrentLanguageCode, StringComparison.Ordinal);

    /// <summary>
    /// Returns the language that was chosen on this device or, if none was, that of the system. English if the game doesn't have that
    /// language.
    /// </summary>
    public static string ChoiceIn(StoredPreferences stored)
    {
        var choice = stored.Get(LANGUAGE_SAVE_KEY, SystemLanguage());
        return Language.All.Any(language => language.Name == choice) ? choice : m_English;
    }

    /// <summary>Returns a text in the given language, for messages that appear before there is a stage.</summary>
    public static string Shipped(string key, string language) => m_Shipped.Value.Find(key, language) ?? key;

    /// <summary>
    /// Sets the language that was last used on this device. The first frame needs it, long before the server has answered.
    /// </summary>
    public void Recall()
    {
        m_Language = ChoiceIn(SaveAndLoadProxy.Instance.Plain);
        Texts.LanguageChanged();
    }

    /// <summary>Changes to the language of the player who has logged in. A new player keeps the current language.</summary>
    public void FollowPlayer() => UpdateLanguage(SaveAndLoadProxy.Instance.Load(LANGUAGE_SAVE_KEY, CurrentLanguage));

    /// <summary>Sets the language and stores it, both for the signed-in player and for the screens before the next log-in.</summary>
    public void UpdateLanguage(string language)
    {
        if (!Languages.Contains(language)) return;
        SaveAndLoadProxy.Instance.Plain.Set(LANGUAGE_SAVE_KEY, language);
        if (UserManager.Instance.Information.UserID > 0) SaveAndLoadProxy.Instance.Save(LANGUAGE_SAVE_KEY, language);
        m_Language = language;
        Texts.LanguageChanged();
    }

    /// <summary>
    /// Downloads the texts that the server offers, then sets the language and starts the log-in. The log-in starts even if the download
    /// fails.
    /// </summary>
    public async void LoadLocalization(string? address, int version, string environment)
    {
        GameEvents.OnStartLoadLocalization.Raise();
        var load = ++m_Loads;
        if (!string.IsNullOrEmpty(address)) await LoadLocalizationDataAsync($"{address}?v={environment}{version}");
        // If the game has been restarted during the download, the newer call starts the log-in.
        if (IsDestroyed || load != m_Loads) return;
        UpdateLanguage(ChoiceIn(SaveAndLoadProxy.Instance.Plain));
        GameEvents.OnStartLogin.Raise();
    }

    private async Task LoadLocalizationDataAsync(string address)
    {
        var table = await ExternalCommunicationManager.Instance.Fetch(
            address, MOST_BYTES, m_Limit, static text => m_Shipped.Value.With(LocalisationTable.Read(Encoding.UTF8.GetString(text))), DestroyToken);
        // If the download has failed, the game keeps its current texts.
        if (table is null) return;
        m_Table = table;
        m_Missing.Clear();
    }

    private string Find(string term)
    {
        if (m_Table.Find(term, m_Language) is { } text) return text;
        if (m_Missing.Add(term)) Log.Error($"There is no text {term}.");
        return term;
    }

    private static string SystemLanguage()
    {
        var culture = CultureInfo.InstalledUICulture;
        return (culture.IsNeutralCulture ? culture : culture.Parent).EnglishName;
    }

    private static LocalisationTable ReadShipped() => LocalisationTable.Read(TextTables.Join(typeof(LanguageManager).Assembly));

    [GeneratedRegex(@"\W+")]
    private static partial Regex BetweenWords();
}
