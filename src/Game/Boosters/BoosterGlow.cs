using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;

namespace Quillfern.Game.Boosters;

/// <summary>Lets the player's level shine at their seat while a booster multiplies their experience.</summary>
internal sealed class BoosterGlow : Node
{
    private readonly Image m_Glow = new("fx/glow", 130) { Light = true, Tint = "#FF9846", Active = false };
    private readonly Image m_Spark = new("fx/spark", 96) { Light = true, Active = false };

    public BoosterGlow() => Add(m_Glow, m_Spark);

    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, Refresh);
        Hear(BoostersEvents.OnBoosterMultiplierActivated, Refresh);
        Refresh();
    }

    private void Refresh()
    {
        var shines = BoostersManager.HasInstance && BoostersManager.Instance.ExperienceMultiplierActive;
        if (shines == m_Glow.Active) return;
        m_Glow.Active = m_Spark.Active = shines;
        Tween.Kill(m_Spark);
        if (!shines) return;
        m_Spark.Alpha = 0.25f;
        m_Spark.TweenAlpha(0.7f, 0.7f, Ease.InOutSine).Forever(Rounds.Yoyo);
    }
}
