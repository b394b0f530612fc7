using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Boosters;

/// <summary>The clock of the experience booster beside the player's portrait. After each start, a balloon points to it once.</summary>
internal sealed class PortraitBooster : Node
{
    private readonly TipBalloon m_Tip = new(hangs: true) { Y = -24 };

    public PortraitBooster()
    {
        Add(BoosterClock.OfExperience());
        Add(m_Tip);
    }

    protected override void OnEnable()
    {
        Hear(PopupEvents.OnAllFullScreenPopupsClosed, Remind);
        Remind();
    }

    private void Remind()
    {
        if (BoostersManager.HasInstance && BoostersManager.Instance.IsReminderDue)
            m_Tip.Remind(
                Text.Key("XP_BOOSTER_RUNS"),
                isTrue: static () => BoostersManager.Instance.ExperienceMultiplierActive,
                said: static () => BoostersManager.Instance.RecordReminder());
    }
}
