using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boosters;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Poker.View;

/// <summary>Experience from a hand: stars fly out of the own seat into a thin bar under it, which grows and goes again.</summary>
public sealed class PokerUserExperienceView : Node
{
    private const float BURST = 0.6f, SWEEP = 0.7f, BETWEEN = 0.1f;
    private const float GROWTH = 0.75f, STAYS = 1.2f;

    private static readonly Colour m_Usual = "#FFE08A", m_Boosted = "#FF9846";
    private static readonly Vector2[] m_Scatter = [new(-84, 70), new(-30, 112), new(46, 104)];
    private static readonly Vector2 m_Waypoint = new(-210, -20);

    private readonly Action<string> m_PlaySound;
    private readonly ProgressBar m_Bar = new(188, 20) { FillPicture = "ui/progress_fill_fern", ShowsText = false };
    private readonly Node m_Place;

    public PokerUserExperienceView(Action<string> playSound)
    {
        m_PlaySound = playSound;
        Add(m_Place = new Node { Y = -138, Alpha = 0, Content = { m_Bar } });
    }

    public void Show(ExperienceData gained)
    {
        var isFull = gained.TimesLeveledUp > 0;
        m_Bar.SetProgress(gained.OldExperience, Math.Max(gained.ExperienceNeeded, gained.OldExperience));
        Tween.Kill(m_Place);
        m_Place.TweenAlpha(1, 0.15f, Ease.Linear);
        m_PlaySound(SoundNames.STARS_MOVE_UP);
        for (var i = 0; i < m_Scatter.Length; i++) Fly(i);

        var arrival = BURST + SWEEP;
        var amount = Amounts.StringFormatCurrencyWithoutSymbol(gained.GainedExperience);
        var text = new RewardTextAnimation(Text.Key("X_EXPERIENCE", ("AMOUNT", amount)), 26) { Position = new Vector2(-154, -138) };
        Add(text);
        text.Animate(arrival);
        Tween.Between(0f, 1f, GROWTH, part => Grow(gained, isFull, part), Ease.InOutCirc).Of(m_Place).Delay(arrival);
        m_Place.TweenAlpha(0, 0.15f, Ease.Linear).Delay(arrival + GROWTH + STAYS);
        if (isFull) this.DelayedAction(() => m_PlaySound(SoundNames.LEVEL_UP), arrival + GROWTH);
    }

    private void Grow(ExperienceData gained, bool isFull, float part)
    {
        var aim = isFull ? gained.ExperienceNeeded : gained.NewExperience;
        m_Bar.SetProgress(gained.OldExperience + (long)((aim - gained.OldExperience) * part), gained.ExperienceNeeded);
    }

    private void Fly(int index)
    {
        var star = new Image("fx/spark", 44) { Light = true, Tint = BoostersManager.Instance.ExperienceMultiplierActive ? m_Boosted : m_Usual };
        Add(star);
        star.TweenPosition(m_Scatter[index], BURST, Ease.OutCirc);
        var curve = new BezierCurve(m_Scatter[index], m_Waypoint, m_Place.Position);
        Tween.Between(0f, 1f, SWEEP, part => star.Position = curve.GetPoint(part), Ease.InCubic).Of(star).Delay(BURST + index * BETWEEN)
            .OnComplete(() =>
            {
                m_PlaySound(SoundNames.STARS_FLY);
                star.Destroy();
            });
    }
}
