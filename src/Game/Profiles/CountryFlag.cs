using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Profiles;

/// <summary>Where somebody comes from. Nothing where nobody knows, and for a flag that this version of the game hasn't drawn.</summary>
internal sealed class CountryFlag : Image
{
    private const string OWN_ART = "art/";

    public CountryFlag(float width, string address)
    {
        (Name, Size) = ("CountryFlag", new Vector2(width, 0));
        Hoist(address);
    }

    public void Hoist(string address)
    {
        var pictures = Stage.Current.Host.Pictures;
        Active = address.StartsWith(OWN_ART, StringComparison.Ordinal) && pictures.Has(address[OWN_ART.Length..]);
        if (Active) Picture = pictures[address[OWN_ART.Length..]];
    }
}
