using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Notices;

internal static class UnreadStripes
{
    /// <summary>The stripes of a letter that is still to be read.</summary>
    public static Node Edge(float width) => new()
    {
        Anchor = Anchors.Bottom,
        Y = 5,
        Size = new Vector2(width - 24, 12),
        Clips = true,
        Content = { new Image("news/airmail", 1200) },
    };
}
