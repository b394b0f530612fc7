using System.Numerics;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Graphics;
using Quillfern.Engine.Drawing;
using Rectangle = Microsoft.Xna.Framework.Rectangle;

namespace Quillfern.Desktop.Drawing;

/// <summary>
/// Collects the triangles of a whole picture in drawing order. The graphics card gets them at the end, in one call for each change of the
/// texture or the cut, when every letter that they show has reached it. Positions are canvas units with y up.
/// </summary>
internal sealed class TriangleBatch : IDisposable
{
    private const int MOST_VERTICES = Painter.MOST_CORNERS, MOST_INDICES = MOST_VERTICES / 2 * 3;

    /// <summary>What one call draws. Its indices count from its own first vertex.</summary>
    private readonly record struct Run(Texture2D Texture, Rectangle Clip, int FirstVertex, int FirstIndex, int VertexCount, int IndexCount, bool IsBackground);

    private readonly GraphicsDevice m_Device;
    private readonly Effect m_Effect;
    private readonly EffectParameter m_Transform;
    private readonly EffectPass m_Pass;
    private readonly RasterizerState m_Cut = new() { ScissorTestEnable = true, CullMode = CullMode.None };
    private readonly List<Run> m_Runs = [];
    private Corner[] m_Vertices = new Corner[MOST_VERTICES];
    private short[] m_Indices = new short[MOST_INDICES];
    private Texture2D? m_Texture;
    private Rectangle m_Clip;
    private int m_VertexCount, m_IndexCount;

    // Where the run begins that grows now.
    private int m_FirstVertex, m_FirstIndex;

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
            EndRun();
            m_Clip = value;
        }
    }

    /// <summary>
    /// What follows has pixels of exactly its size on the screen and hides all that lies under it. Without a graphics card this costs half
    /// as much as the smooth way.
    /// </summary>
    public bool IsBackground
    {
        get;
        set
        {
            if (field == value) return;
            EndRun();
            field = value;
        }
    }

    public void Begin(Vector2 canvas, Rectangle clip)
    {
        m_Clip = clip;
        m_Texture = null;
        m_Transform.SetValue(Microsoft.Xna.Framework.Matrix.CreateScale(2 / canvas.X, 2 / canvas.Y, 1));
        m_Device.DepthStencilState = DepthStencilState.None;
        m_Device.RasterizerState = m_Cut;
    }

    /// <summary>Room for four corners of a box: upper left, upper right, lower right, lower left. It holds until more is taken.</summary>
    public Span<Corner> TakeQuad(Texture2D texture)
    {
        var corners = Take(texture, 4, 6, out var first, out var indices);
        indices[5] = (short)(first + 3);
        indices[0] = indices[3] = (short)first;
        indices[1] = (short)(first + 1);
        indices[2] = indices[4] = (short)(first + 2);
        return corners;
    }

    /// <summary>Room for the corners of any mesh.</summary>
    public Span<Corner> TakeMesh(Texture2D texture, int corners, ReadOnlySpan<ushort> indices)
    {
        if (corners > MOST_VERTICES || indices.Length > MOST_INDICES) throw new ArgumentException("The mesh is too large.", nameof(corners));
        var room = Take(texture, corners, indices.Length, out var first, out var taken);
        for (var i = 0; i < indices.Length; i++) taken[i] = (short)(first + indices[i]);
        return room;
    }

    /// <summary>Draws all that has been collected.</summary>
    public void Flush()
    {
        EndRun();
        foreach (ref readonly var run in CollectionsMarshal.AsSpan(m_Runs)) Draw(run);
        m_Runs.Clear();
        m_VertexCount = m_IndexCount = m_FirstVertex = m_FirstIndex = 0;
    }

    private void Draw(in Run run)
    {
        m_Device.ScissorRectangle = run.Clip;
        m_Device.BlendState = run.IsBackground ? BlendState.Opaque : BlendState.AlphaBlend;
        m_Device.SamplerStates[0] = run.IsBackground ? SamplerState.PointClamp : SamplerState.LinearClamp;
        m_Pass.Apply();
        m_Device.Textures[0] = run.Texture;
        m_Device.DrawUserIndexedPrimitives(
            PrimitiveType.TriangleList, m_Vertices, run.FirstVertex, run.VertexCount, m_Indices, run.FirstIndex, run.IndexCount / 3);
    }

    private Span<Corner> Take(Texture2D texture, int corners, int indices, out int first, out Span<short> taken)
    {
        if (texture != m_Texture || m_VertexCount - m_FirstVertex + corners > MOST_VERTICES || m_IndexCount - m_FirstIndex + indices > MOST_INDICES)
        {
            EndRun();
            m_Texture = texture;
        }
        if (m_VertexCount + corners > m_Vertices.Length) Array.Resize(ref m_Vertices, m_Vertices.Length * 2);
        if (m_IndexCount + indices > m_Indices.Length) Array.Resize(ref m_Indices, m_Indices.Length * 2);
        first = m_VertexCount - m_FirstVertex;
        var room = m_Vertices.AsSpan(m_VertexCount, corners);
        taken = m_Indices.AsSpan(m_IndexCount, indices);
        m_VertexCount += corners;
        m_IndexCount += indices;
        return room;
    }

    private void EndRun()
    {
        if (m_IndexCount > m_FirstIndex && m_Texture is not null && m_Clip is { Width: > 0, Height: > 0 })
            m_Runs.Add(new Run(m_Texture, m_Clip, m_FirstVertex, m_FirstIndex, m_VertexCount - m_FirstVertex, m_IndexCount - m_FirstIndex, IsBackground));
        (m_FirstVertex, m_FirstIndex) = (m_VertexCount, m_IndexCount);
    }

    public void Dispose()
    {
        m_Effect.Dispose();
        m_Cut.Dispose();
    }
}
