using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Net.Pictures;

namespace Quillfern.Game.Profiles;

/// <summary>The flag of a player's country. Invisible if the country is unknown or this version doesn't have its flag.</summary>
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
