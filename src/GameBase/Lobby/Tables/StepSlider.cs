using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;

namespace Quillfern.GameBase.Lobby.Tables;

/// <summary>A slider over a row of places, with a button at each end to move by one.</summary>
public sealed class StepSlider : Node
{
    private const float BESIDE = 92;
    private const float OVERHANG = 40;

    private readonly Slider m_Slider;
    private readonly RoundButton m_Minus, m_Plus;
    private readonly Node m_Marks = new() { Y = -32 };

    /// <param name="width">The distance from the first place to the last.</param>
    /// <param name="last">The number of the last place; the first is 0.</param>
    /// <param name="place">The place at which the slider starts.</param>
    /// <param name="changed">Called with the new place whenever it changes.</param>
    /// <param name="showsPlaces">Whether each place is marked by a dot. The track then extends a little beyond the first and the last
    /// one.</param>
    public StepSlider(float width, int last, int place, Action<int> changed, bool showsPlaces = false)
    {
        var track = new Vector2(width + (showsPlaces ? 2 * OVERHANG : 0), 32);
        Size = new Vector2(width, 104);
        m_Slider = new Slider(0, last, place) { Name = "Slider", Size = track, Overhang = showsPlaces ? OVERHANG : 0, ShowsSteps = showsPlaces };
        // After a press, the arrow keys move the slider on.
        m_Slider.AddComponent(new PointerEvents { Pressed = _ => Stage.Current.Keyboard.Focus(m_Slider) });
        m_Minus = new RoundButton("ui/btn_round_blue", "icons/minus", () => m_Slider.Value--) { Name = "MinusButton", X = -track.X / 2 - BESIDE };
        m_Plus = new RoundButton("ui/btn_round_blue", "icons/plus", () => m_Slider.Value++) { Name = "PlusButton", X = track.X / 2 + BESIDE };
        m_Slider.Changed += to =>
        {
            SoundManager.Instance.PlaySound(SoundNames.TICK);
            ShowEnds();
            changed((int)to);
        };
        Add(m_Slider);
        Add(m_Minus);
        Add(m_Plus);
        Add(m_Marks);
        ShowEnds();
    }

    /// <summary>A name for the list of places. If the slider is drawn again with another list, it doesn't return to where it was.</summary>
    public string PlacesOf { init => m_Slider.Name = value; }

    public int Place => (int)m_Slider.Value;

    /// <summary>The last place that the player can afford. Places beyond it are grey, but can be chosen.</summary>
    public int Reach { get => (int)Math.Min(m_Slider.Reach, m_Slider.Most); set { m_Slider.Reach = value; ShowReach(); } }

    /// <summary>Returns the position of a place, relative to the slider's middle.</summary>
    public float XOf(int place) => m_Slider.Most > 0 ? (m_Slider.Size.X - 2 * m_Slider.Overhang) * (float)(place / m_Slider.Most - 0.5) : 0;

    private void ShowEnds()
    {
        m_Minus.Interactable = m_Slider.Value > 0;
        m_Plus.Interactable = m_Slider.Value < m_Slider.Most;
    }

    /// <summary>Adds small marks under the places.</summary>
    public void Mark()
    {
        for (var place = 0; place <= m_Slider.Most; place++) m_Marks.Add(new Shade((Colour)"#C9A56C") { Size = new Vector2(4, 12), X = XOf(place) });
        ShowReach();
    }

    private void ShowReach()
    {
        for (var place = 0; place < m_Marks.Children.Count; place++) m_Marks.Children[place].Grey = place > Reach ? 1 : 0;
    }
}
