using Quillfern.Engine;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Hints;
using Quillfern.Game.Ui;
using Quillfern.Game.Wheels.Shop;

namespace Quillfern.Game.Wheels;

/// <summary>A wheel at the fair, over the whole window. It can be left whenever it doesn't turn.</summary>
public sealed class SpinningWheelPopup : BasePopup<SpinningWheelItem>, IIntroduced
{
    private const float MUSIC_SECONDS = 0.33f;

    /// <summary>The daily wheel, and the one into which it has turned.</summary>
    private readonly List<SpinningWheelStage> m_Stages = [];
    private bool m_HadTheme;
    private string m_Music = "";

    public override bool AnimateMenu => false;
    public override bool FullScreenPopup => true;

    /// <summary>At the beginning of a day.</summary>
    public bool HasComeByItself => Arguments is { IsDaily: true, ComesByItself: true };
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

    protected override void ReadOn()
    {
        if (m_Stages.LastOrDefault() is { IsPlaying: true } stage) stage.GoOn();
    }

    protected override void OnAppeared()
    {
        SoundManager.Instance.PlaySound(SoundNames.SPINNING_WHEEL_INTRO);
        m_HadTheme = SoundManager.Instance.IsPlaying(SoundNames.THEME);
        SoundManager.Instance.FadeOutSound(SoundNames.THEME, MUSIC_SECONDS);
        Play(Arguments);
    }

    protected override void OnHidden()
    {
        // With the game its sounds end as well.
        if (SoundManager.HasInstance) EndMusic();
        foreach (var stage in m_Stages) stage.Leave();
    }

    /// <summary>What costs more sounds richer.</summary>
    private void Play(SpinningWheelItem wheel)
    {
        if (m_Music.Length > 0) SoundManager.Instance.FadeOutSound(m_Music, MUSIC_SECONDS);
        m_Music = wheel.IsDaily
            ? SoundNames.SPINNING_WHEEL_MUSIC_FREE : wheel.IsConversion ? SoundNames.SPINNING_WHEEL_MUSIC_GOLDEN : SoundNames.SPINNING_WHEEL_MUSIC_PAID;
        SoundManager.Instance.FadeInSound(m_Music, MUSIC_SECONDS);
    }

    private void EndMusic()
    {
        SoundManager.Instance.FadeOutSound(m_Music, MUSIC_SECONDS);
        m_Music = "";
        if (m_HadTheme && Stage.Current.Scenes.Current == SceneNames.MAIN_SCENE) SoundManager.Instance.FadeInSound(SoundNames.THEME, MUSIC_SECONDS);
    }

    private SpinningWheelStage SetUp(SpinningWheelItem wheel)
    {
        var stage = new SpinningWheelStage(wheel, Hide, seen => GoOn(wheel, seen));
        m_Stages.Add(stage);
        return stage;
    }

    /// <summary>
    /// After its free turn the daily wheel becomes a golden one, which ends the visit. Where it has come by itself it does so only on some days:
    /// on others something else waits for the player. Who has spent his last token meets the merchant.
    /// </summary>
    /// <returns>Whether he stays at this wheel.</returns>
    private bool GoOn(SpinningWheelItem wheel, SpinningWheelStage seen)
    {
        var golden = SpinningWheelManager.Instance.ConversionSpinningWheelItem;
        if (wheel.IsConversion || HasComeByItself && golden is not { ComesByItself: true })
        {
            Hide();
            return false;
        }
        if (wheel.IsDaily && golden is not null)
        {
            var stage = SetUp(golden);
            seen.Add(stage);
            stage.TurnGolden(wheel.Config.Slices);
            Play(golden);
            return false;
        }
        if (wheel is { IsDaily: false, Tokens: 0 } && SpinPackOffer.Packs.Count > 0) PopupManager.Instance.Show(new SpinPackOffer(IsAtWheel: true));
        return true;
    }
}
