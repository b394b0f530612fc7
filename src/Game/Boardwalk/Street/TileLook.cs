using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Editions;
using Quillfern.Game.Leagues;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk.Street;

/// <summary>A drawing that stands upright on a tile.</summary>
/// <param name="Foot">The point of the drawing that stands on the tile, measured from its upper left corner.</param>
/// <param name="Width">The width in units of space.</param>
public readonly record struct Figure(Picture Picture, Vector2 Foot, float Across, float Up, float Width)
{
    public Figure(string picture, float x, float y, float across, float up, float width)
        : this(Stage.Current.Host.Pictures[picture], new(x, y), across, up, width) { }
}

/// <summary>Everything that is drawn on a tile, calculated once after each change.</summary>
public sealed class TileLook
{
    private static readonly Colour[] m_Colors = ["#A85A2A", "#4CC0DC", "#DA7CCB", "#F27A1C", "#E03C3A", "#F8C81E", "#4C9A30", "#2C6FCC"];

    /// <summary>Places and drawings of the houses, in the order in which they are built.</summary>
    private static readonly (float Across, float Up, string Picture)[] m_Houses =
        [(-0.52f, 0.42f, "board/house_red"), (0.42f, 0.42f, "board/house_blue"), (-0.1f, 0.66f, "board/house_yellow"), (0.72f, 0.72f, "board/house_green")];

    /// <param name="factor">By how much a rolling party multiplies what the tile pays; 1 without a party.</param>
    /// <param name="cards">How many of the street's cards the player has.</param>
    public TileLook(BoardwalkTileData tile, BoardEdition edition, double factor, long cards)
    {
        Factor = factor;
        Cards = cards;
        var needed = tile is { IsMaxLevel: false, Current: { } price } ? Math.Max(0, price.CardsRequired) : (int?)null;
        (CanBuild, Progress) = (cards >= needed, needed is > 0 and var all ? Math.Clamp((float)cards / all, 0, 1) : 1);
        Bar = needed is null ? $"{cards}" : $"{cards} / {needed}";
        (Tile, Edition) = (tile, edition);
        Name = edition.NameOf(tile.LanguageKey);
        Pays = tile switch
        {
            { Type: BoardwalkTileType.PowerPlant or BoardwalkTileType.PumpHouse } => $"x {Paid(tile.Current?.Reward ?? 0)}",
            { Current.Reward: > 0 and var amount } => Amounts.ShortFormatNumber(Paid(amount), 1_000),
            _ => "",
        };
        Colour = IsStreet ? ColourOf(tile.Color) : tile.Type switch
        {
            BoardwalkTileType.Go => "#3E86CC",
            BoardwalkTileType.TrainStation => "#D9A066",
            BoardwalkTileType.Chance => "#3AA6B4",
            BoardwalkTileType.TreasureChest => "#F0C878",
            BoardwalkTileType.PowerPlant => "#86B84C",
            BoardwalkTileType.PumpHouse => "#5AA0DC",
            _ => "#8A6CC8",
        };
        Figures = tile.Type switch
        {
            BoardwalkTileType.Street when tile.Level >= 5 => [new(edition.PictureOf("board/inn"), 118, 204, 0, 0.5f, 2.5f)],
            BoardwalkTileType.Street => [.. m_Houses.Take(tile.Level).OrderByDescending(static house => house.Up)
                .Select(house => new Figure(edition.PictureOf(house.Picture), 80, 114, house.Across, house.Up, 1.5f))],
            BoardwalkTileType.Go => [new(edition.StartPicture, 90, 236, 0, 0.2f, 2.5f)],
            BoardwalkTileType.TrainStation => [new("board/station", 100, 186, 0, 0.05f, 2.6f)],
            BoardwalkTileType.TreasureChest => [new(edition.PictureOf("board/treasure"), 105, 174, 0, -0.2f, 2.5f)],
            BoardwalkTileType.Chance => [new(edition.PictureOf("board/chance"), 78, 168, 0, -0.25f, 2)],
            BoardwalkTileType.PowerPlant => [new("board/windmill", 62, 158, 0, 0.1f, 1.6f)],
            BoardwalkTileType.PumpHouse => [new("board/watermill", 84, 124, 0, 0.1f, 2.5f)],
            _ => [new("board/die_paper", 65, 118, -0.28f, 0.05f, 1.5f), new("board/die_ember", 65, 118, 0.36f, -0.3f, 1.4f)],
        };
        // A lantern marks the tiles that pay more during a rolling party, since not every player can tell the colours of the streets.
        if (factor > 1) Figures = [.. Figures, new("people/lantern_on", 56, 104, -0.72f, -0.15f, 0.9f)];
        if (IsStreet && tile.Level is > 0 and < 5) Newest = Figures.Count(figure => figure.Up >= m_Houses[tile.Level - 1].Up) - 1;
    }

    public BoardwalkTileData Tile { get; }
    public BoardEdition Edition { get; }

    /// <summary>By how much a rolling party multiplies what the tile pays; 1 without a party.</summary>
    public double Factor { get; }

    /// <summary>The percentage that the player's league rank adds to the chips from free rolls.</summary>
    public static long Bonus => LeaguePerks.HasInstance ? LeaguePerks.Instance.OwnValue(LeagueOverrideType.BoardwalkBonus) : 0;

    /// <summary>Multiplies an amount that the tile pays by the party's factor.</summary>
    public long Paid(long amount) => (long)(amount * Factor);
    public Text Name { get; }
    public string Pays { get; }
    public Colour Colour { get; }
    public IReadOnlyList<Figure> Figures { get; }

    /// <summary>The index in <see cref="Figures"/> of the house that was built last.</summary>
    public int Newest { get; }

    /// <summary>The player's cards for this street, and the progress to its next level as a share and as text.</summary>
    public long Cards { get; }
    public float Progress { get; }
    public string Bar { get; }
    public bool CanBuild { get; }
    public string Card => Edition.PictureOf("board/street_" + BoardwalkConverter.WordOf(Tile.Color));

    public bool IsStreet => Tile.Type == BoardwalkTileType.Street;

    public static Colour ColourOf(BoardwalkStreetColor color) => color == BoardwalkStreetColor.None ? "#353535" : m_Colors[(int)color];

}
