using Quillfern.GameBase.Calendar;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>
/// A hunt for the mansion. Its missions bring points that lead from checkpoint to checkpoint. It has one chest, which gets better with each
/// checkpoint.
/// </summary>
public sealed class MansionHuntController : MissionController
{
    private readonly long[] m_PointsNeeded;

    public MansionHuntController(GameEvent gameEvent) : base(MissionTypes.HUNT)
    {
        GameEvent = gameEvent;
        Achievement = gameEvent.Data.Achievement;
        SetMissions(gameEvent.Data.Missions ?? []);
        // The server's target for a level counts only the points since the level before, so the targets are added up.
        var sum = 0L;
        m_PointsNeeded = [.. (Achievement?.Levels ?? []).Select(level => sum += level.Target)];
    }

    public GameEvent GameEvent { get; }
    public override string Name => $"{Type}{GameEvent.Data.GameEventID}";

    public override MissionGroupType? Game => MissionGroupType.All.FirstOrDefault(game => game.Title == GameEvent.Data.EventTitleLanguageKey);

    public override bool HasEnded => GameEvent.State == GameEventState.Inactive;
    public override long SecondsLeft => GameEvent.SecondsLeft;

    /// <summary>True during the hunt, and afterwards while something can still be claimed.</summary>
    public override bool IsShown => GameEvent.State == GameEventState.Active || HasEnded && (HasReward || ClaimableCount > 0);

    /// <summary>The hunt's colour, as the names of its drawings contain it: green, pink, yellow, red, or else blue.</summary>
    public string Colour => GameEvent.Data.ThemeColor.ToLowerInvariant() is "green" or "pink" or "yellow" or "red"
        ? GameEvent.Data.ThemeColor.ToLowerInvariant()
        : "blue";
    public override string PointsIcon => "icons/paw_" + Colour;

    public int Levels => m_PointsNeeded.Length;

    /// <summary>The number of the last checkpoint that the player has reached; 0 before the first.</summary>
    public int Checkpoint => m_PointsNeeded.Count(points => Achievement!.Progress >= points);
    public bool IsCompleted => Levels > 0 && Checkpoint == Levels;
    public bool HasClaimedReward => Achievement?.Levels.Any(static level => level.Claimed) == true;

    /// <summary>
    /// The number of missions to claim. 0 when the player has reached the mansion or opened the hunt's chest, since more points are of no use
    /// then.
    /// </summary>
    public override int ClaimableCount => IsCompleted || HasClaimedReward ? 0 : base.ClaimableCount;
    public override bool HasReward => !HasClaimedReward && (HasEnded ? Checkpoint > 0 : IsCompleted);

    /// <summary>Whether the player can begin the hunt again: its best chest has been opened, and enough time is left.</summary>
    public bool CanReplayEvent =>
        GameEvent is { State: GameEventState.Active, Data: { IsReplayable: true } data }
            && GameEvent.SecondsLeft > data.TimeLeftToReplay && Achievement?.Levels is [.., { Claimed: true }];

    /// <summary>Returns the total points that a level needs; 0 for level 0 and for levels that the hunt doesn't have.</summary>
    public long GetMansionHuntPointsPerLevel(int level) => m_PointsNeeded.ElementAtOrDefault(level - 1);

    /// <summary>Returns how far along the road some points lead, 0 to 1. The stretches between two checkpoints are equally long.</summary>
    public float WayOf(long points)
    {
        var level = m_PointsNeeded.Count(needed => points >= needed);
        if (Levels == 0 || level == Levels) return 1;
        var from = GetMansionHuntPointsPerLevel(level);
        return (level + (points - from) / (float)Math.Max(1, m_PointsNeeded[level] - from)) / Levels;
    }

    internal AchievementLevelData? Apply(HuntClaimed claimed)
    {
        // After the hunt's end, missions that the player hadn't claimed count for the chest, too.
        if (HasEnded)
            foreach (var mission in Missions.Where(static mission => mission.IsClaimable))
            {
                mission.IsClaimed = true;
                AddPoints(mission.Rewards.Where(static reward => reward.Type == MissionRewards.HUNT_POINTS).Sum(static reward => reward.Value));
            }
        var level = Achievement?.Levels.FirstOrDefault(level => level.Level == claimed.ClaimedAchievementLevel);
        if (level is not null) level.Claimed = true;
        return level;
    }

    /// <summary>Resets all missions and points for a replay. There is only one replay of each hunt.</summary>
    internal void ResetAllProgress()
    {
        GameEvent.Data.IsReplayable = false;
        foreach (var mission in Missions) (mission.Progress, mission.IsClaimed) = (0, false);
        if (Achievement is null) return;
        Achievement.Progress = 0;
        foreach (var level in Achievement.Levels) level.Claimed = false;
    }
}
