using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Puppets;

/// <summary>
/// Shows and moves a puppet, which stands on the node's pivot. Parts that belong in front of something, like paws on a rail, are drawn by
/// <see cref="Front"/> once that node has been added to the tree.
/// </summary>
public sealed class PuppetView : Node, IUpdate
{
    // In a puppet's space, y points down.
    private static readonly Matrix3x2 m_Flip = Matrix3x2.CreateScale(1, -1);

    private readonly BentPicture m_Bent = new();
    private readonly PictureBook m_Pictures = Stage.Current.Host.Pictures;

    /// <param name="figure">The name of the figure's folder in the art folder.</param>
    public PuppetView(string figure)
    {
        Puppet = new Puppet(PuppetModel.Load(m_Pictures.Folder, figure));
        Front = new FrontParts(this);
    }

    public Puppet Puppet { get; }
    public Node Front { get; }
    public Colour Tint { get; set; } = Colour.White;

    /// <summary>Returns where a named point of the figure is on the canvas.</summary>
    public Vector2 PointInWorld(string name) => ToWorld(Puppet.Point(name) * new Vector2(1, -1));

    public void Update() => Puppet.Step(Stage.Current.Time.Delta);

    protected internal override void Draw(Painter painter) => DrawParts(painter, Front.Parent is null ? null : false);

    private void DrawParts(Painter painter, bool? front)
    {
        for (var i = 0; i < Puppet.Slots.Length; i++)
        {
            var (slot, state) = (Puppet.Model.Slots[i], Puppet.Slots[i]);
            if (slot.IsFront != (front ?? slot.IsFront) || state.Alpha < 0.004f) continue;
            if (Puppet.PictureOf(state.Picture) is { } picture) DrawPart(painter, slot, state, picture);
        }
        painter.Transform = World;
    }

    private void DrawPart(Painter painter, PuppetSlot slot, PuppetSlotState state, PuppetPicture build)
    {
        var (picture, tint) = (m_Pictures[build.Name], Tint.Fade(state.Alpha));
        if (slot.Along.Length > 0)
        {
            painter.Transform = m_Flip * World;
            m_Bent.Update(slot, Puppet.Bones, state.Bend);
            m_Bent.Draw(painter, picture, build, tint);
            return;
        }
        painter.Transform = m_Flip * Puppet.Bones[slot.Bone] * m_Flip * World;
        painter.Draw(picture, new Box(new Vector2(-build.Pivot.X, build.Pivot.Y - picture.Size.Y), picture.Size), tint);
    }

    private sealed class FrontParts(PuppetView figure) : Node
    {
        protected internal override void Draw(Painter painter)
        {
            if (!figure.IsActiveInTree) return;
            var alpha = painter.Alpha;
            painter.Alpha *= figure.Alpha;
            figure.DrawParts(painter, front: true);
            (painter.Alpha, painter.Transform) = (alpha, World);
        }
    }
}
