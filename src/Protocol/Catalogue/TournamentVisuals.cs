using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Catalogue;

/// <summary>What a location's tables look like. Where something is empty the game has its own.</summary>
public sealed class TournamentVisuals : HttpRecord
{
    /// <summary>RRGGBB, like all colours here.</summary>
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
        TableInsideColor = keys.Text("tableInsideColor", TableInsideColor, unless: "");
        TableSpriteUrl = keys.Text("tableSpriteURL", TableSpriteUrl, unless: "");
        TableLogoLeftUrl = keys.Text("tableLeftLogoSpriteURL", TableLogoLeftUrl, unless: "");
        TableLogoLeftColor = keys.Text("tableLeftLogoColor", TableLogoLeftColor, unless: "");
        TableLogoRightUrl = keys.Text("tableRightLogoSpriteURL", TableLogoRightUrl, unless: "");
        TableLogoRightColor = keys.Text("tableRightLogoColor", TableLogoRightColor, unless: "");
    }
}
