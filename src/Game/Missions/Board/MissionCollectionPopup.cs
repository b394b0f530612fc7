using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <param name="List">The list whose page opens first.</param>
/// <param name="Mission">
/// The mission that is selected on that page. If null, the page selects one itself. Pages where missions can't be selected ignore it.
/// </param>
public sealed record MissionBoard(MissionController List, Mission? Mission = null) : IPopupArguments<MissionCollectionPopup>;

/// <summary>The village's notice board, with a page for each list of missions. A signpost leads to the pages.</summary>
public sealed class MissionCollectionPopup : BasePopup<MissionBoard>, IInsidePlace
{
    private const float SIGNS_X = -742, FIRST_SIGN = 246, SIGN_STEP = 132, LEAST_STEP = 110;

    /// <summary>The room between the middles of the first and the last sign.</summary>
    private const float POST = 600;
    private const float MIDDLE = 148;

    private readonly List<MissionsTabView> m_Tabs = [];
    private Node m_Signs = new(), m_Side = new();
    private MissionsTabView? m_Selected;
    private MissionsView? m_View;

    /// <summary>The dog leads to the same popup, but always to a hunt.</summary>
    public HudPlace Inside => Arguments.List is MansionHuntController ? HudPlace.Dog : HudPlace.Notices;

    protected override Node Build()
    {
        m_Selected = null;
        (m_Signs, m_Side) = (new Node { X = SIGNS_X }, new Node { X = MIDDLE });
        var help = new InfoBalloon(hangs: true) { Position = new Vector2(-754, 378) };
        var panel = new PopupPanel(Text.Key("MISSIONS"), Hide)
        {
            Size = new Vector2(1560, 908),
            Y = -20,
            Content =
            {
                new Frame("ui/sign_post") { Size = new Vector2(48, 740), Position = new Vector2(-624, -36) },
                new Image("fx/sprig", 92) { Position = new Vector2(-664, -362), Tint = "#2E9470", Rotation = 22 },
                new Image("fx/sprig", 92) { Position = new Vector2(-584, -366), Tint = "#22765B", Rotation = -24 },
                m_Signs,
                m_Side,
                new RoundButton("ui/btn_round_blue", "icons/help", () => m_View?.Explain(help), 96)
                { Name = "HelpButton", Anchor = Anchors.TopLeft, Pivot = Anchors.Centre, Position = new Vector2(26, -26) },
                help,
            },
        };
        SetUpSigns();
        return panel;
    }

    protected override void OnShown() => Hear(MissionEvents.OnListsChanged, SetUpSigns);

    /// <summary>
    /// Updates the signs after a list has begun or ended. The open list keeps its sign until the player opens another one.
    /// </summary>
    private void SetUpSigns()
    {
        var name = m_Selected?.Controller.Name ?? Arguments.List.Name;
        var before = m_Selected?.Controller;
        m_Signs.Clear();
        m_Tabs.Clear();
        List<MissionController> lists = [.. MissionCollectionManager.Instance.Controllers.Where(list => list.IsShown || list.Name == before?.Name)];
        if (before is not null && !lists.Exists(list => list.Name == before.Name)) lists.Insert(0, before);
        var (last, height) = (Math.Max(1, lists.Count - 1), MissionsTabView.HEIGHT);
        var step = Math.Clamp(POST / last, LEAST_STEP, SIGN_STEP);
        // Signs that don't fit on the post become smaller. The first one stays where it is.
        var scale = Math.Min(1, (POST + height) / (last * step + height));
        (m_Signs.Scale, m_Signs.Y) = (new Vector2(scale), (1 - scale) * (FIRST_SIGN + height / 2));
        foreach (var list in lists)
        {
            var tab = new MissionsTabView(list, MissionSide.Of(list), Select) { Y = FIRST_SIGN - m_Tabs.Count * step };
            m_Tabs.Add(tab);
            m_Signs.Add(tab);
        }
        SetActiveTab(m_Tabs.Find(tab => tab.Controller.Name == name) ?? m_Tabs[^2], animate: false);
    }

    private void Select(MissionsTabView tab)
    {
        if (tab == m_Selected) return;
        var before = m_Selected;
        SetActiveTab(tab, animate: true);
        if (before is { Controller.IsShown: false }) SetUpSigns();
    }

    private void SetActiveTab(MissionsTabView selected, bool animate)
    {
        var before = m_Selected?.Controller;
        m_Selected = selected;
        foreach (var tab in m_Tabs) tab.SetSelected(tab == selected, animate);
        if (selected.Controller == before) return;
        var view = selected.Side.Open(selected.Controller == Arguments.List ? Arguments.Mission : null);
        // The list that the player is reading may have been fetched again.
        if (selected.Controller.Name == before?.Name && m_View is not null) StateTransfer.Pass(m_View, view);
        m_Side.Clear();
        m_Side.Add(m_View = view);
        if (!animate) return;
        m_Side.Alpha = 0;
        m_Side.TweenAlpha(1, 0.15f).Replacing();
    }
}
