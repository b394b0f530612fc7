using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Net.Http;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>The missions of the day or of the week, after which there are new ones.</summary>
/// <param name="ask">Fetches the list.</param>
public sealed class PeriodicMissionController(string type, Func<Task<Reply<MissionsTold>>> ask) : MissionController(type)
{
    /// <summary>Seconds between two requests for a list that has ended.</summary>
    private const float CALL_COOLDOWN_SECONDS = 2;

    private readonly Busy m_Refreshing = new();
    private Seconds? m_Cooldown;

    public bool Refreshing => m_Refreshing.IsOn;

    /// <summary>A new list is due.</summary>
    public override bool HasEnded => Achievement is null || Achievement.EndTime < Now;

    /// <summary>With its time a list is paid, whether or not the next one has come.</summary>
    public override int ClaimableCount => HasEnded ? 0 : base.ClaimableCount;

    public override bool HasReward => !HasEnded && base.HasReward;

    public override long SecondsLeft => Math.Max(0, (Achievement?.EndTime ?? 0) - Now);

    private static long Now => TimeManager.Instance.GetLongServerTimeSeconds();

    /// <summary>Fetches the list. Null while that is under way, and when one that has ended was asked for just now.</summary>
    internal async Task<Reply<MissionsTold>?> Refresh()
    {
        if (Refreshing || HasEnded && m_Cooldown?.IsOver() == false) return null;
        m_Cooldown = new Seconds(CALL_COOLDOWN_SECONDS);
        return await m_Refreshing.During(ask);
    }

    internal void Apply(MissionsTold told)
    {
        SetMissions(told.Missions);
        foreach (var points in told.Achievements) Apply(points);
    }

    /// <summary>Takes points that came with another list, when they are of the same time as this one.</summary>
    internal void TakeBeside(MissionsTold told)
    {
        foreach (var points in told.Achievements)
            if (points.EndTime == Achievement?.EndTime) Apply(points);
    }

    internal void Apply(AchievementClaimed claimed)
    {
        if (Achievement is null || claimed.NextAchievement is not { } next) return;
        Achievement.Progress = next.Progress;
        foreach (var level in Achievement.Levels) level.Claimed |= level.Level <= claimed.ClaimedLevel;
    }

    private void Apply(AchievementData points)
    {
        if (points.Type == Type) Achievement = points;
    }
}
