using Quillfern.GameBase.Core.Events;

namespace Quillfern.GameBase.Core.Player;

/// <summary>
/// The signed-in player. A restart of the game replaces this object with a new, empty one. The object itself isn't stored on the device.
/// </summary>
public sealed class UserInformation
{
    private int m_Level;
    private long m_Experience;

    public string Name { get; set; } = "";

    /// <summary>The picture that the player has chosen as their portrait.</summary>
    public string Avatar { get; set; } = "";

    /// <summary>The player's id. -1 while nobody is signed in.</summary>
    public long UserID { get; set; } = -1;

    /// <summary>The log-in token. It must never appear in any text.</summary>
    public string Token { get; set; } = "";

    /// <summary>The chips that a new player receives as a welcome. 0 for all other players.</summary>
    public long StartChips { get; set; }

    public bool Developer { get; set; }
    public long CreationDate { get; set; }
    public bool NeedsTutorial { get; set; }

    /// <summary>The country where the player lives. Empty if the server doesn't send it.</summary>
    public string Country { get; set; } = "";

    /// <summary>The country from which the player is playing today. Empty if the server doesn't send it.</summary>
    public string SessionCountry { get; set; } = "";

    /// <summary>Server seconds at which somebody has requested a new password for this account. 0 if nobody has.</summary>
    public long PasswordAskedAt { get; set; }

    /// <summary>The ids of tables that the player has unlocked by a purchase. The player can use these tables at any level.</summary>
    public IReadOnlyList<int> UnlockedTournaments { get; set; } = [];

    /// <summary>The chips in the bank, without those at tables.</summary>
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

    /// <summary>The highest level for which the player has already been shown what it unlocks. Set once, at the log-in.</summary>
    public int ToldLevel { get; set; }

    /// <summary>Returns the experience gained within the current level.</summary>
    public long GetExperience() => m_Experience;

    /// <summary>
    /// Applies the level and the experience within it, as the server counts them. Does nothing before the player is known.
    /// </summary>
    public void SetExperience(int level, long value)
    {
        if (Level == 0 || level == 0 || (level, value) == (Level, m_Experience)) return;
        if (level < Level) Level = level;
        SetExperience(LevelManager.Instance.ExperienceBetween(Level, level) + value);
    }

    /// <summary>
    /// Applies a new total of experience for the current level, and raises the level as far as that total reaches. At the last level, the
    /// experience stops at what the level needs. Does nothing without a table of levels.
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

    /// <summary>
    /// Lets a table show the experience that the player has gained there. The player's total already contains this amount if the server
    /// reports balances.
    /// </summary>
    /// <param name="gained">The experience gained.</param>
    /// <param name="gameId">The table's id.</param>
    /// <param name="isForPlace">Whether the experience is for a place in a cup and not for a hand.</param>
    public void ShowGained(long gained, string gameId, bool isForPlace = false)
    {
        if (!UserManager.Instance.Server.ReportsPurse) SetExperience(m_Experience + gained);
        var (level, before) = (Level, m_Experience - gained);
        while (before < 0 && LevelManager.Instance.GetLevelData(level - 1) is { } last)
        {
            before += last.ExperienceNeeded;
            level--;
        }
        var change = new ExperienceData(gained, Math.Max(0, before), m_Experience, NeededAt(level), Level - level)
        { IsForPlace = isForPlace, NeededNow = NeededAt(Level) };
        UserEvents.OnExperienceChangedInPoker.Raise(change, gameId);

        // No level follows the highest one, so its bar is full.
        static long NeededAt(int level) => LevelManager.Instance.IsHighest(level) ? 0 : LevelManager.Instance.GetLevelData(level)?.ExperienceNeeded ?? 0;
    }
}
