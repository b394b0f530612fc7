using System.Numerics;
using Quillfern.Engine.Hosting;

namespace Quillfern.Engine.Puppets;

/// <summary>
/// A figure of pictures on bones that can play several animations at the same time, one on each track. In its space, x points to the right
/// and y down; 0, 0 is the point where it stands.
/// </summary>
public sealed class Puppet
{
    private readonly float[] m_Pose;
    private readonly Matrix3x2[] m_Bones;
    private readonly PuppetSpringState[] m_Springs;
    private readonly PuppetSlotState[] m_Slots;
    private readonly SortedList<int, PuppetTrack> m_Tracks = [];
    private readonly Dictionary<string, float> m_Controls = [];
    private readonly Dictionary<string, string> m_Worn = [];
    private readonly Queue<(string? Event, PuppetPlay? Completed)> m_Reports = new();

    public Puppet(PuppetModel model)
    {
        Model = model;
        m_Pose = new float[Pose.SizeOf(model)];
        m_Bones = new Matrix3x2[model.Bones.Count];
        m_Springs = new PuppetSpringState[model.Bones.Count];
        m_Slots = [.. model.Slots.Select(_ => new PuppetSlotState())];
        Step(0);
    }

    public PuppetModel Model { get; }

    /// <summary>The pictures of the figure's parts in the skins that it wears, including parts that are still invisible.</summary>
    public IEnumerable<string> Pictures => Model.Slots.Select(slot => PictureOf(slot.Picture)?.Name).OfType<string>();

    internal ReadOnlySpan<PuppetSlotState> Slots => m_Slots;
    internal ReadOnlySpan<Matrix3x2> Bones => m_Bones;

    /// <summary>
    /// Raised with the name of an event in an animation, after the figure has taken the pose of that frame. Events of skipped frames are
    /// raised, too.
    /// </summary>
    public event Action<string>? Happened;

    /// <summary>
    /// Plays an animation immediately, instead of the current one on its track. If track or loop are null, the values in the animation's
    /// file apply.
    /// </summary>
    public PuppetPlay Play(string animation, bool? loop = null, int? track = null, float speed = 1)
    {
        var play = Make(animation, loop, speed);
        if (!play.IsOver) TrackOf(play, track).Play(play);
        return play;
    }

    /// <summary>Plays an animation after those that are already on its track.</summary>
    public PuppetPlay Queue(string animation, bool? loop = null, int? track = null, float speed = 1)
    {
        var play = Make(animation, loop, speed);
        if (!play.IsOver) TrackOf(play, track).Queue(play);
        return play;
    }

    internal PuppetPlay Make(string animation, bool? loop = null, float speed = 1)
    {
        if (!Model.Animations.TryGetValue(animation, out var known)) Log.Error($"There is no animation {animation}.");
        return new PuppetPlay(known, loop, speed > 0 ? speed : 1);
    }

    private PuppetTrack TrackOf(PuppetPlay play, int? track)
    {
        var number = track ?? play.Animation?.Track ?? 0;
        if (!m_Tracks.TryGetValue(number, out var found)) m_Tracks[number] = found = new PuppetTrack(this, m_Pose.Length);
        return found;
    }

    /// <summary>
    /// Replaces all skins that the figure wears. If two of the new skins change the same part, the later one counts. Unknown skins are
    /// ignored.
    /// </summary>
    public void Dress(params ReadOnlySpan<string> skins)
    {
        m_Worn.Clear();
        foreach (var skin in skins)
        {
            if (!Model.Skins.TryGetValue(skin, out var parts)) Log.Warning($"There is no skin {skin}.");
            else foreach (var (part, other) in parts) m_Worn[part] = other;
        }
    }

    /// <summary>The value of a control that the game sets, such as where the figure looks. It is 0 at rest.</summary>
    public float this[string control]
    {
        get => m_Controls.GetValueOrDefault(control);
        set
        {
            if (Model.Controls.ContainsKey(control)) m_Controls[control] = value;
            else Log.Warning($"There is no control {control}.");
        }
    }

    /// <summary>Returns where a named point is now, in the figure's space.</summary>
    public Vector2 Point(string name) => Vector2.Transform(Model.Points[name].At, m_Bones[Model.Points[name].Bone]);

    internal PuppetPicture? PictureOf(string? part) =>
        part is null or "none" ? null : Model.Pictures.GetValueOrDefault(m_Worn.GetValueOrDefault(part, part));

    internal void Report(string name) => m_Reports.Enqueue((name, null));
    internal void Report(PuppetPlay completed) => m_Reports.Enqueue((null, completed));

    /// <summary>Advances the figure by some seconds. With 0, it only shows what has changed since the last step.</summary>
    public void Step(float seconds)
    {
        Array.Clear(m_Pose);
        for (var i = 0; i < m_Slots.Length; i++) m_Slots[i].Rest(Model.Slots[i]);
        for (var i = 0; i < m_Tracks.Count; i++)
        {
            m_Tracks.Values[i].Step(seconds, m_Pose);
            m_Tracks.Values[i].ShowPictures(m_Slots);
        }
        foreach (var (control, setting) in m_Controls)
            foreach (var (value, factor) in Model.Controls[control]) m_Pose[value] += setting * factor;
        PlaceBones(seconds);
        for (var i = 0; i < m_Slots.Length; i++) m_Slots[i].Apply(Model.Slots[i], m_Pose.AsSpan(Pose.OfSlot(Model, i)));

        while (m_Reports.TryDequeue(out var report))
        {
            if (report.Event is not null) Happened.Raise(report.Event);
            report.Completed?.Complete();
        }
    }

    private void PlaceBones(float seconds)
    {
        for (var i = 0; i < m_Bones.Length; i++)
        {
            var bone = Model.Bones[i];
            var pose = m_Pose.AsSpan(Pose.OfBone(i));
            var place = Matrix3x2.CreateScale(1 + pose[Pose.WIDE], 1 + pose[Pose.TALL])
                * Matrix3x2.CreateRotation(float.DegreesToRadians(bone.Turn + pose[Pose.TURN]))
                * Matrix3x2.CreateTranslation(pose[Pose.X], pose[Pose.Y]);
            if (bone.Mirror) place *= Matrix3x2.CreateScale(-1, 1);
            place *= Matrix3x2.CreateTranslation(bone.At);
            if (bone.Parent >= 0) place *= m_Bones[bone.Parent];
            m_Bones[i] = bone.Spring is { } spring ? m_Springs[i].Sway(spring, place, seconds) : place;
        }
    }
}
