using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Missions;

/// <param name="List">Its side is shown first.</param>
public sealed record MissionBoard(MissionController List) : IPopupArguments<MissionCollectionPopup>;

/// <summary>The village's notice board. A signpost leads to its sides.</summary>
public sealed class MissionCollectionPopup : BasePopup<MissionBoard>
{
    private const float SIGNS_X = -742, FIRST_SIGN = 246, SIGN_STEP = 132;
    private const float MIDDLE = 148;

    private readonly List<MissionsTabView> m_Tabs = [];
    private Node m_Side = new();
    private MissionsTabView? m_Selected;

    protected override Node Build()
    {
        var lists = MissionCollectionManager.Instance;
        m_Selected = null;
        m_Tabs.Clear();
        m_Tabs.Add(new(lists.Daily, "icons/acorn", Text.Key("MISSIONS_TODAY"), () => new DailyMissionsView(lists.Daily), Select));
        m_Tabs.Add(new(lists.Weekly, "icons/calendar", Text.Key("MISSIONS_THIS_WEEK"), () => new WeeklyMissionsView(lists.Weekly), Select));
        m_Side = new Node { X = MIDDLE };
        var panel = new PopupPanel(Text.Key("MISSIONS"), Hide)
        {
            Size = new Vector2(1560, 908),
            Y = -20,
            Content =
            {
                new Frame("ui/sign_post") { Size = new Vector2(48, 740), Position = new Vector2(-624, -36) },
                new Image("fx/sprig", 92) { Position = new Vector2(-664, -362), Tint = "#2E9470", Rotation = 22 },
                new Image("fx/sprig", 92) { Position = new Vector2(-584, -366), Tint = "#22765B", Rotation = -24 },
            },
        };
        for (var i = 0; i < m_Tabs.Count; i++)
        {
            m_Tabs[i].Position = new Vector2(SIGNS_X, FIRST_SIGN - i * SIGN_STEP);
            panel.Add(m_Tabs[i]);
        }
        panel.Add(m_Side);
        var help = new InfoBalloon { Position = new Vector2(-754, 400), Scale = new Vector2(1, -1) };
        panel.Add(new RoundButton("ui/btn_round_blue", "icons/help", () => Explain(help), 96) { Name = "HelpButton", Anchor = Anchors.TopLeft, Pivot = Anchors.Centre, Position = new Vector2(26, -26) });
        panel.Add(help);
        SetActiveTab(m_Tabs.Find(tab => tab.Controller == Arguments.List) ?? m_Tabs[0], animate: false);
        return panel;
    }

    private void Select(MissionsTabView tab)
    {
        if (tab != m_Selected) SetActiveTab(tab, animate: true);
    }

    private void SetActiveTab(MissionsTabView selected, bool animate)
    {
        m_Selected = selected;
        foreach (var tab in m_Tabs) tab.SetSelected(tab == selected, animate);
        m_Side.Clear();
        m_Side.Add(selected.Open());
        if (!animate) return;
        m_Side.Alpha = 0;
        m_Side.TweenAlpha(1, 0.15f).Replacing();
    }

    private static void Explain(InfoBalloon help) => help.Show(Text.Key("MISSIONS"),
        new Label(Text.Key("MISSIONS_HELP"), TextLook.Read, 26) { Size = new Vector2(560, 0), Wraps = true, LineHeight = 1.35f });
}
