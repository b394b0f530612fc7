using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Lobby;

/// <summary>The colours that the sparks on a table's card can have.</summary>
public enum SparkleSkin
{
    Default,
    Blue,
    Green,
    Pink,
    Purple,
    Red,
    White,
    Yellow,
}

public enum SparkleAmount
{
    Zero,
    One,
    Two,
    Three,
}

/// <summary>The colours and pictures of a location's tables. Where a field is empty, the tables look as usual.</summary>
public sealed class TournamentVisuals : HttpRecord
{
    /// <summary>The colour that marks the table in the lobby. All colours in this type are sent as RRGGBB.</summary>
    public string TournamentColor = "";

    /// <summary>The address of the emblem that marks the table in the lobby.</summary>
    public string TournamentLogoUrl = "";

    /// <summary>
    /// Whether the table's cup differs from ordinary ones, so that it is explained in other words. The popup that offers a seat then also has
    /// the emblem and the colour, and the lobby has the table's fireflies while it is announced or open.
    /// </summary>
    public bool TournamentSpecial;

    /// <summary>Whether players win tickets at the table instead of a ring.</summary>
    public bool TournamentSatellite;

    /// <summary>The colour of the table's cloth.</summary>
    public string TableInsideColor = "";

    /// <summary>The colour of the light around the table, and of the lanterns in the garden.</summary>
    public string TableGlowColor = "";

    /// <summary>The colour of the evening light in the garden around the table.</summary>
    public string TableBackgroundColor = "";

    /// <summary>The colours of the lights that drift through the garden, from the smallest to the largest ones.</summary>
    public string BokehTinyColor = "", BokehMediumColor = "", BokehLargeColor1 = "", BokehLargeColor2 = "";

    /// <summary>
    /// The addresses of pictures in the garden around a poker table: over the whole garden, in its two upper corners, where the right one is
    /// mirrored, and along its upper edge. The first is only for tables with <see cref="TournamentSpecial"/>. Blackjack tables only have that
    /// one, printed on the cloth.
    /// </summary>
    public string GardenUrl = "", GardenCornerUrl = "", GardenEdgeUrl = "";

    /// <summary>
    /// The address of a picture that replaces the cloth. At poker, only tables with <see cref="TournamentSpecial"/> have it.
    /// </summary>
    public string TableSpriteUrl = "";

    /// <summary>The addresses and colours of the two emblems on the cloth.</summary>
    public string TableLogoLeftUrl = "";
    public string TableLogoLeftColor = "";
    public string TableLogoRightUrl = "";
    public string TableLogoRightColor = "";

    /// <summary>The sparks on the table's card, where players choose between blackjack tables.</summary>
    public SparkleAmount TournamentSparkleAmount;
    public SparkleSkin TournamentSparkleSkinName;

    protected override void Fields(JsonKeys keys)
    {
        TournamentColor = keys.Text("tournamentColor", TournamentColor, unless: "");
        TournamentLogoUrl = keys.Text("tournamentLogoURL", TournamentLogoUrl, unless: "");
        TournamentSpecial = keys.Bool("tournamentSpecial", TournamentSpecial, unless: false);
        TournamentSatellite = keys.Bool("tournamentSatellite", TournamentSatellite, unless: false);
        TableInsideColor = keys.Text("tableInsideColor", TableInsideColor, unless: "");
        TableGlowColor = keys.Text("tableGlowColor", TableGlowColor, unless: "");
        TableBackgroundColor = keys.Text("tableBackgroundColor", TableBackgroundColor, unless: "");
        BokehTinyColor = keys.Text("bokehTinyColor", BokehTinyColor, unless: "");
        BokehMediumColor = keys.Text("bokehMediumColor", BokehMediumColor, unless: "");
        BokehLargeColor1 = keys.Text("bokehLargeColor1", BokehLargeColor1, unless: "");
        BokehLargeColor2 = keys.Text("bokehLargeColor2", BokehLargeColor2, unless: "");
        GardenUrl = keys.Text("tableBGOverlaySpriteURL", GardenUrl, unless: "");
        GardenCornerUrl = keys.Text("pokerRoomCornerSpriteURL", GardenCornerUrl, unless: "");
        GardenEdgeUrl = keys.Text("pokerRoomTopGradientSpriteURL", GardenEdgeUrl, unless: "");
        TableSpriteUrl = keys.Text("tableSpriteURL", TableSpriteUrl, unless: "");
        TableLogoLeftUrl = keys.Text("tableLeftLogoSpriteURL", TableLogoLeftUrl, unless: "");
        TableLogoLeftColor = keys.Text("tableLeftLogoColor", TableLogoLeftColor, unless: "");
        TableLogoRightUrl = keys.Text("tableRightLogoSpriteURL", TableLogoRightUrl, unless: "");
        TableLogoRightColor = keys.Text("tableRightLogoColor", TableLogoRightColor, unless: "");
        TournamentSparkleAmount = Named(keys, "tournamentSparkleAmount", TournamentSparkleAmount);
        TournamentSparkleSkinName = Named(keys, "tournamentSparkleSkinName", TournamentSparkleSkinName);
    }

    /// <summary>Reads or writes a value by its name. Unknown names, and missing ones, give the first value.</summary>
    private static T Named<T>(JsonKeys keys, string key, T value) where T : struct, Enum =>
        Enum.TryParse<T>(keys.Text(key, $"{value}", unless: $"{default(T)}"), out var named) && Enum.IsDefined(named) ? named : default;
}
