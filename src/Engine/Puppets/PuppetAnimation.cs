namespace Quillfern.Engine.Puppets;

/// <summary>One animation of a figure, as written in animations.json.</summary>
internal sealed class PuppetAnimation
{
    public required string Name { get; init; }
    public required float Length { get; init; }
    public required int Track { get; init; }

    /// <summary>Seconds in which the figure passes from what was shown before to this animation.</summary>
    public required float Blend { get; init; }
    public required bool Loops { get; init; }
    public required float LoopsFrom { get; init; }
    public required string? Next { get; init; }

    public List<ValueKeys> Values { get; } = [];
    public List<PictureKeys> Pictures { get; } = [];
    public List<(float Time, string Name)> Events { get; } = [];

    /// <summary>Writes the pose at a time into an array, as differences from the figure at rest.</summary>
    public void Sample(float time, float[] into)
    {
        Array.Clear(into);
        foreach (var keys in Values) into[keys.Value] = (keys.Curve.At(TimeOf(keys.Later, time)) - keys.Rest) * keys.Strength;
    }

    /// <summary>Returns the time at which to read keys that are delayed by <paramref name="later"/> seconds.</summary>
    public float TimeOf(float later, float time)
    {
        time -= later;
        return time < 0 && Loops && LoopsFrom == 0 ? time % Length + Length : time;
    }
}

/// <summary>
/// The keys of one value of the pose. If they are borrowed from another part, they can have a delay and another strength.
/// </summary>
internal sealed record ValueKeys(int Value, KeyCurve Curve, float Rest, float Later, float Strength);

/// <summary>
/// The pictures of a slot over time. Null leaves the slot to the other tracks. A picture that gives way is only shown if no other track has
/// one that doesn't.
/// </summary>
internal sealed record PictureKeys(int Slot, (float Time, string? Picture, bool GivesWay)[] Keys, float Later)
{
    public (string? Picture, bool GivesWay) At(float time)
    {
        for (var i = Keys.Length - 1; i >= 0; i--)
            if (Keys[i].Time <= time) return (Keys[i].Picture, Keys[i].GivesWay);
        return default;
    }
}
