using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine;

/// <summary>
/// A node that is drawn in perspective, with everything in it: the corners of its box appear at four points of the parent's space. Texts,
/// frames, bars and presses work as in any other node. <see cref="Node.Clips"/>, nodes with a layer of their own, and controls that need
/// the pointer's exact place, such as sliders, don't work.
/// </summary>
public class Leaning : Node
{
    public Vector2 UpperLeft { get; set; }
    public Vector2 UpperRight { get; set; }
    public Vector2 LowerRight { get; set; }
    public Vector2 LowerLeft { get; set; }

    internal Slant Slant
    {
        get
        {
            var outer = Parent?.World ?? Matrix3x2.Identity;
            return Slant.Between(Box.In(World), Vector2.Transform(UpperLeft, outer), Vector2.Transform(UpperRight, outer),
                Vector2.Transform(LowerRight, outer), Vector2.Transform(LowerLeft, outer));
        }
    }
}
