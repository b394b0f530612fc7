using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tables.View;

/// <summary>
/// Shows the experience gained in a hand. Stars fly from the local player's seat into a thin bar, which grows and disappears. For a place
/// in a cup, the bar grows without stars.
/// </summary>
public sealed class PokerUserExperienceView : Node
{
    private const int STARS = 3;
    private const float GROWTH = 0.75f, STAYS = 1.2f, BEFORE_PLACE = 2;

    private static readonly Colour m_Usual = "#FFE08A", m_Boosted = "#FF9846";

    private readonly Action<string> m_PlaySound;
    private readonly ProgressBar m_Bar = new(188, 20) { FillPicture = "ui/progress_fill_fern", ShowsText = false };
    private readonly Node m_Place;

    public PokerUserExperienceView(Action<string> playSound)
    {
        m_PlaySound = playSound;
        Add(m_Place = new Node { Y = -138, Alpha = 0, Content = { m_Bar } });
    }

    /// <summary>Whether the player gains more experience than usual. The stars then have another colour.</summary>
    public Func<bool> IsBoosted { private get; set; } = static () => false;

    /// <summary>Called when a star has reached the bar.</summary>
    public Action StarLanded { private get; set; } = static () => { };

    public void Show(ExperienceData gained)
    {
        var isFull = gained.TimesLeveledUp > 0;
        m_Bar.SetProgress(gained.OldExperience, Math.Max(gained.ExperienceNeeded, gained.OldExperience));
        Tween.Kill(m_Place);
        m_Place.TweenAlpha(1, 0.15f, Ease.Linear);
        if (!gained.IsForPlace) FlyStars(gained.GainedExperience);
        var wait = gained.IsForPlace ? BEFORE_PLACE : SeatGain.ARRIVAL;
        Tween.Between(0f, 1f, GROWTH, part => Grow(gained, isFull, part), Ease.InOutCirc).Of(m_Place).Delay(wait);
        m_Place.TweenAlpha(0, 0.15f, Ease.Linear).Delay(wait + GROWTH + STAYS);
        if (isFull) this.DelayedAction(() => m_PlaySound(SoundNames.LEVEL_UP), wait + GROWTH);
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
        text.Animate(SeatGain.ARRIVAL);
    }

    private void Grow(ExperienceData gained, bool isFull, float part)
    {
        var aim = isFull ? gained.ExperienceNeeded : gained.NewExperience;
        m_Bar.SetProgress(gained.OldExperience + (long)((aim - gained.OldExperience) * part), gained.ExperienceNeeded);
    }
}
