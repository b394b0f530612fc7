using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Puppets;

namespace Quillfern.Game.Ui;

/// <summary>A host who follows the pointer with his eyes and is pleased when he is pressed. The node is where he stands.</summary>
public sealed class Mascot : Node, IUpdate, IPress
{
    private const float REACH = 0.175f;
    private const float TURN_SECONDS = 0.2f;
    private const float LEAST_REST = 25, MOST_REST = 50;

    /// <summary>From the pointer to the eyes, at which they look as far aside as they can.</summary>
    private const float FAR = 700;

    private readonly PuppetView m_View;
    private readonly Vector2 m_Body;
    private Vector2 m_Look;
    private float m_Rest;

    /// <param name="figure">Its folder in the art.</param>
    /// <param name="body">Width and height of what can be pressed, in the figure's own pixels.</param>
    public Mascot(string figure, Vector2 body)
    {
        (Name, m_Body, MeetsPointer) = (figure, body, true);
        Add(m_View = new PuppetView(figure));
        Play("idle");
    }

    /// <summary>The mascot's paws, to be put over whatever they lie on.</summary>
    public Node Front => m_View.Front;

    /// <summary>What the mascot does now and then while nobody wants anything of him.</summary>
    public string? Pastime { private get; init; }

    /// <summary>Does something once and listens again.</summary>
    public void Play(string animation)
    {
        m_Rest = float.Lerp(LEAST_REST, MOST_REST, Random.Shared.NextSingle());
        m_View.Puppet.Play(animation, loop: animation == "idle");
        if (animation != "idle") m_View.Puppet.Queue("idle");
    }

    public override bool Covers(Vector2 local) => MathF.Abs(local.X) < m_Body.X / 2 && local.Y > 0 && local.Y < m_Body.Y;

    public void Update()
    {
        if (Pastime is not null && (m_Rest -= Stage.Current.Time.RealDelta) < 0) Play(Pastime);
        // With no pointer in the window the middle is where things happen.
        var place = Stage.Current.Pointer.Place;
        var way = ToLocal(Stage.Current.Root.Box.Contains(place) ? place : Vector2.Zero) - m_Body with { X = 0 } * 0.7f;
        var aim = new Vector2(Math.Clamp(way.X / FAR, -1, 1), Math.Clamp(-way.Y / FAR, 0, 1)) * REACH;
        m_Look = Vector2.Lerp(aim, m_Look, MathF.Exp(-Stage.Current.Time.RealDelta / TURN_SECONDS));
        (m_View.Puppet["side"], m_View.Puppet["down"]) = (m_Look.X, m_Look.Y);
    }

    void IPress.Click(in PointerEvent at) => Play("cheer");
}
