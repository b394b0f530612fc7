using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Ui;

/// <summary>A strip of options of which one is chosen; a sheet of paper glides under it. At first the first one is.</summary>
public sealed class OptionsSlider : Node
{
    private const float GLIDE_SECONDS = 0.33f;
    private const float RIM = 6;

    private readonly Frame m_SliderFill = new("ui/frame_sheet") { AnchorMin = Anchors.BottomLeft, AnchorMax = Anchors.TopLeft, Pivot = Anchors.Left };
    private readonly List<Option> m_Options = [];

    public OptionsSlider(float width, params ReadOnlySpan<Text> options)
    {
        Size = new Vector2(width, 68);
        Add(new Frame("ui/frame_well") { Stretch = 0 });
        Add(m_SliderFill);
        foreach (var text in options)
        {
            var index = m_Options.Count;
            var option = new Option(text, () => SetAsSelected(index)) { AnchorMin = Anchors.BottomLeft, AnchorMax = Anchors.TopLeft, Pivot = Anchors.Left };
            m_Options.Add(option);
            Add(option);
        }
        Place(animated: false);
    }

    /// <summary>Called with the index of the option that was chosen, not when it is chosen again.</summary>
    public event Action<int>? OnSelectedSliderOptionIndexChanged;

    public int SelectedIndex { get; private set; }

    /// <summary>An index beyond the ends chooses the option at that end.</summary>
    public void SetAsSelected(int index, bool animated = true, bool invokeOptionChangedEvents = true)
    {
        index = Math.Clamp(index, 0, m_Options.Count - 1);
        if (index == SelectedIndex) return;
        SelectedIndex = index;
        Place(animated);
        if (invokeOptionChangedEvents) OnSelectedSliderOptionIndexChanged?.Invoke(index);
    }

    /// <summary>Shows or hides an option; the others share its room. What is chosen stays chosen.</summary>
    public void SetOptionEnabled(int index, bool enabled)
    {
        m_Options[index].Active = enabled;
        Place(animated: false);
    }

    private void Place(bool animated)
    {
        var width = (Size.X - 2 * RIM) / Math.Max(1, m_Options.Count(static option => option.Active));
        var at = RIM;
        for (var i = 0; i < m_Options.Count; i++)
        {
            var option = m_Options[i];
            option.Label.Look = i == SelectedIndex ? TextLook.DarkBold : TextLook.Faint;
            if (!option.Active) continue;
            (option.X, option.Size) = (at, new Vector2(width, 0));
            option.Label.MaxWidth = width - 24;
            at += width;
        }
        var chosen = m_Options[SelectedIndex].X;
        m_SliderFill.Size = new Vector2(width, -2 * RIM);
        Tween.Kill(m_SliderFill);
        if (animated) m_SliderFill.TweenX(chosen, GLIDE_SECONDS, Ease.InOutExpo);
        else m_SliderFill.X = chosen;
    }

    private sealed class Option : Pressable
    {
        private readonly Action m_Press;

        public Option(Text text, Action press)
        {
            m_Press = press;
            Add(Label = new Label(text, TextLook.Faint, 26));
        }

        public Label Label { get; }
        protected override void OnPress() => m_Press();
    }
}
