using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boosters;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Community;

/// <summary>Over the club's place in the lobby, as long as points for the club count twice.</summary>
internal sealed class ClubBoosterClock : Node
{
    private readonly Label m_Time = new("", TextLook.Gold, 22) { MaxWidth = 100 };
    private readonly Node m_Shown;

    public ClubBoosterClock() => Add(m_Shown = new Frame("ui/label")
    {
        Size = new Vector2(150, 44),
        Active = false,
        Content = { new Row { Spacing = 6, Content = { new Image("items/booster_club", 36), m_Time } } },
    });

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
        m_Shown.Active = BoostersManager.HasInstance && BoostersManager.Instance.CommunityMultiplierActive;
        if (m_Shown.Active) m_Time.Text = Times.ShortFormatTimeMinutes(BoostersManager.Instance.CommunityMultiplierTimeLeft);
    }
}
