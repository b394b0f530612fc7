using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boosters;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Boosters;

public static class BoostersEvents
{
    /// <summary>Raised when the server has reported a booster that doesn't end before the one known so far.</summary>
    public static readonly Event OnBoosterMultiplierActivated = new();
}

/// <summary>
/// Manages the boosters, which multiply experience, club points or league points for some time. The server does the counting; this class
/// knows how long a booster lasts.
/// </summary>
public sealed class BoostersManager : PlayerManager<BoostersManager>
{
    private const long SHORTEST_TO_TELL = 60;

    private bool m_HasReminded;
    private XpMultiplier m_Experience = new();
    private CommunityMultiplier m_Community = new();
    private LeagueMultiplier m_League = new();

    public int ExperienceMultiplier => ExperienceMultiplierActive ? m_Experience.Multiplier : 1;
    public bool ExperienceMultiplierActive => ExperienceMultiplierTimeLeft > 0;

    /// <summary>
    /// Whether to remind the player now that experience is multiplied: once after each start, if enough time is left.
    /// </summary>
    public bool IsReminderDue => !m_HasReminded && ExperienceMultiplierTimeLeft > SHORTEST_TO_TELL;

    /// <summary>Called when the player can read the reminder.</summary>
    public void RecordReminder() => m_HasReminded = true;

    /// <summary>Seconds for which experience is still multiplied; 0 if no booster runs.</summary>
    public long ExperienceMultiplierTimeLeft => TimeLeft(m_Experience);

    public int CommunityPointsMultiplier => CommunityMultiplierTimeLeft > 0 ? m_Community.Multiplier : 1;
    public long CommunityMultiplierTimeLeft => TimeLeft(m_Community);

    public int LeaguePointsMultiplier => LeagueMultiplierTimeLeft > 0 ? m_League.Multiplier : 1;
    public long LeagueMultiplierTimeLeft => TimeLeft(m_League);

    /// <summary>Uses up a booster, and confirms to the player that it runs.</summary>
    public async Task Use(ItemData booster, Text title)
    {
        if (await InventoryManager.Instance.UseItem(booster))
            PopupManager.Instance.Show(new Reward(RewardType.Of(Prize.Item(booster.ItemId)) with { Target = null }, title, 1));
    }

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Apply);
        ExternalCommunicationManager.Instance.Listen<XpMultiplier>(result => Extend(ref m_Experience, result));
        ExternalCommunicationManager.Instance.Listen<CommunityMultiplier>(result => Extend(ref m_Community, result));
        ExternalCommunicationManager.Instance.Listen<LeagueMultiplier>(result => Extend(ref m_League, result));
    }

    private static long TimeLeft(BoosterMultiplier booster) => TimeManager.Instance.SecondsUntil(booster.EndTime);

    private void Apply(GameData data)
    {
        Extend(ref m_Experience, HttpRecord.Read<XpMultiplier>(data.All));
        Extend(ref m_Community, HttpRecord.Read<CommunityMultiplier>(data.All));
        Extend(ref m_League, HttpRecord.Read<LeagueMultiplier>(data.All));
    }

    /// <summary>Applies a booster, unless a longer one is running.</summary>
    private static void Extend<T>(ref T known, T result) where T : BoosterMultiplier
    {
        if (result.EndTime < known.EndTime) return;
        known = result;
        BoostersEvents.OnBoosterMultiplierActivated.Raise();
    }
}
