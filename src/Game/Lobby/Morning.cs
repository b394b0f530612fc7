using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Tables;

namespace Quillfern.Game.Lobby;

/// <summary>The part of the player's day before their first table.</summary>
public sealed class Morning : Singleton<Morning>
{
    private const string PLAYED_TODAY = "playedToday";

    private bool m_HasPlayed;

    /// <summary>Whether the player hasn't been at a table today. Until they have, reminders of clubs and hunts wait.</summary>
    public bool IsOn => !m_HasPlayed;

    protected override void OnCreate()
    {
        Hear(GameEvents.OnGameDataProcessed, () => m_HasPlayed = Cooldowns.CountToday(PLAYED_TODAY) > 0);
        HearAny(GamesControllerEvents.OnGameStarted, RecordPlaying);
    }

    /// <summary>Records each table, since a new day may have begun after the last one.</summary>
    private void RecordPlaying()
    {
        m_HasPlayed = true;
        Cooldowns.TryTakeToday(PLAYED_TODAY, "1");
    }
}
