using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// The evening outside, behind the start screen, the loading screen and the lobby. It fills the window; fireflies drift and ferns sway.
/// </summary>
public sealed class Backdrop : Node, IUpdate
{
    private const float SWAY = 0.6f;

    private readonly HoledPicture m_Background;
    private readonly Clouds m_Clouds = new() { Stretch = 0 };
    private readonly EveningLights m_Lights = new() { Stretch = 0 };
    private readonly Fireflies m_Flies = new() { Stretch = 0 };

    /// <summary>Clouds, lights and fireflies, which fade together.</summary>
    private readonly Node m_Air;
    private readonly Image m_Left = new() { Anchor = Anchors.BottomLeft };
    private readonly Image m_Right = new() { Anchor = Anchors.BottomRight, Scale = new Vector2(-1, 1) };

    public Backdrop(StartScreenVisual? visual = null)
    {
        Stretch = 0;
        visual ??= StartScreenVisual.Default;
        m_Background = new HoledPicture { Picture = Stage.Current.Host.Pictures[visual.Background], Stretch = 0 };
        m_Air = new Node { Stretch = 0, Content = { m_Clouds, m_Lights, m_Flies } };
        Visual = visual;
        Add(m_Background);
        Add(m_Air);
        Add(m_Left);
        Add(m_Right);
    }

    public StartScreenVisual Visual
    {
        get;
        set
        {
            field = value;
            m_Background.Picture = Stage.Current.Host.Pictures[value.Background];
            m_Clouds.Active = m_Lights.Active = value.IsVillage;
            foreach (var corner in (ReadOnlySpan<Image>)[m_Left, m_Right])
            {
                corner.Show(value.Overlay);
                corner.Pivot = value.Corner;
            }
        }
    }

    /// <summary>The colours of the fireflies, from the smallest to the largest ones. If empty, they have their usual colour.</summary>
    public IReadOnlyList<Colour> FireflyColours
    {
        init
        {
            if (value.Count > 0) m_Flies.Lights = value;
        }
    }

    /// <summary>How dark the scenery is, 0 to 1.</summary>
    public float Shade
    {
        get;
        set
        {
            field = value;
            var light = (byte)(255 * (1 - value));
            m_Background.Tint = m_Clouds.Tint = m_Left.Tint = m_Right.Tint = new Colour(light, light, light);
        }
    }

    /// <summary>How far the background is enlarged; 1 is its normal size.</summary>
    public float Zoom { get => m_Background.Zoom; set => m_Background.Zoom = value; }

    public void Update()
    {
        var time = (float)(Stage.Current.Time.Real % 3600);
        m_Left.Rotation = SWAY * MathF.Sin(time * 0.8f);
        m_Right.Rotation = SWAY * MathF.Sin(time * 0.7f + 1);
    }

    /// <summary>Opens a round hole through which the player sees what is behind.</summary>
    public void SetHole(Vector2 centre, float radius) => (m_Background.HoleCentre, m_Background.HoleRadius) = (centre, radius);

    /// <summary>Moves the plants in the corners aside, as if somebody were stepping through them.</summary>
    public void Part(float seconds, Ease ease)
    {
        m_Air.TweenAlpha(0, seconds, Ease.Linear);
        foreach (var (corner, side) in (ReadOnlySpan<(Image, int)>)[(m_Left, -1), (m_Right, 1)])
        {
            corner.TweenAlpha(0, seconds, ease);
            corner.TweenX(side * corner.Width, seconds, ease);
        }
    }

    /// <summary>Brings the backdrop back to its initial state.</summary>
    public void Close()
    {
        SetHole(Vector2.Zero, 0);
        Zoom = 1;
        foreach (var part in (ReadOnlySpan<Node>)[m_Air, m_Left, m_Right])
        {
            Tween.Kill(part);
            (part.Alpha, part.X) = (1, 0);
        }
    }
}
