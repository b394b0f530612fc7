using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk.Editions;

/// <summary>The place and language of a board. They decide the names of the tiles and some of the drawings.</summary>
public sealed record BoardEdition(BoardwalkLocalizationData Place, BoardwalkLanguageData Language)
{
    private const string HARBOUR = "harbour";

    public Text Name => Text.Key(Place.LanguageKey);

    /// <summary>The picture on the lobby's button, and the one that stands on the first tile.</summary>
    public string ButtonPicture => PictureOf("board/button");
    public string StartPicture => PictureOf("board/start");

    /// <summary>
    /// Returns the name of this edition's version of a drawing, or else of the harbour's version. If there is neither, returns the given
    /// name.
    /// </summary>
    public string PictureOf(string picture) =>
        new[] { $"{picture}_{Language.LanguageLabel}", $"{picture}_{HARBOUR}" }.FirstOrDefault(Stage.Current.Host.Pictures.Has, picture);

    /// <summary>Returns the drawing of a layer of the scenery around the board. If this edition has none, returns the harbour's.</summary>
    public string SceneOf(string layer) =>
        $"scenes/{Language.LanguageLabel}_{layer}" is var own && Stage.Current.Host.Pictures.Has(own) ? own : $"scenes/{HARBOUR}_{layer}";

    /// <summary>
    /// Returns the name of a tile or the text of a card in this edition. If the edition has none, returns the harbour's. Editions contain
    /// either plain text or keys of the game's texts.
    /// </summary>
    public Text NameOf(string key) => Language.Translations.FirstOrDefault(text => text.Key == key)?.Text is not { Length: > 0 } own ? Text.Key(key)
        : LanguageManager.Instance.Knows(own) ? Text.Key(own) : own;

    /// <summary>Returns all editions that the server offers. If it offers none, returns the harbour.</summary>
    internal static IReadOnlyList<BoardEdition> In(IReadOnlyList<BoardwalkLocalizationData> places)
    {
        BoardEdition[] all = [.. places.SelectMany(static place => place.Languages, static (place, language) => new BoardEdition(place, language))];
        return all.Length > 0 ? all : [new(new() { LanguageKey = "BOARD_HARBOUR" }, new() { LanguageLabel = HARBOUR })];
    }
}
