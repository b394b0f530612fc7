namespace Quillfern.Engine.Puppets;

/// <summary>How a figure moves for a while, as written in animations.json.</summary>
internal sealed class PuppetAnimation
{
    public required string Name { get; init; }
    public required float Length { get; init; }
    public required int Track { get; init; }

    /// <summary>Seconds in which it takes over from what was shown.</summary>
    public required float Blend { get; init; }
    public required bool Loops { get; init; }
    public required float LoopsFrom { get; init; }
    public required string? Next { get; init; }

    public List<ValueKeys> Values { get; } = [];
    public List<PictureKeys> Pictures { get; } = [];
    public List<(float Time, string Name)> Events { get; } = [];

    /// <summary>Differences from rest, for all values of a pose.</summary>
    public void Sample(float time, float[] into)
    {
        Array.Clear(into);
        foreach (var keys in Values) into[keys.Value] = (keys.Curve.At(TimeOf(keys.Later, time)) - keys.Rest) * keys.Strength;
    }

    /// <summary>The time at which a part stands that does everything a little later.</summary>
    public float TimeOf(float later, float time)
    {
        time -= later;
        return time < 0 && Loops && LoopsFrom == 0 ? time % Length + Length : time;
    }
}

/// <summary>Keys of one value of the pose. They may be borrowed from another part, later and stronger.</summary>
internal sealed record ValueKeys(int Value, KeyCurve Curve, float Rest, float Later, float Strength);

/// <summary>The pictures of a slot. Null leaves it to the other tracks; one that gives way does so to any other that shows something.</summary>
internal sealed record PictureKeys(int Slot, (float Time, string? Picture, bool GivesWay)[] Keys, float Later)
{
    public (string? Picture, bool GivesWay) At(float time)
    {
        for (var i = Keys.Length - 1; i >= 0; i--)
            if (Keys[i].Time <= time) return (Keys[i].Picture, Keys[i].GivesWay);
        return default;
    }
}
