using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Leagues;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.FreeBonus;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.FreeBonus;

public enum FreeBonusChannel
{
    Chips,
    HalvestraMoney,
}

public static class FreeBonusEvents
{
    /// <summary>Raised when a free bonus has become ready, has been collected, or has another value.</summary>
    public static readonly Event OnStatusUpdated = new();
}

/// <summary>Manages the free chips and the free board money. Each becomes ready again after some time.</summary>
public sealed class FreeBonusManager : PlayerManager<FreeBonusManager>
{
    private readonly bool[] m_IsAsked = new bool[2], m_WasReady = new bool[2];
    private IReadOnlyList<IReadOnlyList<BonusReward>> m_AllBonuses = [];
    private CollectBonusData[] m_Bonuses = [];

    /// <summary>Whether the server gives this currency for free. Some servers only give chips.</summary>
    public bool Has(FreeBonusChannel channel) => (int)channel < m_Bonuses.Length;

    public bool CanClaimFreeBonus(FreeBonusChannel channel) => Has(channel) && !m_IsAsked[(int)channel] && SecondsLeft(channel) <= 0;

    public long SecondsLeft(FreeBonusChannel channel) => TimeManager.Instance.SecondsUntil(Of(channel).EndTime);

    /// <summary>Returns the basic amount of a free bonus, without what the player's league rank adds.</summary>
    public long GetReward(FreeBonusChannel channel) => AmountOf(channel, Of(channel).Reward);

    /// <summary>Returns the amount of a free bonus that the player gets, with what their league rank adds.</summary>
    public long GetLeaguePerkReward(FreeBonusChannel channel) =>
        Math.Max(GetReward(channel), LeaguePerks.Instance.OwnValue(PerkOf(channel)));

    /// <summary>Returns a free bonus as something that another popup can offer. Null if it can't be claimed now.</summary>
    public Handout? HandoutOf(FreeBonusChannel channel) => CanClaimFreeBonus(channel)
        ? new(Text.Key("TO_THE_WELL"), GetLeaguePerkReward(channel), static () => PopupManager.Instance.Show<FreeChipsPopup>())
        : null;

    /// <summary>Claims a free bonus and shows it. If it had already been claimed, a message says so.</summary>
    public async Task CollectBonus(FreeBonusChannel channel)
    {
        if (!CanClaimFreeBonus(channel)) return;
        m_IsAsked[(int)channel] = true;
        // The player may close the window before the answer.
        var isAtWell = PopupManager.Instance.IsPopupOpen<FreeChipsPopup>();
        var reply = await ExternalCommunicationManager.Instance.Ask(new CollectBonus { Channel = (int)channel });
        if (IsDestroyed) return;
        m_IsAsked[(int)channel] = false;
        var isAnswered = reply.IsResult(out var bonus);
        if (isAnswered) m_Bonuses[(int)channel] = bonus!;
        FreeBonusEvents.OnStatusUpdated.Raise();
        if (bonus is { RewardClaimed: true })
        {
            var paid = AmountOf(channel, bonus.CollectedBonus);
            PopupManager.Instance.Show(
                Reward.Of(channel == FreeBonusChannel.Chips ? Prize.Chips(paid) : Prize.BoardMoney(paid), Text.Key("FREE_BONUS_CLAIMED")) with
                {
                    IsOverHand = PopupManager.Instance.IsTableInSight,
                    LeavesWindow = isAtWell,
                });
        }
        else if (isAnswered) PopupManager.Instance.ShowMessage(Text.Key("ALREADY_CLAIMED_TITLE"), Text.Key("ALREADY_CLAIMED_MESSAGE"));
    }

    internal void Apply(FreeBonusData result)
    {
        (m_Bonuses, m_AllBonuses) = ([.. result.Bonuses.Take(2)], result.AllBonuses);
        ReportRewards();
    }

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Apply);
        Hear(TimeEvents.OnSecondPassed, NoteReady);
        Hear(UserEvents.OnLevelChanged, Grow);
    }

    private static long AmountOf(FreeBonusChannel channel, BonusReward reward) => channel == FreeBonusChannel.Chips ? reward.Chips : reward.Gold;

    private static LeagueOverrideType PerkOf(FreeBonusChannel channel) =>
        channel == FreeBonusChannel.Chips ? LeagueOverrideType.DailyChipsBonus : LeagueOverrideType.DailyHalvestraMoneyBonus;

    private CollectBonusData Of(FreeBonusChannel channel) => Has(channel) ? m_Bonuses[(int)channel] : new();

    private void Apply(GameData data) => Apply(HttpRecord.Read<FreeBonusData>(data.All));

    private void NoteReady()
    {
        var hasChanged = false;
        for (var channel = 0; channel < m_WasReady.Length; channel++)
        {
            var isReady = CanClaimFreeBonus((FreeBonusChannel)channel);
            hasChanged |= isReady != m_WasReady[channel];
            m_WasReady[channel] = isReady;
        }
        if (hasChanged) FreeBonusEvents.OnStatusUpdated.Raise();
    }

    /// <summary>Raises the bonuses to those of the new level.</summary>
    private void Grow(int level, int before)
    {
        for (var channel = 0; channel < m_Bonuses.Length; channel++)
            if (m_AllBonuses.ElementAtOrDefault(channel) is { Count: > 0 } levels) m_Bonuses[channel].Reward = levels[Math.Clamp(level, 1, levels.Count) - 1];
        ReportRewards();
    }

    /// <summary>Reports the basic bonuses, from which the league calculates the higher bonuses of its ranks.</summary>
    private void ReportRewards()
    {
        LeaguePerks.Instance.DailyChips = GetReward(FreeBonusChannel.Chips);
        LeaguePerks.Instance.DailyBoardMoney = GetReward(FreeBonusChannel.HalvestraMoney);
        FreeBonusEvents.OnStatusUpdated.Raise();
    }
}
