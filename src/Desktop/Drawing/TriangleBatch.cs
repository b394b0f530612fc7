using System.Numerics;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Graphics;
using Quillfern.Engine.Drawing;
using Rectangle = Microsoft.Xna.Framework.Rectangle;

namespace Quillfern.Desktop.Drawing;

/// <summary>
/// Collects the triangles of a whole frame in drawing order, and sends them to the graphics card at the end, when all their letters are
/// there. To need few calls, triangles with the same texture and clip are drawn together unless something between them overlaps. Positions
/// are canvas units with y up.
/// </summary>
internal sealed class TriangleBatch : IDisposable
{
    private const int MOST_VERTICES = Painter.MOST_CORNERS, MOST_INDICES = MOST_VERTICES / 2 * 3;

    /// <summary>How many of the latest drawing calls are searched for one that new triangles can join.</summary>
    private const int LOOK_BACK = 24;

    /// <summary>What all triangles of one drawing call have in common.</summary>
    private readonly record struct State(Texture2D Texture, Rectangle Clip, bool IsBackground);

    /// <summary>Successive triangles with the same state. Their indices count from the run's first vertex.</summary>
    private readonly record struct Run(int FirstVertex, int FirstIndex, int VertexCount, int IndexCount)
    {
        /// <summary>The index of the next run that is drawn with the same call, or 0.</summary>
        public int Next { get; init; }
    }

    /// <summary>What is drawn with one call: a chain of runs.</summary>
    private record struct Call(State State, Cells Cells, int FirstRun, int LastRun, int VertexCount, int IndexCount);

    private readonly GraphicsDevice m_Device;
    private readonly Effect m_Effect;
    private readonly EffectParameter m_Transform;
    private readonly EffectPass m_Pass;
    private readonly RasterizerState m_Cut = new() { ScissorTestEnable = true, CullMode = CullMode.None };
    private readonly List<Run> m_Runs = [];
    private readonly List<Call> m_Calls = [];
    private Corner[] m_Vertices = new Corner[MOST_VERTICES];
    private short[] m_Indices = new short[MOST_INDICES];
    private Texture2D? m_Texture;
    private Rectangle m_Clip;
    private int m_VertexCount, m_IndexCount;
    private Vector2 m_Canvas;

    // The first vertex and the first index of the current run, and the cells of the canvas that the run covers. The cells of the vertices
    // from m_LastVertex on are added later, since these vertices are still being written.
    private int m_FirstVertex, m_FirstIndex, m_LastVertex;
    private Cells m_Cells;
    private Cells.Area? m_LastArea;

    // The triangles of one call, joined from its runs.
    private readonly Corner[] m_Joined = new Corner[MOST_VERTICES];
    private readonly short[] m_JoinedIndices = new short[MOST_INDICES];

    public TriangleBatch(GraphicsDevice device)
    {
        m_Device = device;
        m_Effect = DrawingEffect.Create(device);
        m_Transform = m_Effect.Parameters["MatrixTransform"];
        m_Pass = m_Effect.CurrentTechnique.Passes[0];
    }

    /// <summary>The texture of the latest triangles; null if the frame has none yet.</summary>
    public Texture2D? Texture => m_Texture;

    /// <summary>The part of the window, in pixels, outside which nothing is drawn.</summary>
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
    /// Whether the next triangles hide everything under them and show a picture pixel by pixel, without scaling it. They are drawn without
    /// blending and smoothing, which costs half as much where there is no graphics card.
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
        (m_Canvas, m_Clip, m_Texture) = (canvas, clip, null);
        m_Transform.SetValue(Microsoft.Xna.Framework.Matrix.CreateScale(2 / canvas.X, 2 / canvas.Y, 1));
        m_Device.DepthStencilState = DepthStencilState.None;
        m_Device.RasterizerState = m_Cut;
    }

    /// <summary>
    /// Returns the four corners of a box for the caller to fill in: upper left, upper right, lower right, lower left. The caller must write
    /// them before it takes other corners.
    /// </summary>
    public Span<Corner> TakeQuad(Texture2D texture)
    {
        var corners = Reserve(texture, 4, 6, out var first, out var indices);
        indices[5] = (short)(first + 3);
        indices[0] = indices[3] = (short)first;
        indices[1] = (short)(first + 1);
        indices[2] = indices[4] = (short)(first + 2);
        return corners;
    }

    /// <summary>Returns the corners of a mesh for the caller to fill in.</summary>
    public Span<Corner> TakeMesh(Texture2D texture, int corners, ReadOnlySpan<ushort> indices)
    {
        if (corners > MOST_VERTICES || indices.Length > MOST_INDICES) throw new ArgumentException("The mesh is too large.", nameof(corners));
        var room = Reserve(texture, corners, indices.Length, out var first, out var taken);
        for (var i = 0; i < indices.Length; i++) taken[i] = (short)(first + indices[i]);
        return room;
    }

    /// <summary>Draws all that has been collected.</summary>
    public void Flush()
    {
        EndRun();
        foreach (ref readonly var call in CollectionsMarshal.AsSpan(m_Calls)) Draw(call);
        m_Calls.Clear();
        m_Runs.Clear();
        m_VertexCount = m_IndexCount = m_FirstVertex = m_FirstIndex = m_LastVertex = 0;
    }

    private void Draw(in Call call)
    {
        m_Device.ScissorRectangle = call.State.Clip;
        m_Device.BlendState = call.State.IsBackground ? BlendState.Opaque : BlendState.AlphaBlend;
        m_Device.SamplerStates[0] = call.State.IsBackground ? SamplerState.PointClamp : SamplerState.LinearClamp;
        m_Pass.Apply();
        m_Device.Textures[0] = call.State.Texture;
        if (call.FirstRun == call.LastRun)
        {
            var run = m_Runs[call.FirstRun];
            m_Device.DrawUserIndexedPrimitives(
                PrimitiveType.TriangleList, m_Vertices, run.FirstVertex, run.VertexCount, m_Indices, run.FirstIndex, run.IndexCount / 3);
            return;
        }
        Join(call);
        m_Device.DrawUserIndexedPrimitives(
            PrimitiveType.TriangleList, m_Joined, 0, call.VertexCount, m_JoinedIndices, 0, call.IndexCount / 3);
    }

    private void Join(in Call call)
    {
        var (vertices, indices) = (0, 0);
        for (var at = call.FirstRun; ; at = m_Runs[at].Next)
        {
            var run = m_Runs[at];
            m_Vertices.AsSpan(run.FirstVertex, run.VertexCount).CopyTo(m_Joined.AsSpan(vertices));
            foreach (var index in m_Indices.AsSpan(run.FirstIndex, run.IndexCount)) m_JoinedIndices[indices++] = (short)(vertices + index);
            vertices += run.VertexCount;
            if (at == call.LastRun) return;
        }
    }

    private Span<Corner> Reserve(Texture2D texture, int corners, int indices, out int first, out Span<short> taken)
    {
        Cover();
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

    /// <summary>Records which cells the latest triangles cover, now that their corners are written.</summary>
    private void Cover()
    {
        if (m_LastVertex == m_VertexCount) return;
        var area = new Cells.Area(m_Vertices.AsSpan(m_LastVertex, m_VertexCount - m_LastVertex), m_Canvas);
        m_LastVertex = m_VertexCount;
        // The letters of a word mostly cover the same cells, so most areas add nothing.
        if (m_LastArea is { } last && last.Holds(area)) return;
        m_LastArea = area;
        m_Cells |= area.Cells;
    }

    private void EndRun()
    {
        Cover();
        if (m_IndexCount > m_FirstIndex && m_Texture is not null && m_Clip is { Width: > 0, Height: > 0 })
        {
            m_Runs.Add(new Run(m_FirstVertex, m_FirstIndex, m_VertexCount - m_FirstVertex, m_IndexCount - m_FirstIndex));
            Assign(new State(m_Texture, m_Clip, IsBackground));
        }
        (m_FirstVertex, m_FirstIndex, m_Cells, m_LastArea) = (m_VertexCount, m_IndexCount, default, null);
    }

    /// <summary>
    /// Adds the latest run to an earlier call with the same state. If there is none, or if a call between the two overlaps the run, the run
    /// gets a new call.
    /// </summary>
    private void Assign(in State state)
    {
        var at = m_Runs.Count - 1;
        var run = m_Runs[at];
        var calls = CollectionsMarshal.AsSpan(m_Calls);
        for (var i = calls.Length - 1; i >= Math.Max(0, calls.Length - LOOK_BACK); i--)
        {
            ref var call = ref calls[i];
            if (call.State == state && call.VertexCount + run.VertexCount <= MOST_VERTICES && call.IndexCount + run.IndexCount <= MOST_INDICES)
            {
                m_Runs[call.LastRun] = m_Runs[call.LastRun] with { Next = at };
                (call.LastRun, call.Cells) = (at, call.Cells | m_Cells);
                call.VertexCount += run.VertexCount;
                call.IndexCount += run.IndexCount;
                return;
            }
            if (call.Cells.Meet(m_Cells)) break;
        }
        m_Calls.Add(new Call(state, m_Cells, at, at, run.VertexCount, run.IndexCount));
    }

    public void Dispose()
    {
        m_Effect.Dispose();
        m_Cut.Dispose();
    }
}
