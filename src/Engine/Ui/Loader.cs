namespace Quillfern.Engine.Ui;

/// <summary>Turns by an eighth every tenth of a second: something is on its way.</summary>
public sealed class Loader : Image, IUpdate
{
    public Loader(float size = 68) : base("ui/loader", size) { }

    public void Update() => Rotation = -45 * (int)(Stage.Current.Time.Real * 10 % 8);
}
