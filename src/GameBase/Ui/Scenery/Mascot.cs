using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Puppets;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// A character who follows the pointer with his eyes and cheers when he is pressed. The node's position is where he stands.
/// </summary>
public sealed class Mascot : Node, IUpdate, IPress
{
    private const float REACH = 0.175f, FROM_RIGHT = 755;
    private const float TURN_SECONDS = 0.2f;
    private const float LEAST_REST = 25, MOST_REST = 50;

    /// <summary>If the pointer is at least this far from the mascot's eyes, the eyes are turned as far as they go.</summary>
    private const float FAR = 700;

    private readonly PuppetView m_View;
    private readonly Vector2 m_Body;
    private Vector2 m_Look;
    private float m_Rest;

    /// <param name="figure">The name of the folder with the character's pictures.</param>
    /// <param name="body">Width and height of the area that can be pressed, in the pixels of the character's pictures.</param>
    public Mascot(string figure, Vector2 body)
    {
        (Name, m_Body, MeetsPointer) = (figure, body, true);
        Add(m_View = new PuppetView(figure));
        Play("idle");
    }

    /// <summary>The mascot's paws, which must be drawn in front of the thing that he leans on.</summary>
    public Node Front => m_View.Front;

    /// <summary>An animation that the mascot plays now and then while nobody presses him. Null for none.</summary>
    public string? Pastime { private get; init; }

    /// <summary>Plays an animation once, and then goes back to "idle".</summary>
    public void Play(string animation)
    {
        m_Rest = float.Lerp(LEAST_REST, MOST_REST, Random.Shared.NextSingle());
        m_View.Puppet.Play(animation, loop: animation == "idle");
        if (animation != "idle") m_View.Puppet.Queue("idle");
    }

    /// <param name="outfit">One of the character's skins.</param>
    public void Dress(string outfit) => m_View.Puppet.Dress(outfit);

    /// <summary>Lets the mascot slide in from the right to his place.</summary>
    public void SlideIn()
    {
        var place = X;
        X += FROM_RIGHT;
        this.TweenX(place, 0.5f, Ease.OutExpo);
    }

    public override bool Covers(Vector2 local) => MathF.Abs(local.X) < m_Body.X / 2 && local.Y > 0 && local.Y < m_Body.Y;

    public void Update()
    {
        if (Pastime is not null && (m_Rest -= Stage.Current.Time.RealDelta) < 0) Play(Pastime);
        // If the pointer is outside the window, the mascot looks at the middle of the screen.
        var place = Stage.Current.Pointer.Place;
        var way = ToLocal(Stage.Current.Root.Box.Contains(place) ? place : Vector2.Zero) - m_Body with { X = 0 } * 0.7f;
        var aim = new Vector2(Math.Clamp(way.X / FAR, -1, 1), Math.Clamp(-way.Y / FAR, 0, 1)) * REACH;
        m_Look = Vector2.Lerp(aim, m_Look, MathF.Exp(-Stage.Current.Time.RealDelta / TURN_SECONDS));
        (m_View.Puppet["side"], m_View.Puppet["down"]) = (m_Look.X, m_Look.Y);
    }

    void IPress.Click(in PointerEvent at) => Play("cheer");
}
