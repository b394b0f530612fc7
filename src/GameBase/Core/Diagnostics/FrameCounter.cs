using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Core.Diagnostics;

/// <summary>Shows the frames per second in the lower left corner, for developers, and how many there should be at present.</summary>
public sealed class FrameCounter : Singleton<FrameCounter>, IUpdate
{
    private const float SECONDS = 0.5f;

    private readonly Label m_Text = new("", TextLook.Light, 24)
    { Name = "FrameCounter", Anchor = Anchors.BottomLeft, Position = new Vector2(10, 10), Layer = new Layer(1000), Active = false };

    private int m_Frames;
    private double m_Since;

    public bool IsShown { get => m_Text.Active; set => m_Text.Active = value; }

    public void Update()
    {
        if (!IsShown) return;
        m_Frames++;
        var now = Stage.Current.Time.Real;
        if (now - m_Since < SECONDS) return;
        var target = Stage.FRAMES_PER_SECOND / (1 + Stage.Current.SpareFrames);
        m_Text.Text = string.Create(CultureInfo.InvariantCulture, $"{m_Frames / (now - m_Since):0}   target: {target}");
        (m_Frames, m_Since) = (0, now);
    }

    protected override void OnCreate() => Stage.Current.Root.Add(m_Text);
}
