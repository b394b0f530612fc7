using System.Numerics;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Puppets;

namespace Quillfern.Game.Poker.View;

/// <summary>The dealer: what she does with hands and face, and where she looks.</summary>
public sealed class GamesDealerView
{
    private const float SCALE = 0.78f;
    private const float MOST = 0.175f;
    private const float EYES = 305.1f;

    public GamesDealerView()
    {
        View = new PuppetView("dealer") { Scale = new Vector2(SCALE) };
        foreach (var idle in (string[])["idle_body", "idle_head", "idle_accessoires"]) View.Puppet.Play(idle);
    }

    /// <summary>Stands behind the rail; its front goes before it.</summary>
    public PuppetView View { get; }

    /// <summary>Where cards start and end, on the canvas.</summary>
    public Vector2 Hand => View.PointInWorld("hand");

    private Vector2 Looking
    {
        get => new(View.Puppet["side"], View.Puppet["down"]);
        set => (View.Puppet["side"], View.Puppet["down"]) = (value.X, value.Y);
    }

    /// <summary>Turns her face to a point, counted from the table's middle. The middle itself is straight ahead.</summary>
    public void LookAt(Vector2 place, float seconds = 0.2f)
    {
        var to = place == Vector2.Zero ? Vector2.Zero : new Vector2(Math.Clamp(place.X, -MOST, MOST), Math.Clamp(EYES - place.Y, 0, MOST));
        Tween.To(this, static dealer => dealer.Looking, static (dealer, at) => dealer.Looking = at, to, seconds, Ease.InOutCubic).Replacing();
    }

    /// <summary>One movement after the other, then back to rest.</summary>
    public void Play(params ReadOnlySpan<string> movements)
    {
        for (var i = 0; i < movements.Length; i++)
        {
            if (i == 0) View.Puppet.Play(movements[i]);
            else View.Puppet.Queue(movements[i]);
        }
        View.Puppet.Queue("idle_body");
    }
}
