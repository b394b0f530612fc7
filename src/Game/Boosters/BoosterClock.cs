using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Boosters;

/// <summary>Under a bar that fills with points: how many times they count, and for how long. Not there while they count once.</summary>
public sealed class BoosterClock : Node
{
    private const int HOUR = 3600;

    private readonly Label m_Time = new("", TextLook.Gold, 22) { Pivot = Anchors.Left, X = 22 };
    private readonly Node m_Shown;
    private readonly Func<BoostersManager, (int Times, long TimeLeft)> m_Read;

    private BoosterClock(string picture, Func<BoostersManager, (int Times, long TimeLeft)> read)
    {
        m_Read = read;
        Add(m_Shown = new Node { Active = false, Content = { new Image(picture, 40), m_Time } });
    }

    public static BoosterClock OfExperience() => new("items/booster_xp", static boosters => (boosters.ExperienceMultiplier, boosters.ExperienceMultiplierTimeLeft));
    public static BoosterClock OfLeague() => new("items/booster_league", static boosters => (boosters.LeaguePointsMultiplier, boosters.LeagueMultiplierTimeLeft));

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
        var (times, left) = BoostersManager.HasInstance ? m_Read(BoostersManager.Instance) : default;
        m_Shown.Active = left > 0;
        if (m_Shown.Active) m_Time.Text = $"{times}× · {(left < HOUR ? Times.ShortFormatTimeMinutes(left) : Times.FormatTimeSeconds(left))}";
    }
}
