using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boosters;

/// <summary>
/// The clock of the experience booster beside the player's portrait, which shines while the booster runs. After each start, a balloon points
/// to the clock once.
/// </summary>
internal sealed class PortraitBooster : Node
{
    private readonly TipBalloon m_Tip = new(hangs: true) { Y = -24 };

    private readonly Node m_Shine = new()
    { Content = { new Image("fx/glow", 230) { Light = true, Tint = "#FFC65A90" }, Celebration.Sparks(new Vector2(130)) } };

    /// <param name="place">The position of the clock, counted from the middle of the portrait.</param>
    public PortraitBooster(Vector2 place)
    {
        (Position, m_Shine.Position) = (place, -place);
        Add(m_Shine);
        Add(BoosterClock.OfExperience());
        Add(m_Tip);
    }

    protected override void OnEnable()
    {
        Hear(PopupEvents.OnAllFullScreenPopupsClosed, Remind);
        Hear(TimeEvents.OnSecondPassed, Shine);
        Hear(BoostersEvents.OnBoosterMultiplierActivated, Shine);
        Shine();
        Remind();
    }

    private void Shine() => m_Shine.Active = BoostersManager.HasInstance && BoostersManager.Instance.ExperienceMultiplierActive;

    private void Remind()
    {
        if (BoostersManager.HasInstance && BoostersManager.Instance.IsReminderDue)
            m_Tip.Remind(
                Text.Key("XP_BOOSTER_RUNS"),
                onClick: static () => { },
                isTrue: static () => BoostersManager.Instance.ExperienceMultiplierActive,
                said: static () => BoostersManager.Instance.RecordReminder());
    }
}
