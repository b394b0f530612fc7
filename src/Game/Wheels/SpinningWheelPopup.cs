using Quillfern.Engine;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Wheels;

/// <summary>A wheel at the fair, over the whole window. It can be left whenever it doesn't turn.</summary>
public sealed class SpinningWheelPopup : BasePopup<SpinningWheelItem>
{
    private SpinningWheelStage? m_Stage;

    public override bool AnimateMenu => false;
    public override bool FullScreenPopup => true;

    protected override Node Build() => m_Stage = new SpinningWheelStage(Arguments, Hide);

    /// <summary>What is being played is seen to its end.</summary>
    public override bool Dismiss()
    {
        if (m_Stage is { IsPlaying: true }) m_Stage.GoOn();
        else Hide();
        return true;
    }

    protected override void OnAppeared() => SoundManager.Instance.PlaySound(SoundNames.SPINNING_WHEEL_INTRO);

    protected override void OnHidden() => m_Stage?.Leave();
}
