using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// A row of options of which one is selected. A sheet of paper lies under the selected option, and glides to the next one while it takes on
/// that one's width. At first, the first option is selected.
/// </summary>
public sealed class OptionsSlider : Node, IKeepsState
{
    private const float GLIDE_SECONDS = 0.33f;
    private const float RIM = 6, MARGIN = 6;

    private static readonly TextLook m_TightChosen = TextLook.DarkBold with { Name = "TightChosen", Face = FontFace.Narrow };
    private static readonly TextLook m_Tight = TextLook.Faint with { Name = "Tight", Face = FontFace.Narrow };

    private readonly Frame m_SliderFill = new("ui/frame_sheet") { AnchorMin = Anchors.BottomLeft, AnchorMax = Anchors.TopLeft, Pivot = Anchors.Left };
    private readonly List<Option> m_Options = [];
    private int m_Placed;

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

    /// <summary>
    /// Raised with the index of the new option when another one is selected, unless <see cref="SetAsSelected"/> is told not to.
    /// </summary>
    public event Action<int>? OnSelectedSliderOptionIndexChanged;

    public int SelectedIndex { get; private set; }

    /// <summary>The type size of the options.</summary>
    public float Type
    {
        init
        {
            foreach (var option in m_Options) option.Label.Type = value;
            Place(animated: false);
        }
    }

    /// <summary>Selects an option. If the index is too low or too high, selects the first or the last option.</summary>
    public void SetAsSelected(int index, bool animated = true, bool invokeOptionChangedEvents = true)
    {
        index = Math.Clamp(index, 0, m_Options.Count - 1);
        if (index == SelectedIndex) return;
        SelectedIndex = index;
        Place(animated);
        if (invokeOptionChangedEvents) OnSelectedSliderOptionIndexChanged.Raise(index);
    }

    void IKeepsState.Succeed(Node before) => SetAsSelected(((OptionsSlider)before).SelectedIndex, animated: false);

    /// <summary>Shows or hides an option. The visible options share the whole width. The selected option stays the same.</summary>
    public void SetOptionEnabled(int index, bool enabled)
    {
        m_Options[index].Active = enabled;
        Place(animated: false);
    }

    protected override bool Arranges => true;

    /// <summary>Lays the options out again when the language has changed.</summary>
    protected override void Arrange()
    {
        if (m_Placed != Texts.Version) Place(animated: false);
    }

    private void Place(bool animated)
    {
        Option[] shown = [.. m_Options.Where(static option => option.Active)];
        var room = Size.X - 2 * RIM;
        Write(TextLook.DarkBold, TextLook.Faint);
        // If the options are too wide, a narrower font is used first. If that isn't enough, the texts wrap.
        if (shown.Sum(static option => option.Needs) > room) Write(m_TightChosen, m_Tight);
        Func<Option, float> needs = shown.Sum(static option => option.Needs) > room ? static option => option.NeedsAtLeast : static option => option.Needs;
        var needed = shown.Sum(needs);
        // If the longest option fits into an equal share of the width, all options are equally wide.
        var isTight = shown.Any(option => option.Needs > room / shown.Length);
        var at = RIM;
        foreach (var option in shown)
        {
            var width = isTight ? room * needs(option) / needed : room / shown.Length;
            (option.X, option.Size) = (at, new Vector2(width, 0));
            option.Label.MaxWidth = width - 2 * MARGIN;
            at += width;
        }
        var (place, size) = (m_Options[SelectedIndex].X, new Vector2(m_Options[SelectedIndex].Size.X, -2 * RIM));
        Tween.Kill(m_SliderFill);
        if (animated)
        {
            m_SliderFill.TweenX(place, GLIDE_SECONDS, Ease.InOutExpo);
            Tween.To(m_SliderFill, static fill => fill.Size, static (fill, now) => fill.Size = now, size, GLIDE_SECONDS, Ease.InOutExpo);
        }
        else
        {
            (m_SliderFill.X, m_SliderFill.Size) = (place, size);
        }
        m_Placed = Texts.Version;
    }

    private void Write(TextLook chosen, TextLook others)
    {
        foreach (var (i, option) in m_Options.Index()) (option.Label.Look, option.IsSilent) = i == SelectedIndex ? (chosen, true) : (others, false);
    }

    private sealed class Option : Pressable
    {
        private readonly Action m_Press;

        public Option(Text text, Action press)
        {
            m_Press = press;
            Add(Label = new Label(text, TextLook.Faint, 26) { Wraps = true, PrefersOneLine = true, LineHeight = 1 });
        }

        public Label Label { get; }

        /// <summary>The width of the text in one line.</summary>
        public float Needs => WidthOf(Label.Shown);

        /// <summary>The width of the longest word, for text that wraps.</summary>
        public float NeedsAtLeast => Label.Shown.Split(' ').Max(WidthOf);

        private float WidthOf(string words) => Stage.Current.Host.Measure(words, Label.Look.Face) * Label.Type + 2 * MARGIN;

        protected override void OnPress() => m_Press();
    }
}
