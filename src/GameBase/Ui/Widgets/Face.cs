using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>A round portrait in a brass ring, with the player's level at its corner.</summary>
public sealed class Face : Node
{
    private const float PART_OF_RING = 0.745f;

    private readonly Node m_Portrait = new() { Stretch = 0 };
    private readonly LevelMark? m_Level;

    /// <param name="picture">
    /// The name of one of the game's portraits, or the address of a photo. If empty, the portrait depends on the player's id.
    /// </param>
    /// <param name="level">The player's level. 0 shows none.</param>
    public Face(long userId, string picture, float size, int level = 0)
    {
        Size = new Vector2(size);
        m_Portrait.Add(new Portrait(userId, picture, size * PART_OF_RING));
        m_Portrait.Add(new Image("ui/avatar_frame", size));
        Add(m_Portrait);
        if (level <= 0) return;
        Add(m_Level = new LevelMark(Math.Max(44, size * 0.34f), level) { Position = new Vector2(size * 0.31f, -size * 0.27f) });
    }

    /// <summary>Changes the level. Has no effect if the portrait was created without a level.</summary>
    public int Level { set => m_Level?.Level = value; }

    /// <summary>Whether the player is away. Their portrait then turns almost grey.</summary>
    public bool IsAway { set => m_Portrait.Grey = value ? 0.75f : 0; }
}
