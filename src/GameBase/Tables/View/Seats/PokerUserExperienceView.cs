using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Tables.View;

/// <summary>
/// Shows the experience gained in a hand. Stars fly from the local player's seat into a thin bar, which grows and disappears. When it is full,
/// it begins anew for the next level. For a place in a cup, the bar grows without stars.
/// </summary>
public sealed class PokerUserExperienceView : Node
{
    private const int STARS = 3;
    private const float FADE = 0.15f, GROWTH = 0.75f, FLASH = 0.25f, STAYS = 0.55f, BEFORE_PLACE = 2;

    /// <summary>Seconds by which a paler filling runs ahead of the bar.</summary>
    private const float AHEAD = 0.65f;

    private static readonly Colour m_Usual = "#FFE08A", m_Boosted = "#FF9846";

    private readonly Action<string> m_PlaySound;
    private readonly ProgressBar m_Bar = new(188, 20) { ShowsText = false };
    private readonly Shade m_Flash = new("#FFFFFF") { Size = new Vector2(180, 12), Alpha = 0 };
    private readonly Node m_Place;
    private Routine? m_Showing;

    public PokerUserExperienceView(Action<string> playSound)
    {
        m_PlaySound = playSound;
        Add(m_Place = new Node { Y = -138, Alpha = 0, Content = { m_Bar, m_Flash } });
    }

    /// <summary>Whether the player gains more experience than usual. The stars and the bar then have another colour.</summary>
    public Func<bool> IsBoosted { private get; set; } = static () => false;

    /// <summary>Called when a star has reached the bar.</summary>
    public Action StarLanded { private get; set; } = static () => { };

    /// <summary>Called when the bar is full and begins anew for the next level.</summary>
    public Action LevelReached { private get; set; } = static () => { };

    /// <summary>Whether the bar is visible or about to appear.</summary>
    public bool IsShowing { get; private set; }

    public void Show(ExperienceData gained)
    {
        m_Showing?.Stop();
        IsShowing = true;
        m_Showing = Run(Fill(gained));
    }

    private IEnumerator Fill(ExperienceData gained)
    {
        var hasRisen = gained.TimesLeveledUp > 0;
        m_Bar.FillPicture = IsBoosted() ? "ui/progress_fill_ember" : "ui/progress_fill_fern";
        m_Bar.Ahead = m_Flash.Alpha = 0;
        m_Bar.SetProgress(gained.OldExperience, Math.Max(gained.ExperienceNeeded, gained.OldExperience));
        Tween.Kill(m_Place);
        m_Place.TweenAlpha(1, FADE, Ease.Linear);
        if (!gained.IsForPlace) FlyStars(gained.GainedExperience);
        yield return new Seconds(gained.IsForPlace ? BEFORE_PLACE : SeatGain.ARRIVAL);
        yield return Grow(gained.OldExperience, hasRisen ? gained.ExperienceNeeded : gained.NewExperience, gained.ExperienceNeeded);
        if (hasRisen)
        {
            m_Flash.TweenAlpha(1, FLASH, Ease.Linear);
            yield return new Seconds(FLASH);
            m_PlaySound(SoundNames.LEVEL_UP);
            LevelReached();
            m_Flash.TweenAlpha(0, FLASH, Ease.Linear);
            m_Bar.Ahead = 0;
            m_Bar.SetProgress(0, gained.NeededNow);
            if (gained.NewExperience > 0) yield return Grow(0, gained.NewExperience, gained.NeededNow);
        }
        yield return new Seconds(STAYS);
        m_Place.TweenAlpha(0, FADE, Ease.Linear);
        IsShowing = false;
    }

    /// <summary>Fills the bar. A paler filling runs ahead to where it will end.</summary>
    private IEnumerator Grow(long from, long to, long needed)
    {
        Tween.Between(0f, 1f, GROWTH, part => m_Bar.Ahead = (from + (to - from) * part) / Math.Max(1, needed), Ease.InOutCirc).Of(m_Place);
        yield return new Seconds(AHEAD);
        Tween.Between(0f, 1f, GROWTH, part => m_Bar.SetProgress(from + (long)((to - from) * part), needed), Ease.InOutCirc).Of(m_Place);
        yield return new Seconds(GROWTH);
    }

    private void FlyStars(long gained)
    {
        m_PlaySound(SoundNames.STARS_MOVE_UP);
        var tint = IsBoosted() ? m_Boosted : m_Usual;
        SeatGain.Fly(this, STARS, () => new Image("fx/spark", 44) { Light = true, Tint = tint }, m_Place.Position, () =>
        {
            m_PlaySound(SoundNames.STARS_FLY);
            StarLanded();
        });
        var text = new RewardTextAnimation(Text.Key("X_EXPERIENCE", ("AMOUNT", Amounts.Written(gained))), 26)
        { Position = new Vector2(-154, -138) };
        Add(text);
        text.Animate(seconds: SeatGain.ARRIVAL + RewardTextAnimation.USUAL);
    }
}
