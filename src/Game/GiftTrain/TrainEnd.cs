using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.GiftTrain;

/// <summary>Says that no more gifts come today.</summary>
internal sealed class TrainEnd : Node
{
    private const float FADE_SECONDS = 0.2f, SPRING_SECONDS = 0.33f, SMALL = 0.6f;

    private readonly Label m_Title = new("", TextLook.Title, 60) { Name = "TrainEnd", Y = 196, MaxWidth = 1400 };
    private readonly Label m_Subtitle = new(Text.Key("ROLLING_OFFERS_UNAVAILABLE_MESSAGE"), TextLook.Light, 36) { Y = 124, MaxWidth = 1400 };

    public TrainEnd()
    {
        Add(m_Title);
        Add(m_Subtitle);
    }

    /// <param name="hasLeft">Whether the train has left before everything was taken.</param>
    /// <param name="rest">The wagons that leave with the train.</param>
    public void Show(bool hasLeft, IEnumerable<Wagon> rest)
    {
        if (Active) return;
        foreach (var wagon in rest) wagon.Active = false;
        m_Title.Text = Text.Key(hasLeft ? "TRAIN_HAS_LEFT" : "TRAIN_WAS_LAST");
        Active = true;
    }

    protected override void OnEnable()
    {
        Alpha = 0;
        this.TweenAlpha(1, FADE_SECONDS, Ease.Linear);
        foreach (var (i, line) in (ReadOnlySpan<(int, Label)>)[(0, m_Title), (1, m_Subtitle)])
        {
            (line.Scale, line.Alpha) = (new Vector2(SMALL), 0);
            line.TweenScale(1, SPRING_SECONDS, Ease.OutExpo).Delay(0.025f * i);
            line.TweenAlpha(1, 0.1f, Ease.Linear).Delay(0.025f * i);
        }
    }
}
