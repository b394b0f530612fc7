namespace Quillfern.Engine.Puppets;

/// <summary>One animation that plays, or waits to play, on a track of a puppet.</summary>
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

    /// <summary>Seconds of one round at its speed.</summary>
    public float Length => Animation is null ? 0 : Animation.Length / Speed;

    /// <summary>The animation has come to its end, or gave way to another.</summary>
    public bool IsOver { get; internal set; }

    /// <summary>Called whenever the animation reaches its end; a loop does so every round.</summary>
    public event Action? Completed;

    internal void Complete() => Completed?.Invoke();
}
