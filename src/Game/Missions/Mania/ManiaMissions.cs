using Quillfern.Engine;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>
/// Manages the manias that the server has announced. They are fetched again together with the missions of a new day. Manias begin and end
/// by the clock.
/// </summary>
public sealed class ManiaMissions : PlayerManager<ManiaMissions>
{
    private const float SECONDS_AFTER_END = 3;

    private IReadOnlyList<MissionKeywordData> m_Keywords = [];
    private int m_Shown;

    public IReadOnlyList<ManiaMissionController> Controllers { get; private set; } = [];

    /// <summary>Returns the types of tables at which missions with a keyword advance.</summary>
    public IReadOnlyList<string> SaloonsOf(string keyword) => m_Keywords.FirstOrDefault(one => one.Keyword == keyword)?.SaloonTypes ?? [];

    /// <summary>Fetches the manias. Returns false if the server can't be reached.</summary>
    public async Task<bool> Refresh()
    {
        var delivery = m_Keywords.Count == 0 ? null : Delivery.Renewal;
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetManiaMissions(), delivery: delivery);
        if (!IsDestroyed && reply.IsResult(out var data))
        {
            foreach (var mania in Controllers) mania.KeepProgress(data.Missions);
            Apply(data);
        }
        return reply.IsAnswered;
    }

    internal void Apply(ManiaMissionsResult data)
    {
        m_Keywords = data.Keywords;
        var missions = data.Missions.ToLookup(static mission => mission.GroupId);
        var sent = data.MissionGroups.Where(group => group.ActionFunction != MissionGroup.SHOW_NONE && missions.Contains(group.GroupId))
            .Select(group => new ManiaMissionController(group, [.. missions[group.GroupId]])).ToArray();
        // A mania goes on until its time is over, even if the server no longer lists it.
        var kept = Controllers.Where(mania => !mania.HasEnded && !Array.Exists(sent, same => same.Group.GroupId == mania.Group.GroupId));
        Controllers = [.. kept.Concat(sent).OrderBy(static mania => mania.Group.GroupId)];
        m_Shown = CountShown();
        MissionEvents.OnListsChanged.Raise();
        MissionEvents.OnClaimablesChanged.Raise();
    }

    protected override void OnCreate()
    {
        ExternalCommunicationManager.Instance.Listen<ManiaMissionsResult>(CatchUp);
        Hear(TimeEvents.OnSecondPassed, RefreshCount);
    }

    private void CatchUp(ManiaMissionsResult data)
    {
        var missions = data.Missions.ToLookup(static mission => mission.GroupId);
        if (missions.Any(group => Controllers.All(mania => mania.Group.GroupId != group.Key))) Apply(data);
        else foreach (var mania in Controllers) MissionCollectionManager.Instance.CatchUp(mania, missions[mania.Group.GroupId], null);
    }

    private int CountShown()
    {
        var count = 0;
        foreach (var mania in Controllers)
            if (mania.IsShown) count++;
        return count;
    }

    private void RefreshCount()
    {
        var shown = CountShown();
        if (shown == m_Shown) return;
        // The server pays for the completed missions of an ended mania when it next reads the player's missions, so the game asks for them. The
        // server's clock may be a little behind.
        if (shown < m_Shown) this.DelayedAction(() => _ = Refresh(), SECONDS_AFTER_END);
        m_Shown = shown;
        MissionEvents.OnListsChanged.Raise();
        MissionEvents.OnClaimablesChanged.Raise();
    }
}
