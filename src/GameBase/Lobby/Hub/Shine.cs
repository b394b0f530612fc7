using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;

namespace Quillfern.GameBase.Lobby.Hub;

/// <summary>A band of light that runs over the node's box every few seconds.</summary>
public sealed class Shine : Node, IUpdate
{
    private const float SECONDS_BETWEEN = 7, SECONDS_ACROSS = 0.8f;
    private const float WIDTH = 90;

    private static readonly Colour m_Light = new(255, 240, 200, 70);
    private static readonly ushort[] m_Triangles = [0, 1, 2, 2, 1, 3, 2, 3, 4, 4, 3, 5];

    private readonly Vertex[] m_Corners = new Vertex[6];
    private float m_Since = -Random.Shared.NextSingle() * SECONDS_BETWEEN;

    public void Update()
    {
        m_Since += Stage.Current.Time.RealDelta;
        if (m_Since > SECONDS_BETWEEN) m_Since = 0;
    }

    protected override void Draw(Painter painter)
    {
        if (m_Since is < 0 or > SECONDS_ACROSS) return;
        var box = Box;
        var x = float.Lerp(box.Left - 2 * WIDTH, box.Right + WIDTH, m_Since / SECONDS_ACROSS);
        var lean = box.Height * 0.35f;
        for (var i = 0; i < 3; i++)
        {
            var colour = i == 1 ? m_Light : m_Light.Fade(0);
            var at = x + i * WIDTH / 2;
            m_Corners[i * 2] = new Vertex(new Vector2(at + lean, box.Top), default, colour);
            m_Corners[i * 2 + 1] = new Vertex(new Vector2(at, box.Bottom), default, colour);
        }
        painter.PushClip(box);
        painter.Light = true;
        painter.DrawMesh(null, m_Corners, m_Triangles);
        painter.Light = false;
        painter.PopClip();
    }
}
