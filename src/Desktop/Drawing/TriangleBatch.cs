using System.Numerics;
using Microsoft.Xna.Framework.Graphics;
using Quillfern.Engine.Drawing;
using Rectangle = Microsoft.Xna.Framework.Rectangle;

namespace Quillfern.Desktop.Drawing;

/// <summary>
/// Collects triangles in drawing order and hands them to the graphics card whenever the texture or the cut changes. Positions are canvas
/// units with y up.
/// </summary>
internal sealed class TriangleBatch : IDisposable
{
    private const int MOST_VERTICES = Painter.MOST_CORNERS, MOST_INDICES = MOST_VERTICES / 2 * 3;

    private readonly GraphicsDevice m_Device;
    private readonly Effect m_Effect;
    private readonly EffectParameter m_Transform;
    private readonly EffectPass m_Pass;
    private readonly RasterizerState m_Cut = new() { ScissorTestEnable = true, CullMode = CullMode.None };
    private readonly VertexPositionColorTexture[] m_Vertices = new VertexPositionColorTexture[MOST_VERTICES];
    private readonly short[] m_Indices = new short[MOST_INDICES];
    private Texture2D? m_Texture;
    private Rectangle m_Clip;
    private int m_VertexCount;
    private int m_IndexCount;

    public TriangleBatch(GraphicsDevice device)
    {
        m_Device = device;
        m_Effect = DrawingEffect.Create(device);
        m_Transform = m_Effect.Parameters["MatrixTransform"];
        m_Pass = m_Effect.CurrentTechnique.Passes[0];
    }

    /// <summary>The one in use.</summary>
    public Texture2D? Texture => m_Texture;

    /// <summary>Pixels outside stay as they are.</summary>
    public Rectangle Clip
    {
        get => m_Clip;
        set
        {
            if (m_Clip == value) return;
            Flush();
            m_Clip = value;
        }
    }

    public void Begin(Vector2 canvas, Rectangle clip)
    {
        m_Clip = clip;
        m_Texture = null;
        m_Transform.SetValue(Microsoft.Xna.Framework.Matrix.CreateScale(2 / canvas.X, 2 / canvas.Y, 1));
        m_Device.BlendState = BlendState.AlphaBlend;
        m_Device.DepthStencilState = DepthStencilState.None;
        m_Device.RasterizerState = m_Cut;
        m_Device.SamplerStates[0] = SamplerState.LinearClamp;
    }

    /// <summary>Room for four corners of a box: upper left, upper right, lower right, lower left.</summary>
    public Span<VertexPositionColorTexture> TakeQuad(Texture2D texture)
    {
        if (texture != m_Texture || m_VertexCount + 4 > MOST_VERTICES || m_IndexCount + 6 > MOST_INDICES) Turn(texture);
        var (first, at) = (m_VertexCount, m_IndexCount);
        var indices = m_Indices.AsSpan(at, 6);
        indices[5] = (short)(first + 3);
        indices[0] = indices[3] = (short)first;
        indices[1] = (short)(first + 1);
        indices[2] = indices[4] = (short)(first + 2);
        m_VertexCount = first + 4;
        m_IndexCount = at + 6;
        return m_Vertices.AsSpan(first, 4);
    }

    /// <summary>Room for the corners of any mesh.</summary>
    public Span<VertexPositionColorTexture> TakeMesh(Texture2D texture, int corners, ReadOnlySpan<ushort> indices)
    {
        if (corners > MOST_VERTICES || indices.Length > MOST_INDICES) throw new ArgumentException("The mesh is too large.", nameof(corners));
        if (texture != m_Texture || m_VertexCount + corners > MOST_VERTICES || m_IndexCount + indices.Length > MOST_INDICES) Turn(texture);
        var first = m_VertexCount;
        foreach (var index in indices) m_Indices[m_IndexCount++] = (short)(first + index);
        m_VertexCount += corners;
        return m_Vertices.AsSpan(first, corners);
    }

    public void Flush()
    {
        if (m_IndexCount == 0) return;
        m_Device.ScissorRectangle = m_Clip;
        m_Pass.Apply();
        m_Device.Textures[0] = m_Texture;
        m_Device.DrawUserIndexedPrimitives(PrimitiveType.TriangleList, m_Vertices, 0, m_VertexCount, m_Indices, 0, m_IndexCount / 3);
        m_VertexCount = m_IndexCount = 0;
    }

    private void Turn(Texture2D texture)
    {
        Flush();
        m_Texture = texture;
    }

    public void Dispose()
    {
        m_Effect.Dispose();
        m_Cut.Dispose();
    }
}
