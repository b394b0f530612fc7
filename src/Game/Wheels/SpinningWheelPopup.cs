using Quillfern.Engine;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Hints;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Wheels;

/// <summary>A wheel at the fair, over the whole window. It can be left whenever it doesn't turn.</summary>
public sealed class SpinningWheelPopup : BasePopup<SpinningWheelItem>, IIntroduced
{
    /// <summary>The daily wheel, and the one into which it has turned.</summary>
    private readonly List<SpinningWheelStage> m_Stages = [];

    public override bool AnimateMenu => false;
    public override bool FullScreenPopup => true;
    public TipId? Introduction => Arguments.IsDaily ? TipId.DailySpinningWheelIntroduction : null;

    protected override Node Build()
    {
        m_Stages.Clear();
        return SetUp(Arguments);
    }

    /// <summary>What is being played is seen to its end.</summary>
    public override bool Dismiss()
    {
        if (m_Stages.LastOrDefault() is { IsPlaying: true } stage) stage.GoOn();
        else Hide();
        return true;
    }

    protected override void OnAppeared() => SoundManager.Instance.PlaySound(SoundNames.SPINNING_WHEEL_INTRO);

    protected override void OnHidden()
    {
        foreach (var stage in m_Stages) stage.Leave();
    }

    private SpinningWheelStage SetUp(SpinningWheelItem wheel)
    {
        var stage = new SpinningWheelStage(wheel, Hide, seen => GoOn(wheel, seen));
        m_Stages.Add(stage);
        return stage;
    }

    /// <summary>After its free turn the daily wheel becomes a golden one, which ends the visit.</summary>
    private void GoOn(SpinningWheelItem wheel, SpinningWheelStage seen)
    {
        if (wheel.IsConversion) Hide();
        else if (wheel.IsDaily && SpinningWheelManager.Instance.ConversionSpinningWheelItem is { } golden)
        {
            var stage = SetUp(golden);
            seen.Add(stage);
            stage.TurnGolden();
        }
    }
}
