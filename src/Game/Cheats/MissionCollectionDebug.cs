using System.Globalization;
using System.Numerics;
using System.Text;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Missions;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Cheats;

/// <summary>All lists of missions as one text. Its links choose a list, and claim what the server lets be claimed.</summary>
public sealed class MissionCollectionDebug : BasePopup
{
    private const string TAB = "tab_";
    private const string MISSION = "mission_";

    private Label? m_DebugText;
    private MissionController? m_ActiveController;

    public override float Dims => 0;

    private static MissionController[] Controllers => [.. MissionCollectionManager.Instance.Controllers];

    protected override Node Build()
    {
        m_DebugText = new Label("", TextLook.Light, 22) { Name = "DebugText", Anchor = Anchors.TopLeft, Size = new Vector2(1080, 0), Wraps = true, Align = Anchors.TopLeft };
        m_DebugText.LinkPressed += OnClickedOnLinkEvent;
        UpdateDebug();
        return new Frame("ui/frame_panel")
        {
            Name = "MissionDebug",
            Size = new Vector2(1160, 760),
            MeetsPointer = true,
            Content =
            {
                new ScrollView { Stretch = new Edges(32, 96, 32, 24), Content = { m_DebugText } },
                new RoundButton("ui/btn_round_red", "icons/close", Hide, 76) { Name = "CloseButton", Anchor = Anchors.TopRight, Position = new Vector2(-20, -10) },
            },
        };
    }

    private void OnClickedOnLinkEvent(string link)
    {
        Log.Info($"OnClickedOnLinkEvent: {link}");
        if (link.StartsWith(TAB, StringComparison.Ordinal)) m_ActiveController = Controllers.FirstOrDefault(list => NameOf(list) == link[TAB.Length..]);
        else if (link.StartsWith(MISSION, StringComparison.Ordinal) && int.TryParse(link[MISSION.Length..], CultureInfo.InvariantCulture, out var id)
            && m_ActiveController?.GetMission(id) is { } mission) _ = MissionClaims.Instance.Claim(mission);
        else if (link == "claim_achievement" && m_ActiveController is { CanClaimReward: true } list) _ = MissionClaims.Instance.ClaimReward(list);
        UpdateDebug();
    }

    private void UpdateDebug()
    {
        var text = new StringBuilder(Link("refresh", "[Refresh]")).Append("   |   ");
        foreach (var list in Controllers)
        {
            var tab = Link(TAB + NameOf(list), NameOf(list));
            text.Append('[').Append(list == m_ActiveController ? $"<u>{tab}</u>" : tab).Append("] ");
        }
        text.Append("<br><br>");
        if (m_ActiveController is { } active)
        {
            text.Append(CultureInfo.InvariantCulture, $"{active.ClaimedCount} of {active.Missions.Count} claimed, {active.SecondsLeft} seconds left ");
            if (active.CanClaimReward) text.Append(Link("claim_achievement", "[Claim the chest]"));
            text.Append("<br><br>");
            foreach (var mission in active.Missions) text.Append(Write(mission)).Append("<br>");
        }
        m_DebugText?.Text = Text.Marked(text.ToString());
    }

    private static string Write(Mission mission)
    {
        var line = string.Create(CultureInfo.InvariantCulture, $"[id: {mission.MissionId}] {Text.Escape(mission.Title)}: {Math.Min(mission.Progress, mission.Target)}/{mission.Target}");
        return mission.IsClaimed ? $"<s>{line}</s>" : $"{line} | {Link(MISSION + mission.MissionId.ToString(CultureInfo.InvariantCulture), "Claim")}";
    }

    private static string NameOf(MissionController list) => $"{list.Name}_{Array.IndexOf([.. Controllers.Where(other => other.GetType() == list.GetType())], list)}";

    private static string Link(string link, string text) => $"<link=\"{link}\"><color=#8FD3A0><b>{text}</b></color></link>";
}
