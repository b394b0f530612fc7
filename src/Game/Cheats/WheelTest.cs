using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Wheels;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Cheats;

/// <summary>Spins the daily wheel from one chosen slice to another, in either direction. Nothing is won.</summary>
public sealed class WheelTest : BasePopup
{
    private SpinningWheelView? m_Wheel;
    private TextField? m_From, m_To;
    private OptionsSlider? m_Direction;
    private int m_Count;

    public override float Dims => 0;

    protected override Node Build()
    {
        if (!CheatPopup.IsAllowed || SpinningWheelManager.Instance.DailySpinningWheelItem is not { } wheel) return new Node();
        m_Count = wheel.Config.Slices.Count;
        m_Wheel = new SpinningWheelView(wheel) { Scale = new Vector2(0.7f), X = -250 };
        m_From = new TextField("From slice", static _ => { }, 24) { Name = "FromSlice", Size = new Vector2(300, 64), Position = new Vector2(350, 160) };
        m_To = new TextField("To slice", static _ => { }, 24) { Name = "ToSlice", Size = new Vector2(300, 64), Position = new Vector2(350, 80) };
        m_Direction = new OptionsSlider(300, "Left", "Right") { Position = new Vector2(350, -10) };
        m_Direction.SetAsSelected(1, animated: false, invokeOptionChangedEvents: false);
        return new Frame("ui/frame_panel")
        {
            Name = "WheelTest",
            Size = new Vector2(1160, 800),
            MeetsPointer = true,
            Content =
            {
                m_Wheel,
                m_From,
                m_To,
                m_Direction,
                new Button("ui/btn_orange_small", "Spin", Spin, 28) { Name = "SpinTest", Size = new Vector2(300, 80), Position = new Vector2(350, -110) },
                new CloseButton(Hide, 76) { Anchor = Anchors.TopRight, Position = new Vector2(-20, -10) },
            },
        };
    }

    /// <summary>
    /// Spins the wheel. Without a valid first slice, the wheel starts from its current position. Without a valid last slice, it stops at
    /// slice 0.
    /// </summary>
    private void Spin() => m_Wheel?.Spin(SliceIn(m_To) ?? 0, SliceIn(m_From), m_Direction?.SelectedIndex == 0 ? -1 : 1);

    private int? SliceIn(TextField? field) =>
        int.TryParse(field?.Value, CultureInfo.InvariantCulture, out var slice) && slice >= 0 && slice < m_Count ? slice : null;
}
