namespace Quillfern.Engine.Ui;

/// <summary>A spinner that shows that something is loading. Every tenth of a second, it turns by an eighth of a circle.</summary>
public sealed class Loader : Image, IUpdate
{
    public Loader(float size = 68) : base("ui/loader", size) { }

    public void Update() => Rotation = -45 * (int)(Stage.Current.Time.Real * 10 % 8);
}
