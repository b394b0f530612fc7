using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boosters;

/// <summary>Shows by how much a booster multiplies points, and for how long. Hidden while no booster runs.</summary>
public sealed class BoosterClock : Node
{
    private const int HOUR = 3600;

    private readonly Label m_Time = new("", TextLook.Gold, 22) { Pivot = Anchors.Left, X = 22 };
    private readonly Node m_Shown;
    private readonly Func<BoostersManager, (int Times, long TimeLeft)> m_Read;

    private BoosterClock(string picture, Func<BoostersManager, (int Times, long TimeLeft)> read, Node? plate = null)
    {
        m_Read = read;
        m_Shown = plate ?? new Node();
        m_Shown.Active = false;
        m_Shown.Add(new Node { X = -m_Shown.Size.X / 3, Content = { new Image(picture, 40), m_Time } });
        Add(m_Shown);
    }

    public static BoosterClock OfExperience() =>
        new("items/booster_xp", static boosters => (boosters.ExperienceMultiplier, boosters.ExperienceMultiplierTimeLeft));
    public static BoosterClock OfLeague() =>
        new("items/booster_league", static boosters => (boosters.LeaguePointsMultiplier, boosters.LeagueMultiplierTimeLeft));

    /// <param name="hasPlate">Whether the clock brings a plate of its own, for a place without a panel behind it.</param>
    public static BoosterClock OfClub(bool hasPlate = false) =>
        new(
            "items/booster_club",
            static boosters => (boosters.CommunityPointsMultiplier, boosters.CommunityMultiplierTimeLeft),
            hasPlate ? new Frame("ui/label") { Size = new Vector2(190, 44) } : null);

    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, Show);
        Hear(BoostersEvents.OnBoosterMultiplierActivated, Show);
        Show();
    }

    private void Show()
    {
        var (times, left) = BoostersManager.HasInstance ? m_Read(BoostersManager.Instance) : default;
        m_Shown.Active = left > 0;
        if (m_Shown.Active) m_Time.Text = $"{times}× · {(left < HOUR ? Times.ShortFormatTimeMinutes(left) : Times.FormatTimeSeconds(left))}";
    }
}
