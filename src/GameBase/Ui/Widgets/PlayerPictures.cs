using Quillfern.Engine;
using Quillfern.Engine.Drawing;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// Finds the portraits of players. Players whose picture isn't one of the game's portraits get one that depends on their id, so that it is
/// always the same.
/// </summary>
public static class PlayerPictures
{
    /// <summary>
    /// The portraits for players without a picture. No villager uses them, so that players don't see their own portrait on a villager at
    /// the table.
    /// </summary>
    private static readonly string[] m_Faces = ["avatar_12_wolf", "avatar_09_sheep", "avatar_10_cat", "avatar_11_duck"];

    /// <summary>Returns the address of a portrait by its item number, or an empty text. Set by the code that knows all items.</summary>
    public static Func<int, string> AddressOfItem { get; set; } = static _ => "";

    public static Picture Of(long userId, string address)
    {
        var pictures = Stage.Current.Host.Pictures;
        var named = "avatars/" + Path.GetFileNameWithoutExtension(address);
        return pictures.Has(named) ? pictures[named] : pictures["avatars/" + m_Faces[(ulong)userId % (ulong)m_Faces.Length]];
    }
}
