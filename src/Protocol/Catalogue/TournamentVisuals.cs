using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Catalogue;

/// <summary>The colours and pictures of a location's tables. Where a field is empty, the tables look as usual.</summary>
public sealed class TournamentVisuals : HttpRecord
{
    /// <summary>The colour that marks the table in the lobby. All colours in this type are sent as RRGGBB.</summary>
    public string TournamentColor = "";

    /// <summary>The address of the emblem that marks the table in the lobby.</summary>
    public string TournamentLogoUrl = "";

    /// <summary>Whether the table's cup differs from ordinary ones, so that it is explained in other words.</summary>
    public bool TournamentSpecial;

    /// <summary>Whether players win tickets at the table instead of a ring.</summary>
    public bool TournamentSatellite;

    /// <summary>The colour of the table's cloth.</summary>
    public string TableInsideColor = "";

    /// <summary>The colour of the light around the table.</summary>
    public string TableGlowColor = "";

    /// <summary>The address of a picture that replaces the cloth.</summary>
    public string TableSpriteUrl = "";

    /// <summary>The addresses and colours of the two emblems on the cloth.</summary>
    public string TableLogoLeftUrl = "";
    public string TableLogoLeftColor = "";
    public string TableLogoRightUrl = "";
    public string TableLogoRightColor = "";

    protected override void Fields(JsonKeys keys)
    {
        TournamentColor = keys.Text("tournamentColor", TournamentColor, unless: "");
        TournamentLogoUrl = keys.Text("tournamentLogoURL", TournamentLogoUrl, unless: "");
        TournamentSpecial = keys.Bool("tournamentSpecial", TournamentSpecial, unless: false);
        TournamentSatellite = keys.Bool("tournamentSatellite", TournamentSatellite, unless: false);
        TableInsideColor = keys.Text("tableInsideColor", TableInsideColor, unless: "");
        TableGlowColor = keys.Text("tableGlowColor", TableGlowColor, unless: "");
        TableSpriteUrl = keys.Text("tableSpriteURL", TableSpriteUrl, unless: "");
        TableLogoLeftUrl = keys.Text("tableLeftLogoSpriteURL", TableLogoLeftUrl, unless: "");
        TableLogoLeftColor = keys.Text("tableLeftLogoColor", TableLogoLeftColor, unless: "");
        TableLogoRightUrl = keys.Text("tableRightLogoSpriteURL", TableLogoRightUrl, unless: "");
        TableLogoRightColor = keys.Text("tableRightLogoColor", TableLogoRightColor, unless: "");
    }
}
