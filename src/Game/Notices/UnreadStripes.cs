using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Notices;

internal static class UnreadStripes
{
    /// <summary>Creates the striped edge of an unread letter.</summary>
    public static Node Edge(float width) => new()
    {
        Anchor = Anchors.Bottom,
        Y = 5,
        Size = new Vector2(width - 24, 12),
        Clips = true,
        Content = { new Image("news/airmail", 1200) },
    };
}
