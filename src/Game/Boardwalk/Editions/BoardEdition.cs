using System.Text.Json;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Localisation;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Boardwalk.Editions;

/// <summary>Where a board lies, and in which language: it names the tiles, and draws what is its own.</summary>
public sealed record BoardEdition(BoardwalkLocalizationData Place, BoardwalkLanguageData Language)
{
    private const string HARBOUR = "harbour";

    public Text Name => Text.Key(Place.LanguageKey);

    /// <summary>The lobby's small piece of it, and what stands on its first tile.</summary>
    public string ButtonPicture => PictureOf("board/button");
    public string StartPicture => PictureOf("board/start");

    /// <summary>The edition's own drawing, or else that of the harbour.</summary>
    public string PictureOf(string picture) =>
        new[] { $"{picture}_{Language.LanguageLabel}", $"{picture}_{HARBOUR}" }.FirstOrDefault(Stage.Current.Host.Pictures.Has, picture);

    /// <summary>One layer of what lies around the board.</summary>
    public string SceneOf(string layer) =>
        $"scenes/{Language.LanguageLabel}_{layer}" is var own && Stage.Current.Host.Pictures.Has(own) ? own : $"scenes/{HARBOUR}_{layer}";

    /// <summary>The edition's own name for a tile, or its words on a card, written out or as a key of the game's texts, or else those of the harbour.</summary>
    public Text NameOf(string key) => Language.Translations.FirstOrDefault(text => text.Key == key)?.Text is not { } own ? Text.Key(key)
        : LanguageManager.Instance.Knows(own) ? Text.Key(own) : own;

    /// <summary>All that the server offers; at least the harbour.</summary>
    internal static IReadOnlyList<BoardEdition> Read(JsonElement gameData)
    {
        BoardEdition[] all =
        [
            .. gameData.Objects("boardwalkLocalisations").Select(HttpRecord.Read<BoardwalkLocalizationData>)
                .SelectMany(static place => place.Languages, static (place, language) => new BoardEdition(place, language)),
        ];
        return all.Length > 0 ? all : [new(new() { LanguageKey = "BOARD_HARBOUR" }, new() { LanguageLabel = HARBOUR })];
    }
}
