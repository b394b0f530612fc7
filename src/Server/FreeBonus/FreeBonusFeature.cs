using System.Text.Json.Nodes;
using Quillfern.Protocol.FreeBonus;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Leagues;

namespace Quillfern.Server.FreeBonus;

/// <summary>Chips and board money that every player can collect every few hours.</summary>
public sealed class FreeBonusFeature(Services services) : Feature
{
    private const int CHANNELS = 2;
    private const int LEVELS = 30;

    private static readonly long[] m_Pauses = [4 * 60 * 60, 8 * 60 * 60];

    public override string Name => "freeBonus";

    public override IReadOnlyList<string> Storage =>
    [
        """
        CREATE TABLE free_bonus (
            account INTEGER NOT NULL REFERENCES account (id), channel INTEGER NOT NULL, paid_at INTEGER NOT NULL, PRIMARY KEY (account, channel)) STRICT, WITHOUT ROWID
        """,
        "INSERT INTO ration (account, what, last) SELECT account, 'free_bonus' || channel, paid_at FROM free_bonus",
        "DROP TABLE free_bonus",
    ];

    public override void AddTo(Commands commands) => commands.On<CollectBonus, CollectBonusData>((call, request) => Collect(call.Player, request.Channel));

    // Clients show the perks of league ranks only if this feature exists, because ranks raise the free bonuses.
    public override void Configure(JsonObject dataPairs, JsonObject gameConfig)
    {
        if (services.Get<LeaguesFeature>() is not null) dataPairs[LeagueSettings.HAS_PERKS] = "true";
    }

    public override void AddGameData(Account player, JsonObject gameData) => new FreeBonusData
    {
        Bonuses = [.. Enumerable.Range(0, CHANNELS).Select(channel => Of(player, channel))],
        AllBonuses = [.. Enumerable.Range(0, CHANNELS).Select(static channel => Enumerable.Range(1, LEVELS).Select(level => At(channel, level)).ToArray())],
    }.AddTo(gameData);

    private static BonusReward At(int channel, int level) =>
        channel == 0 ? new() { Chips = 5_000L * Math.Min(level, LEVELS) } : new() { Gold = 10 + 2 * Math.Min(level, LEVELS) };

    private CollectBonusData Collect(Account player, int channel)
    {
        if (channel is < 0 or >= CHANNELS) throw Refusal.Unreadable($"There is no bonus {channel}.");
        if (!services.Rations.TryTake(player.Id, RationOf(channel), m_Pauses[channel])) return Of(player, channel);
        var paid = Raised(player.Id, At(channel, player.Level));
        services.Purse.Give(player.Id, Prize.Chips(paid.Chips), Prize.BoardMoney(paid.Gold));
        var next = Of(player, channel);
        (next.RewardClaimed, next.CollectedBonus) = (true, paid);
        return next;
    }

    private CollectBonusData Of(Account player, int channel) => new()
    {
        Channel = channel,
        StartTime = services.Rations.LastOf(player.Id, RationOf(channel)),
        EndTime = services.Rations.NextOf(player.Id, RationOf(channel), m_Pauses[channel]),
        Reward = At(channel, player.Level),
    };

    private static string RationOf(int channel) => $"free_bonus{channel}";

    private BonusReward Raised(int player, BonusReward bonus)
    {
        if (services.Get<LeaguesFeature>()?.PerksOf(player) is not { } perks) return bonus;
        return new()
        {
            Chips = Protocol.Leagues.GeneralLeagueOverrideData.Raise(bonus.Chips, perks.bonusCollectChipsMultiplier),
            Gold = Protocol.Leagues.GeneralLeagueOverrideData.Raise(bonus.Gold, perks.bonusCollectGoldMultiplier),
        };
    }
}
