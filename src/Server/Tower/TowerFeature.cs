using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.SideGames;
using Quillfern.Protocol.Tower;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Missions;
using Quillfern.Server.SideGames;

namespace Quillfern.Server.Tower;

/// <summary>A game in which players climb a tower of cards. Each safe card leads one floor up, where the bet is worth more.</summary>
public sealed class TowerFeature(Services services) : Feature
{
    private const int LEVEL = 3;

    private readonly ClimbStore m_Climbs = new(services.Database);
    private readonly LastStake m_LastBet = new(services, "towerGame");

    /// <summary>By player, the safe cards that a test has chosen for the next climb.</summary>
    private readonly Dictionary<int, int[]> m_Chosen = [];

    public override string Name => "tower";

    public override IReadOnlyList<string> Storage => [ClimbStore.STORAGE, LastStake.STORAGE];

    /// <inheritdoc cref="Climb.Worth"/>
    public long ChipsOf(int player) => m_Climbs.Find(player)?.Worth ?? 0;

    public override void AddTo(Commands commands)
    {
        commands.On<GetTowerConfig, TowerConfigResult>((call, _) =>
        {
            // The player's game may have missed what a climb has cost or paid, so the answer includes the balance.
            call.TellsBank = true;
            return new() { Config = Describe(call.PlayerId) };
        });
        commands.On<StartTowerRound, TowerRoundStarted>((call, request) => Start(call, request));
        commands.On<SelectTowerTile, TowerTileSelected>(Select);
        commands.On<CashOutTower, TowerCashedOut>((call, _) => CashOut(call));
    }

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig)
    {
        dataPairs[TowerSettings.PERCENTAGE] = "100";
        dataPairs[TowerSettings.LEVEL] = $"{LEVEL}";
    }

    public override void AddGameData(Account player, JsonObject gameData)
    {
        if (m_LastBet.ToPropose(player.Id) is { } bet) new LastStakes { Tower = bet }.AddTo(gameData);
    }

    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "tower") return null;
        m_Chosen[order.Int("userId")] = [.. order.Array("safe").Select(static row => row.EnumerateArray().Sum(static tile => 1 << tile.GetInt32()))];
        return [];
    }

    private TowerConfiguration Describe(int player) => new()
    {
        MinimumRequiredLevel = LEVEL,
        BetFactor = 50,
        BetFactorFirstSession = 100,
        BetOptions = TowerPlan.Bets,
        Difficulties = TowerPlan.Difficulties,
        UserState = m_Climbs.Find(player) is not { } climb ? new() : new()
        {
            HasActiveRound = true,
            DifficultyId = climb.Difficulty.DifficultyId,
            BetAmount = climb.Bet,
            CurrentRowIndex = climb.Row,
            PreviousRowTileIndexes = climb.Picks,
        },
    };

    private TowerRoundStarted Start(CommandCall call, StartTowerRound request)
    {
        var player = call.Player;
        if (m_Climbs.Find(player.Id) is not null) return new() { Message = TowerAnswer.ROUND_ALREADY_STARTED };
        if (player.Level < LEVEL || TowerPlan.Find(request.DifficultyId) is not { } difficulty || !TowerPlan.Bets.Contains(request.BetAmount))
            return new() { Message = "There is no such bet" };
        if (!services.Purse.TryTake(player.Id, Prize.Chips(request.BetAmount))) return new() { Message = TowerAnswer.NOT_ENOUGH_BET_CHIPS };
        m_LastBet.Save(player.Id, request.BetAmount);
        var safe = TowerPlan.Draw(Random.Shared, difficulty);
        if (m_Chosen.Remove(player.Id, out var chosen)) chosen.AsSpan(0, Math.Min(chosen.Length, safe.Length)).CopyTo(safe);
        m_Climbs.Save(player.Id, new(difficulty, request.BetAmount, safe, []));
        services.Get<MissionsFeature>()?.Count(call, (MissionKeywords.PLAY_TOWER, 1));
        return new() { Success = true };
    }

    private TowerTileSelected Select(CommandCall call, SelectTowerTile request)
    {
        var player = call.PlayerId;
        if (m_Climbs.Find(player) is not { } climb
            || request.RowIndex != climb.Row || request.TileIndex < 0 || request.TileIndex >= climb.Difficulty.TilesPerRow)
            return new() { Message = "This card can't be turned now" };
        if (!climb.IsSafe(request.TileIndex))
        {
            m_Climbs.Remove(player);
            return new() { Success = true, NextRowIndex = climb.Row, CorrectPath = climb.Path };
        }
        var higher = climb with { Picks = [.. climb.Picks, request.TileIndex] };
        var isTop = higher.Row == climb.Difficulty.TotalRows;
        services.Get<MissionsFeature>()?.Count(call, (MissionKeywords.CLIMB_TOWER, 1));
        if (isTop) PayOut(call, higher);
        else m_Climbs.Save(player, higher);
        return new()
        {
            Success = true,
            CorrectTileGuessed = true,
            ReachedEnd = isTop,
            Payout = higher.Payout,
            CurrentMultiplierIndex = climb.Row,
            NextRowIndex = isTop ? climb.Row : higher.Row,
            CorrectPath = isTop ? climb.Path : [],
        };
    }

    private TowerCashedOut CashOut(CommandCall call)
    {
        if (m_Climbs.Find(call.PlayerId) is not { Row: > 0 } climb) return new() { Message = "There is nothing to take yet" };
        PayOut(call, climb);
        return new() { Success = true, Payout = climb.Payout, CorrectPath = climb.Path };
    }

    private void PayOut(CommandCall call, Climb climb)
    {
        services.Purse.Give(call.PlayerId, Prize.Chips(climb.Payout));
        services.Get<MissionsFeature>()?.Count(call,
            (MissionKeywords.WIN_CHIPS_TOWER, climb.Payout), (MissionKeywords.WIN_CHIPS_TOWER_AT + climb.Difficulty.DifficultyId, climb.Payout));
        m_Climbs.Remove(call.PlayerId);
    }
}
