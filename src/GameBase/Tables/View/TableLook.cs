using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.Protocol.Lobby;

namespace Quillfern.GameBase.Tables.View;

/// <summary>The looks by which players tell tables apart: the cloth, the dealer's dress and the backs of the cards.</summary>
/// <param name="Colour">"fern", "plum" or "ink".</param>
public sealed record TableLook(string Colour, bool HasRedCards)
{
    private const string UNDYED = "plain";

    private static readonly string[] m_Colours = ["fern", "plum", "ink"];

    /// <summary>The colour that the server wants for the cloth. Null if the cloth has one of the game's own colours.</summary>
    public Engine.Drawing.Colour? Dye { get; init; }

    /// <summary>The colour of the light around the table. Null if there is none.</summary>
    public Engine.Drawing.Colour? Glow { get; init; }

    /// <summary>The colour of the evening light in the garden. Null if it is the usual one.</summary>
    public Engine.Drawing.Colour? Evening { get; init; }

    /// <summary>The colours of the fireflies, from the smallest to the largest ones. Empty if they have their usual colour.</summary>
    public IReadOnlyList<Engine.Drawing.Colour> Lights { get; init; } = [];

    public Picture CardBack => Stage.Current.Host.Pictures[CardBackName];
    public string CardBackName => HasRedCards ? "cards/back_red" : "cards/back_blue";
    public string[] Dress => ["outfit_" + Dressed, HasRedCards ? "cards_red" : "cards_blue"];

    // On green cloth the dealer wears blue, and on blue cloth green.
    private string Dressed => Colour switch { "fern" => "ink", "ink" => "fern", _ => Colour };

    public static TableLook Of(Tournament tournament) =>
        new(m_Colours[Math.Max(0, tournament.DisplayIndex) % m_Colours.Length], tournament.Type == TournamentType.SitNGo)
        {
            Dye = Parse(tournament.Visuals?.TableInsideColor),
            Glow = Parse(tournament.Visuals?.TableGlowColor),
            Evening = Parse(tournament.Visuals?.TableBackgroundColor),
            Lights = tournament.Visuals is { } look ? LightsOf(look) : [],
        };

    public string Cloth(bool isTall) => Cloth(Dye is null ? Colour : UNDYED, isTall);
    public static IEnumerable<string> Cloths(bool isTall) => m_Colours.Select(colour => Cloth(colour, isTall));
    public static string Rail(bool isTall) => isTall ? "table/rail_tall" : "table/rail";

    /// <summary>Returns the colours of the fireflies. Without colours of their own, they have that of the light around the table.</summary>
    private static Engine.Drawing.Colour[] LightsOf(TournamentVisuals look)
    {
        Engine.Drawing.Colour[] own =
        [
            .. new[] { look.BokehTinyColor, look.BokehMediumColor, look.BokehLargeColor1, look.BokehLargeColor2 }
                .Select(Parse).OfType<Engine.Drawing.Colour>(),
        ];
        return own.Length == 0 && Parse(look.TableGlowColor) is { } glow ? [glow] : own;
    }

    private static Engine.Drawing.Colour? Parse(string? colour) =>
        Engine.Drawing.Colour.TryParse(colour, out var parsed) ? parsed : (Engine.Drawing.Colour?)null;

    private static string Cloth(string colour, bool isTall) => $"table/felt_{colour}{(isTall ? "_tall" : "")}";
}
