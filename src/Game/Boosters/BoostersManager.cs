using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Boosters;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Boosters;

public static class BoostersEvents
{
    /// <summary>A booster begins, or has become longer.</summary>
    public static Action? OnBoosterMultiplierActivated;
}

/// <summary>While a booster runs, experience counts several times. The server counts; this tells for how long.</summary>
public sealed class BoostersManager : PlayerManager<BoostersManager>
{
    private XpMultiplier m_Experience = new();

    public int ExperienceMultiplier => ExperienceMultiplierActive ? m_Experience.Multiplier : 1;
    public bool ExperienceMultiplierActive => ExperienceMultiplierTimeLeft > 0;

    /// <summary>In seconds; 0 when none runs.</summary>
    public long ExperienceMultiplierTimeLeft => Math.Max(0, m_Experience.EndTime - TimeManager.Instance.GetLongServerTimeSeconds());

    /// <summary>Uses one up, and shows that it works.</summary>
    public async Task Use(ItemData booster)
    {
        if (await InventoryManager.Instance.UseItem(booster))
            PopupManager.Instance.Show(new Reward(RewardType.Of(Prize.Item(booster.ItemId)), Text.Key("XP_BOOSTER_RUNS"), 1));
    }

    protected override void OnCreate()
    {
        LoadEvents.OnGameDataRead += Take;
        ExternalCommunicationManager.Instance.Listen<XpMultiplier>(Take);
    }

    protected override void OnDestroy() => LoadEvents.OnGameDataRead -= Take;

    private void Take(GameData data) => Take(HttpRecord.Read<XpMultiplier>(data.All));

    /// <summary>A running booster is never made shorter.</summary>
    private void Take(XpMultiplier told)
    {
        if (told.EndTime <= m_Experience.EndTime) return;
        m_Experience = told;
        BoostersEvents.OnBoosterMultiplierActivated.Raise();
    }
}
