/*
 * Steps one emitter in Update and turns its living particles into quads in Draw. Play, Stop and
 * ClearParticles act on the view's own emitter first and then call the same method on the child
 * views, so a call travels down through nested views; a node of another type in between ends that
 * path. Update and Draw handle only the view's own emitter. The two buffers are kept between draws
 * and replaced only when they are too small.
 */
using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Particles;

/// <summary>
/// Shows the particles of one emitter as one mesh. Playing, stopping and clearing also apply to the particle views among its children, and
/// to theirs.
/// </summary>
public sealed class ParticleView : Node, IUpdate
{
    private const int CORNERS = 4;

    private Vertex[] m_Vertices = [];
    /// <summary>
    /// The indices depend only on a particle's place in the array, so Grow fills them once, while
    /// the vertices are written again in each Draw.
    /// </summary>
    private ushort[] m_Indices = [];

    public ParticleView(ParticleStyle style, Random? random = null)
    {
        Emitter = new ParticleEmitter(style, random);
        // The picture is looked up at once, so a stage must be current before a view is made.
        Picture = Stage.Current.Host.Pictures[style.Picture];
    }

    public ParticleEmitter Emitter { get; }
    public Picture Picture { get; set; }
    public Colour Tint { get; set; } = Colour.White;

    public bool PlaysWhenEnabled { get; init; }

    public bool IsPlaying => Emitter.IsPlaying || Inner().Any(view => view.IsPlaying);

    public void Play()
    {
        Emitter.Play();
        foreach (var view in Inner()) view.Play();
    }

    public void Stop()
    {
        Emitter.Stop();
        foreach (var view in Inner()) view.Stop();
    }

    public void ClearParticles()
    {
        Emitter.Clear();
        foreach (var view in Inner()) view.ClearParticles();
    }

    private IEnumerable<ParticleView> Inner() => Children.OfType<ParticleView>();

    protected override void OnEnable()
    {
        // This also starts child views whose own PlaysWhenEnabled is false.
        if (PlaysWhenEnabled) Play();
    }

    public void Update()
    {
        // After Stop, steps go on until the last particle has died. From then on the view no
        // longer asks for the full frame rate.
        if (!Emitter.IsPlaying) return;
        Stage.Current.KeepFullFrameRate();
        Emitter.Step(Stage.Current.Time.Delta);
    }

    protected internal override void Draw(Painter painter)
    {
        var particles = Emitter.Particles;
        if (particles.Length == 0) return;
        if (particles.Length * CORNERS > m_Vertices.Length) Grow(particles.Length);
        for (var i = 0; i < particles.Length; i++) Place(particles[i], m_Vertices.AsSpan(i * CORNERS, CORNERS));

        painter.Light = Emitter.Style.IsLight;
        painter.DrawMesh(Picture, m_Vertices.AsSpan(0, particles.Length * CORNERS), m_Indices.AsSpan(0, particles.Length * 6));
        // The painter keeps this setting, so it is reset for whatever is drawn next.
        painter.Light = false;
    }

    private void Grow(int particles)
    {
        // Rounding up makes growth rare: 80 particles get room for 128, which is 512 vertices and
        // 768 indices. Nothing is copied, as Draw writes the vertices right afterwards.
        particles = (int)BitOperations.RoundUpToPowerOf2((uint)particles);
        m_Vertices = new Vertex[particles * CORNERS];
        m_Indices = new ushort[particles * 6];
        for (var i = 0; i < particles; i++)
        {
            // Two triangles share the edge between corners 1 and 2. The second particle gets 4, 5,
            // 6, 6, 5, 7. The order must match the corners in Place.
            ReadOnlySpan<int> corners = [0, 1, 2, 2, 1, 3];
            for (var j = 0; j < 6; j++) m_Indices[i * 6 + j] = (ushort)(i * CORNERS + corners[j]);
        }
    }

    private void Place(in Particle particle, Span<Vertex> corners)
    {
        var (style, shape) = (Emitter.Style, (Picture.Shown ?? Picture).Size);
        // Halved because the corners are measured from the centre: Size is the full width, and the
        // height follows from the picture's proportions.
        var size = particle.Size * (style.SizeOverLife?.At(particle.Age) ?? 1) / 2;
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(particle.Rotation));
        var right = size * new Vector2(cos, sin);
        // The cosine flattens the picture as it tips: at 60 degrees half the height is left, at 90
        // none, and beyond that it is upside down.
        var up = size * shape.Y / shape.X * MathF.Cos(float.DegreesToRadians(particle.Tilt)) * new Vector2(-sin, cos);
        var colour = particle.Colour * Tint * ColourAt(style.ColourOverLife, particle.Age);
        corners[0] = new Vertex(particle.Position - right + up, new Vector2(0, 0), colour);
        corners[1] = new Vertex(particle.Position + right + up, new Vector2(1, 0), colour);
        corners[2] = new Vertex(particle.Position - right - up, new Vector2(0, 1), colour);
        corners[3] = new Vertex(particle.Position + right - up, new Vector2(1, 1), colour);
    }

    private static Colour ColourAt(IReadOnlyList<Colour> colours, float age)
    {
        if (colours.Count == 0) return Colour.White;
        // With three colours, age 0.75 gives place 1.5, halfway between the second and the third.
        // At age 1 the place is the last index, so the next index is capped.
        var place = age * (colours.Count - 1);
        var before = (int)place;
        return Colour.Mix(colours[before], colours[Math.Min(before + 1, colours.Count - 1)], place - before);
    }
}
