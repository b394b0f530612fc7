using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Vault;

/// <summary>
/// The vault's brass door. The player turns its handle, which opens the three circles of the lock one after the other. Then the door swings
/// aside.
/// </summary>
internal sealed class VaultDoor : Node
{
    private const float CLOSE_SECONDS = 0.25f, OPEN_SECONDS = 0.35f;
    private const float HINGE = -370;

    /// <summary>Seconds for each circle when the handle turns by itself.</summary>
    private const float SECONDS_A_CIRCLE = 1;

    private readonly Image[] m_Circles = [new("vault/circle_1"), new("vault/circle_2"), new("vault/circle_3")];
    private readonly Image m_Handle = new("vault/handle");
    private readonly Image m_MarkGlow = new("fx/glow", 260) { Active = false, Y = 284, Light = true, Tint = "#FFB84AB0" };
    private readonly Image m_Arrows = new("vault/arrows") { Active = false };
    private readonly Node m_Door, m_Inside;
    private readonly Image m_Glow = new("fx/rays", 1500) { Active = false, Light = true };
    private readonly Image m_Garland = new();
    private readonly Lamp[] m_Lamps = [new(-13), new(0), new(13)];
    private readonly VaultLock m_Lock = new();
    private float m_PointerAt;

    public VaultDoor()
    {
        m_Inside = new Node { Active = false, Content = { new Image("vault/inside"), new Image("fx/glow", 1500) { Light = true, Tint = "#FFB84A70" } } };
        m_Door = new Node
        {
            X = HINGE,
            Content =
            {
                new Node
                {
                    X = -HINGE,
                    Content = { new Image("vault/door"), m_Circles[0], m_Circles[1], m_Circles[2], m_Handle, m_MarkGlow, m_Arrows },
                },
            },
        };
        Add([m_Glow, m_Inside, m_Door, new Image("vault/frame"), m_Garland, .. m_Lamps]);
        Hold = new Node
        {
            Name = "VaultHandle",
            Size = new Vector2(620),
            Active = false,
            With = { new PointerEvents { DragBegan = Grasp, Dragged = TurnTo, DragEnded = _ => m_Arrows.Active = Hold!.Active } },
        };
        Add(Hold);
        Show();
    }

    /// <summary>Called with the number of open circles when one more has opened.</summary>
    public Action<int>? Opened { get; set; }

    /// <summary>Called when the player takes hold of the handle.</summary>
    public Action? Grasped { get; set; }

    /// <summary>The area where the player can take hold of the handle.</summary>
    private Node Hold { get; }

    public void Wear(VaultVisuals look)
    {
        m_Glow.Active = look.Glow is not null;
        m_Glow.Tint = look.Glow ?? default;
        m_Garland.Picture = look.Adornment is { } name ? Stage.Current.Host.Pictures[name + "_frame"] : null;
    }

    /// <summary>Lets the player turn the handle.</summary>
    public void Unlock()
    {
        Hold.Active = m_Arrows.Active = true;
        m_Arrows.Alpha = 1;
        m_Arrows.TweenAlpha(0.45f, 0.6f, Ease.InOutQuad).Forever(Rounds.Yoyo);
    }

    /// <summary>Turns the handle until all circles are open, for a player who doesn't want to do it.</summary>
    public void TurnByItself()
    {
        LetGo();
        var (before, left) = (0f, VaultLock.CIRCLES - m_Lock.Open);
        Tween.Between(0f, left * 360f, left * SECONDS_A_CIRCLE, turned =>
        {
            Turn(turned - before);
            before = turned;
        }).Of(this);
    }

    /// <summary>Swings the door aside, so that light floods out.</summary>
    public void Swing()
    {
        LetGo();
        SoundManager.Instance.PlaySound(SoundNames.VAULT_DOOR_OPENING);
        m_Inside.Active = true;
        m_Door.TweenScale(new Vector2(0.18f, 1), CLOSE_SECONDS, Ease.InQuad).OnComplete(() =>
        {
            SoundManager.Instance.PlaySound(SoundNames.VAULT_DOOR_EXPLOSION);
            m_Door.Active = false;
            var open = new Image("vault/door_open") { Pivot = Anchors.Right, X = HINGE + 50, Scale = new Vector2(0.4f, 1) };
            Add(open);
            open.TweenScale(1, OPEN_SECONDS, Ease.OutBack);
            Add(Celebration.Burst(new Vector2(500, 200)));
        });
    }

    private static float AngleOf(Vector2 place) => MathF.Atan2(place.Y, place.X) * 180 / MathF.PI;

    private void LetGo()
    {
        Tween.Kill(m_Arrows);
        Hold.Active = m_Arrows.Active = false;
    }

    private void Grasp(PointerEvent at)
    {
        m_PointerAt = AngleOf(ToLocal(at.Place));
        m_Arrows.Active = false;
        Grasped?.Invoke();
    }

    private void TurnTo(PointerEvent at)
    {
        var angle = AngleOf(ToLocal(at.Place));
        Turn(-MathF.IEEERemainder(angle - m_PointerAt, 360));
        m_PointerAt = angle;
    }

    /// <param name="degrees">The angle in degrees, clockwise.</param>
    private void Turn(float degrees)
    {
        var before = m_Lock.Open;
        m_Handle.Rotation -= degrees;
        m_Lock.Turn(degrees);
        Show();
        for (var open = before + 1; open <= m_Lock.Open; open++) Click(open);
    }

    private void Click(int open)
    {
        SoundManager.Instance.PlaySound(SoundNames.CHEST_UNLOCK);
        m_Door.TweenShake(4, HINGE, 0.3f, 3);
        m_MarkGlow.Active = true;
        m_MarkGlow.Alpha = 1;
        m_MarkGlow.TweenAlpha(0.4f, 0.8f).Replacing();
        Opened?.Invoke(open);
    }

    private void Show()
    {
        for (var i = 0; i < VaultLock.CIRCLES; i++)
        {
            m_Circles[i].Rotation = -m_Lock.MarkOf(i);
            m_Lamps[i].IsLit = i < m_Lock.Open;
        }
    }

    /// <summary>A lamp above the door, which lights up when one of the lock's circles has opened.</summary>
    private sealed class Lamp : Node
    {
        private const float RADIUS = 400;

        private readonly Image m_Glow = new("fx/glow", 190) { Y = RADIUS, Light = true, Tint = "#FFB84AC0" };
        private readonly Image m_Bulb;

        public Lamp(float at)
        {
            m_Bulb = new Image("wheel/bulb_lit", 68) { Y = RADIUS, Rotation = at };
            Rotation = -at;
            Add(m_Glow, new Image("wheel/bulb", 68) { Y = RADIUS, Rotation = at }, m_Bulb);
        }

        public bool IsLit { set => m_Glow.Active = m_Bulb.Active = value; }
    }
}
