using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Net.Pictures;

namespace Quillfern.Game.Profiles;

/// <summary>Where somebody comes from. Nothing where nobody knows, and for a flag that this version of the game hasn't drawn.</summary>
internal sealed class CountryFlag : Image
{
    public CountryFlag(float width, string address)
    {
        (Name, Size) = ("CountryFlag", new Vector2(width, 0));
        Hoist(address);
    }

    public void Hoist(string address)
    {
        var flag = DownloadManager.DrawingOf(address);
        Active = flag is not null;
        if (flag is not null) Picture = Stage.Current.Host.Pictures[flag];
    }
}
