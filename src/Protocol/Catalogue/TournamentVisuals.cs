using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Catalogue;

/// <summary>What a location's tables look like. Where something is empty the game has its own.</summary>
public sealed class TournamentVisuals : HttpRecord
{
    /// <summary>The colour by which one knows the table in the lobby. RRGGBB, like all colours here.</summary>
    public string TournamentColor = "";

    /// <summary>Address of the table's emblem.</summary>
    public string TournamentLogoUrl = "";

    /// <summary>Of the cloth.</summary>
    public string TableInsideColor = "";

    /// <summary>Address of a picture that lies in the place of the cloth.</summary>
    public string TableSpriteUrl = "";

    /// <summary>Addresses of the emblems on the cloth, and their colours.</summary>
    public string TableLogoLeftUrl = "";
    public string TableLogoLeftColor = "";
    public string TableLogoRightUrl = "";
    public string TableLogoRightColor = "";

    protected override void Fields(JsonKeys keys)
    {
        TournamentColor = keys.Text("tournamentColor", TournamentColor, unless: "");
        TournamentLogoUrl = keys.Text("tournamentLogoURL", TournamentLogoUrl, unless: "");
        TableInsideColor = keys.Text("tableInsideColor", TableInsideColor, unless: "");
        TableSpriteUrl = keys.Text("tableSpriteURL", TableSpriteUrl, unless: "");
        TableLogoLeftUrl = keys.Text("tableLeftLogoSpriteURL", TableLogoLeftUrl, unless: "");
        TableLogoLeftColor = keys.Text("tableLeftLogoColor", TableLogoLeftColor, unless: "");
        TableLogoRightUrl = keys.Text("tableRightLogoSpriteURL", TableLogoRightUrl, unless: "");
        TableLogoRightColor = keys.Text("tableRightLogoColor", TableLogoRightColor, unless: "");
    }
}
