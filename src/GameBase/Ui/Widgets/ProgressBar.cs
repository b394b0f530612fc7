using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>A bar that fills with colour, with a text such as "3 / 10".</summary>
public sealed class ProgressBar : Node
{
    private const float RIM = 4;
    private const float NARROWEST = 20;

    private readonly Frame m_Fill = new("ui/progress_fill_ember") { AnchorMin = Anchors.BottomLeft, AnchorMax = Anchors.TopLeft, Pivot = Anchors.Left };
    private readonly Shade m_Notch = new("#FFE3A0") { Name = "Notch", Active = false };
    private readonly Label m_Text = new("", TextLook.OnBar, 22) { Name = "Progress" };
    private Frame? m_Ahead;
    private float m_Part;
    private bool m_IsDone;

    public ProgressBar(float width = 520, float height = 30)
    {
        Size = new Vector2(width, height);
        m_Fill.X = RIM;
        Add(new Frame("ui/slider_track") { Stretch = 0 });
        Add(m_Fill);
        m_Notch.Size = new Vector2(5, height - 2 * RIM);
        Add(m_Notch);
        Add(m_Text);
        Show(0, false);
    }

    /// <summary>The picture of the filling while the bar isn't full.</summary>
    public string FillPicture { get; set; } = "ui/progress_fill_ember";

    /// <summary>The colour of the filling while the bar isn't full. For "ui/progress_fill_plain", which has none of its own.</summary>
    public Colour FillTint
    {
        private get;
        set
        {
            field = value;
            Show(m_Part, m_IsDone);
        }
    } = Colour.White;

    /// <summary>Whether amounts from 1,000 on are shortened to three digits, for narrow bars.</summary>
    public bool IsShort { get; init; }

    /// <summary>Whether the amounts are written on the bar.</summary>
    public bool ShowsText { get => m_Text.Active; set => m_Text.Active = value; }

    /// <summary>The progress at which the bar is empty, such as the last goal reached. The text isn't affected.</summary>
    public long From { private get; set; }

    /// <summary>Marks a position on the bar, such as a prize on the way, as a share of the whole (0 to 1). 0 for none.</summary>
    public float Notch
    {
        set
        {
            m_Notch.Active = value > 0;
            m_Notch.X = RIM + WidthAt(value) - Size.X / 2;
        }
    }

    /// <summary>A paler filling behind the first one, which runs ahead to where the bar is going (0 to 1).</summary>
    public float Ahead
    {
        set
        {
            if (m_Ahead is null)
                Insert(1, m_Ahead = new Frame(FillPicture)
                { AnchorMin = Anchors.BottomLeft, AnchorMax = Anchors.TopLeft, Pivot = Anchors.Left, X = RIM, Alpha = 0.5f });
            m_Ahead.Active = value > 0;
            m_Ahead.Picture = Stage.Current.Host.Pictures[FillPicture];
            m_Ahead.Size = new Vector2(WidthAt(Math.Min(1, value)), -2 * RIM);
        }
    }

    /// <summary>
    /// Shows the progress without animation. If <paramref name="maxProgress"/> is 0, any progress fills the bar, and the text contains only
    /// the progress.
    /// </summary>
    public void SetProgress(long progress, long maxProgress)
    {
        Tween.Kill(this);
        Show(progress == 0 ? 0 : PartOf(progress - From, maxProgress - From), progress >= maxProgress);
        m_Text.Text = TextOf(progress, maxProgress, IsShort);
    }

    /// <summary>Lets the bar grow from one amount to another. The text changes when the bar begins to grow.</summary>
    /// <param name="delay">Seconds until the bar begins to grow.</param>
    public void SetProgress(long previousProgress, long progress, long maxProgress, float delay = 0)
    {
        SetProgress(previousProgress, maxProgress);
        var isDone = progress >= maxProgress;
        Tween.To(this, static bar => bar.m_Part, (bar, part) => bar.Show(part, isDone), PartOf(progress - From, maxProgress - From), 0.25f, Ease.OutQuad)
            .Delay(delay).OnStart(() =>
            {
                m_Text.Text = TextOf(progress, maxProgress, IsShort);
                m_Text.TweenScale(1.2f, 0.05f, Ease.InQuad).OnComplete(() => m_Text.TweenScale(1, 0.2f, Ease.OutQuad));
            });
    }

    private void Show(float part, bool isDone)
    {
        (m_Part, m_IsDone) = (part, isDone);
        m_Fill.Active = part > 0;
        m_Fill.Tint = isDone ? Colour.White : FillTint;
        m_Fill.Picture = Stage.Current.Host.Pictures[isDone ? "ui/progress_fill_fern" : FillPicture];
        m_Fill.Size = new Vector2(WidthAt(part), -2 * RIM);
    }

    private float WidthAt(float part) => float.Lerp(NARROWEST, Size.X - 2 * RIM, part);

    private static float PartOf(long progress, long most) => most <= 0 ? 1 : Math.Clamp((float)((double)progress / most), 0, 1);

    /// <summary>Returns the text that the bar shows: "3 / 10", or only the progress if <paramref name="most"/> is 0.</summary>
    /// <param name="isShort">Whether amounts from 1,000 on are shortened to three digits.</param>
    public static Text TextOf(long progress, long most, bool isShort)
    {
        return Text.Marked(most <= 0 ? Written(progress) : $"{Written(progress)} / {Written(most)}");

        string Written(long amount) => Amounts.FormatNumber(amount, isShort ? 1_000 : long.MaxValue).Value;
    }
}
