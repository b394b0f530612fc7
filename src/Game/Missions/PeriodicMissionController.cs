using Quillfern.Engine;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>The missions of a day or a week. When that time is over, new missions replace them.</summary>
/// <param name="ask">Fetches the list. Receives how the request is sent, or null for the usual way.</param>
public sealed class PeriodicMissionController(string type, Func<Delivery?, Task<Reply<MissionsResult>>> ask) : MissionController(type)
{
    /// <summary>Seconds between two requests for a list that has ended.</summary>
    private const float CALL_COOLDOWN_SECONDS = 3;

    private readonly Busy m_Refreshing = new();
    private Seconds? m_Cooldown;

    public bool Refreshing => m_Refreshing.IsOn;

    /// <summary>Whether a new list is due.</summary>
    public override bool HasEnded => Achievement is null || Achievement.EndTime < Now;

    /// <summary>
    /// When a list's time is over, the server pays what is left, so there is nothing to claim even before the next list arrives.
    /// </summary>
    public override int ClaimableCount => HasEnded ? 0 : base.ClaimableCount;

    public override bool HasReward => !HasEnded && base.HasReward;

    public override long SecondsLeft => TimeManager.Instance.SecondsUntil(Achievement?.EndTime ?? 0);

    private static long Now => TimeManager.Instance.GetLongServerTimeSeconds();

    /// <summary>
    /// Fetches the list. Returns null without a request if the list is already being fetched, or if it has ended and was requested less
    /// than three seconds ago.
    /// </summary>
    internal async Task<Reply<MissionsResult>?> Refresh()
    {
        if (Refreshing || HasEnded && m_Cooldown?.IsOver() == false) return null;
        m_Cooldown = new Seconds(CALL_COOLDOWN_SECONDS);
        return await m_Refreshing.During(() => ask(Achievement is null ? null : Delivery.Renewal));
    }

    internal void Apply(MissionsResult data)
    {
        SetMissions(data.Missions);
        foreach (var points in data.Achievements) Apply(points);
    }

    /// <summary>
    /// Applies points that came with another list, if they belong to the same period as this list. Returns false if there were none.
    /// </summary>
    internal bool ApplyPointsOf(MissionsResult data)
    {
        if (data.Achievements.FirstOrDefault(points => points.Type == Type && points.EndTime == Achievement?.EndTime) is not { } points) return false;
        Achievement = points;
        return true;
    }

    /// <summary>Applies the answer to a claim. Returns the level whose chest was opened; null if the answer doesn't say it.</summary>
    internal AchievementLevelData? Apply(AchievementClaimed claimed)
    {
        if (Achievement is not { Levels: var levels } || claimed.NextAchievement is not { Levels: [.., var next] } now) return null;
        Achievement.Progress = now.Progress;
        var opened = next.Claimed ? levels : [.. levels.TakeWhile(level => level.Level != next.Level)];
        foreach (var level in opened) level.Claimed = true;
        return opened.LastOrDefault();
    }

    private void Apply(AchievementData points)
    {
        if (points.Type == Type) Achievement = points;
    }
}
