namespace Quillfern.Engine.Puppets;

/// <summary>An animation that plays, or waits to play, on a track of a puppet.</summary>
public sealed class PuppetPlay
{
    internal PuppetPlay(PuppetAnimation? animation, bool? loops, float speed)
    {
        Animation = animation;
        Loops = loops ?? animation?.Loops ?? false;
        Speed = speed;
        IsOver = animation is null;
    }

    internal PuppetAnimation? Animation { get; }
    internal bool Loops { get; }
    internal float Speed { get; }

    /// <summary>The seconds that one round takes at the speed of this play.</summary>
    public float Length => Animation is null ? 0 : Animation.Length / Speed;

    /// <summary>Whether the animation has ended, or another one has replaced it.</summary>
    public bool IsOver { get; internal set; }

    /// <summary>Raised whenever the animation reaches its end; in a loop, that is after each round.</summary>
    public event Action? Completed;

    internal void Complete() => Completed.Raise();
}
