using Quillfern.Engine;
using Quillfern.Engine.Drawing;

namespace Quillfern.Game.Ui;

/// <summary>The faces of players. An address that names one of our drawings shows it; everybody else keeps the same one by his number.</summary>
public static class PlayerPictures
{
    /// <summary>No villager wears these, so that nobody meets himself at a table.</summary>
    private static readonly string[] m_Faces = ["avatar_12_wolf", "avatar_09_sheep", "avatar_10_cat", "avatar_11_duck"];

    public static Picture Of(long userId, string address)
    {
        var pictures = Stage.Current.Host.Pictures;
        var named = "avatars/" + Path.GetFileNameWithoutExtension(address);
        return pictures.Has(named) ? pictures[named] : pictures["avatars/" + m_Faces[(ulong)userId % (ulong)m_Faces.Length]];
    }
}
