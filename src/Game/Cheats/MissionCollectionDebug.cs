using System.Globalization;
using System.Text;
using Quillfern.Engine.Ui;
using Quillfern.Game.Missions;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Cheats;

/// <summary>Shows all lists of missions as text. One kind of link selects a list, and another kind claims a reward.</summary>
public sealed class MissionCollectionDebug : DebugPanel
{
    private const string TAB = "tab_";
    private const string MISSION = "mission_";

    private MissionController? m_ActiveController;

    private static MissionController[] Controllers => [.. MissionCollectionManager.Instance.Controllers];

    protected override void FollowLink(string link)
    {
        if (link.StartsWith(TAB, StringComparison.Ordinal))
            m_ActiveController = Controllers.FirstOrDefault(list => NameOf(list) == link[TAB.Length..]) ?? m_ActiveController;
        else if (link.StartsWith(MISSION, StringComparison.Ordinal) && int.TryParse(link[MISSION.Length..], CultureInfo.InvariantCulture, out var id)
            && m_ActiveController?.GetMission(id) is { } mission) _ = MissionClaims.Instance.Claim(mission);
        else if (link == "claim_achievement" && m_ActiveController is { CanClaimReward: true } list) _ = MissionClaims.Instance.ClaimReward(list);
    }

    protected override string Write()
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
            if (active.Achievement is { } points)
                text.Append(CultureInfo.InvariantCulture, $"| {points.Progress} points, targets ")
                    .AppendJoin(", ", points.Levels.Select(static level => level.Target)).Append(' ');
            if (active.CanClaimReward) text.Append(Link("claim_achievement", "[Claim the chest]"));
            text.Append("<br><br>");
            foreach (var mission in active.Missions) text.Append(Write(mission)).Append("<br>");
        }
        return text.ToString();
    }

    private static string Write(Mission mission)
    {
        var line = string.Create(
            CultureInfo.InvariantCulture,
            $"[id: {mission.MissionId}] {Text.Escape(mission.Title)}, {Text.Escape(mission.Description)}: "
                + $"{Math.Min(mission.Progress, mission.Target)}/{mission.Target}");
        return mission.IsClaimed ? $"<s>{line}</s>" : $"{line} | {Link(MISSION + mission.MissionId.ToString(CultureInfo.InvariantCulture), "Claim")}";
    }

    private static string NameOf(MissionController list) =>
        $"{list.Name}_{Array.IndexOf([.. Controllers.Where(other => other.GetType() == list.GetType())], list)}";
}
