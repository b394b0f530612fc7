using Quillfern.Game.Core.Events;

namespace Quillfern.Game.Core.Player;

/// <summary>The signed-in player. A restart of the game makes a new, empty one; nothing of it is stored on the device.</summary>
public sealed class UserInformation
{
    private int m_Level;
    private long m_Experience;

    public string Name { get; set; } = "";

    /// <summary>The picture that the player wears as his face.</summary>
    public string Avatar { get; set; } = "";

    /// <summary>-1 while nobody is signed in.</summary>
    public long UserID { get; set; } = -1;

    /// <summary>The log-in token. Never part of any text.</summary>
    public string Token { get; set; } = "";

    /// <summary>What the tutorial pays out, while it still has to be played.</summary>
    public long StartChips { get; set; }

    public bool Developer { get; set; }
    public long CreationDate { get; set; }
    public bool NeedsTutorial { get; set; }

    /// <summary>From where the player plays today; empty when the server doesn't tell.</summary>
    public string SessionCountry { get; set; } = "";

    /// <summary>Server seconds at which somebody has asked for a new password to this account; 0 when nobody has.</summary>
    public long PasswordAskedAt { get; set; }

    /// <summary>Tables that were unlocked by purchase, whatever the level.</summary>
    public IReadOnlyList<int> UnlockedTournaments { get; set; } = [];

    /// <summary>Chips in the bank; what lies at tables is not in it.</summary>
    public long Chips
    {
        get;
        set
        {
            field = value;
            UserEvents.OnChipsChanged.Raise(value);
        }
    }

    public long HalvestraMoney
    {
        get;
        set
        {
            field = value;
            UserEvents.OnHalvestraMoneyChanged.Raise(value);
        }
    }

    public int Level
    {
        get => m_Level;
        set
        {
            var before = m_Level;
            m_Level = value;
            if (before != 0) UserEvents.OnLevelChanged.Raise(value, before);
        }
    }

    /// <summary>Up to this level the player had been told at his log-in what levels open.</summary>
    public int ToldLevel { get; set; }

    /// <summary>Gathered within the current level.</summary>
    public long GetExperience() => m_Experience;

    /// <summary>Takes a level and the experience in it, as the server counts them. Before the player is known nothing happens.</summary>
    public void SetExperience(int level, long value)
    {
        if (Level == 0 || level == 0 || (level, value) == (Level, m_Experience)) return;
        if (level < Level) Level = level;
        SetExperience(LevelManager.Instance.ExperienceBetween(Level, level) + value);
    }

    /// <summary>
    /// Takes a new total for the current level and climbs as many levels as it reaches. At the last level experience stops at what that
    /// level needs. Without a level table nothing happens.
    /// </summary>
    public void SetExperience(long value)
    {
        if (!LevelManager.HasInstance || LevelManager.Instance.Levels.Count == 0) return;
        var (old, remaining, levelUps, needed) = (m_Experience, value, 0, 0L);
        for (var row = LevelManager.Instance.GetLevelData(Level); row is not null;)
        {
            needed = row.ExperienceNeeded;
            if (remaining < needed) break;
            if (LevelManager.Instance.GetLevelData(Level + 1) is not { } next)
            {
                remaining = needed;
                break;
            }
            Level++;
            row = next;
            remaining -= needed;
            levelUps++;
        }
        m_Experience = remaining;
        UserEvents.OnExperienceChanged.Raise(new ExperienceData(value - old, old, remaining, needed, levelUps));
    }

    /// <summary>A table shows what a hand there has brought. The purse has it already.</summary>
    /// <param name="isForPlace">In a cup, and not for a hand.</param>
    public void ShowGained(long gained, string gameId, bool isForPlace = false)
    {
        var (level, before) = (Level, m_Experience - gained);
        while (before < 0 && LevelManager.Instance.GetLevelData(level - 1) is { } last)
        {
            before += last.ExperienceNeeded;
            level--;
        }
        var needed = LevelManager.Instance.GetLevelData(level)?.ExperienceNeeded ?? 0;
        var change = new ExperienceData(gained, Math.Max(0, before), m_Experience, needed, Level - level) { IsForPlace = isForPlace };
        UserEvents.OnExperienceChangedInPoker.Raise(change, gameId);
    }
}
