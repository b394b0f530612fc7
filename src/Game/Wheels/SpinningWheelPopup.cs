using Quillfern.Engine;
using Quillfern.Game.Wheels.Shop;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Wheels;

/// <summary>
/// Shows prize wheels: the daily one in front of the place where the player is, the others at the fair. The player can't leave while a wheel
/// turns or a prize is shown.
/// </summary>
public sealed class SpinningWheelPopup : BasePopup<SpinningWheelItem>, IIntroduced, IInsidePlace
{
    /// <summary>
    /// How dark everything behind the daily wheel is. The player should still see where they are, but a lobby in snow must not compete with the
    /// wheel.
    /// </summary>
    public const float SHADE = 0.66f;

    private const float MUSIC_SECONDS = 0.33f;

    /// <summary>The wheels of this visit. Each one covers the one before it.</summary>
    private readonly List<SpinningWheelStage> m_Stages = [];
    private bool m_HadTheme;

    public override PopupKind Kind => PopupKind.Screen;
    public override float Dims => SHADE;
    public override bool ShowsPurse => m_Stages is [.., { ShowsPrize: true }];
    public override bool ShowsBoardMoney => ShowsPurse;

    public TipId? Introduction => Arguments.IsDaily && !SpinningWheelManager.Instance.HasDoneFirstSpin ? TipId.DailySpinningWheelIntroduction : null;
    public HudPlace Inside => HudPlace.Wheel;

    /// <summary>Whether this is the daily wheel, and its free turn is due.</summary>
    internal bool HasFreeTurn => Arguments.IsDaily && SpinningWheelManager.Instance.IsDailySpinnerActive;

    protected override Node Build()
    {
        // The popup may be open already, for another wheel.
        LeaveStages();
        return SetUp(Arguments);
    }

    /// <summary>From the request for a spin until the prize has been shown, Escape only speeds up the show. Otherwise it closes the popup.</summary>
    public override bool Dismiss()
    {
        if (m_Stages.LastOrDefault() is { IsLocked: true } stage) stage.GoOn();
        else Hide();
        return true;
    }

    protected override void ReadOn()
    {
        if (m_Stages.LastOrDefault() is { IsLocked: true } stage) stage.GoOn();
    }

    /// <summary>Lets another wheel fade in over the present one.</summary>
    internal SpinningWheelStage ChangeTo(SpinningWheelItem wheel)
    {
        var before = m_Stages[^1];
        var stage = SetUp(wheel);
        before.Add(stage);
        return stage;
    }

    protected override void OnAppeared()
    {
        SoundManager.Instance.PlaySound(SoundNames.SPINNING_WHEEL_INTRO);
        m_Stages[^1].Come();
        // If the popup was open already, the village's music has stopped before.
        m_HadTheme |= SoundManager.Instance.IsPlaying(SoundNames.THEME);
        SoundManager.Instance.FadeOutSound(SoundNames.THEME, MUSIC_SECONDS);
        SoundManager.Instance.FadeInSound(SoundNames.SPINNING_WHEEL_MUSIC, MUSIC_SECONDS);
    }

    protected override void OnHidden()
    {
        // When the program ends, the sound manager may already be gone.
        if (SoundManager.HasInstance) EndMusic();
        LeaveStages();
    }

    private void LeaveStages()
    {
        foreach (var stage in m_Stages) stage.Leave();
        m_Stages.Clear();
    }

    private void EndMusic()
    {
        SoundManager.Instance.FadeOutSound(SoundNames.SPINNING_WHEEL_MUSIC, MUSIC_SECONDS);
        if (m_HadTheme && Stage.Current.Scenes.Current == SceneNames.MAIN_SCENE) SoundManager.Instance.FadeInSound(SoundNames.THEME, MUSIC_SECONDS);
        m_HadTheme = false;
    }

    private SpinningWheelStage SetUp(SpinningWheelItem wheel)
    {
        var stage = new SpinningWheelStage(wheel, Hide, () => GoOn(wheel));
        m_Stages.Add(stage);
        return stage;
    }

    /// <summary>
    /// Decides what happens after a prize. The golden wheel follows the daily one on days when there is one, and the popup closes after the
    /// golden wheel. A player who has spent the last token is offered new tokens.
    /// </summary>
    /// <returns>Whether the player stays at this wheel.</returns>
    private bool GoOn(SpinningWheelItem wheel)
    {
        if (wheel.IsConversion)
        {
            Hide();
            return false;
        }
        if (wheel.IsDaily && SpinningWheelManager.Instance.ConversionSpinningWheelItem is { } golden)
        {
            var under = m_Stages[^1].SliceUnderFlipper;
            ChangeTo(golden).TurnGolden(wheel.Config.Slices, under);
            return false;
        }
        if (wheel.IsDaily) SpinningWheelIntroduction.Instance.Welcome(this);
        if (wheel is { IsDaily: false, Tokens: 0 } && SpinPackOffer.Packs.Count > 0) PopupManager.Instance.Show(new SpinPackOffer(IsAtWheel: true));
        return true;
    }
}
