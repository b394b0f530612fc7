using Quillfern.Engine;
using Quillfern.Engine.Drawing;

namespace Quillfern.Game.Ui;

/// <summary>
/// Finds the portraits of players. If a player's picture isn't one of the game's portraits, the player always gets the same one, chosen by
/// their id.
/// </summary>
public static class PlayerPictures
{
    /// <summary>Portraits that no villager uses, so that nobody sees their own face on a villager at the table.</summary>
    private static readonly string[] m_Faces = ["avatar_12_wolf", "avatar_09_sheep", "avatar_10_cat", "avatar_11_duck"];

    public static Picture Of(long userId, string address)
    {
        var pictures = Stage.Current.Host.Pictures;
        var named = "avatars/" + Path.GetFileNameWithoutExtension(address);
        return pictures.Has(named) ? pictures[named] : pictures["avatars/" + m_Faces[(ulong)userId % (ulong)m_Faces.Length]];
    }
}
