using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Boosters;

/// <summary>Under the bar of the level: how many times experience counts, and for how long. Not there while it counts once.</summary>
public sealed class BoosterClock : Node
{
    private const int HOUR = 3600;

    private readonly Label m_Time = new("", TextLook.Gold, 22) { Pivot = Anchors.Left, X = 22 };
    private readonly Node m_Shown;

    public BoosterClock() => Add(m_Shown = new Node { Active = false, Content = { new Image("items/booster_xp", 40), m_Time } });

    protected override void OnEnable()
    {
        TimeEvents.OnSecondPassed += Show;
        BoostersEvents.OnBoosterMultiplierActivated += Show;
        Show();
    }

    protected override void OnDisable()
    {
        TimeEvents.OnSecondPassed -= Show;
        BoostersEvents.OnBoosterMultiplierActivated -= Show;
    }

    private void Show()
    {
        m_Shown.Active = BoostersManager.HasInstance && BoostersManager.Instance.ExperienceMultiplierActive;
        if (!m_Shown.Active) return;
        var left = BoostersManager.Instance.ExperienceMultiplierTimeLeft;
        m_Time.Text = $"{BoostersManager.Instance.ExperienceMultiplier}× · {(left < HOUR ? Times.ShortFormatTimeMinutes(left) : Times.FormatTimeSeconds(left))}";
    }
}
