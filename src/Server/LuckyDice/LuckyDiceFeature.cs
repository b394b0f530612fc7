using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.LuckyDice;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.SideGames;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;
using Quillfern.Server.Missions;
using Quillfern.Server.SideGames;
using Quillfern.Server.Social;

namespace Quillfern.Server.LuckyDice;

/// <summary>The lucky dice, a game with three dice. Once an hour, players can roll with a few free chips.</summary>
public sealed class LuckyDiceFeature(Services services) : Feature
{
    private const int LEVEL = 2;
    private const long PAUSE_SECONDS = 60 * 60;
    private const string FREE_ROLL = "free_roll";

    private readonly SocialLine m_Line = services.Get<SocialFeature>()?.Line ?? throw new InvalidOperationException("The dice need the social connection.");

    private readonly LastStake m_LastChip = new(services, "luckyDice");

    /// <summary>By player, the result that a test has chosen for the next roll.</summary>
    private readonly Dictionary<int, List<int>> m_Chosen = [];

    public override string Name => "luckyDice";

    public override IReadOnlyList<string> Storage =>
        ["CREATE TABLE free_roll (account INTEGER PRIMARY KEY REFERENCES account (id), rolled_at INTEGER NOT NULL) STRICT",
            .. Rations.TakeOver(FREE_ROLL, "rolled_at"), LastStake.STORAGE];

    public override void Begin()
    {
        m_Line.On<EmptyRecord>(LuckyDiceCommands.INITIATE, (player, _) => m_Line.Send(player, LuckyDiceCommands.INIT, new LuckyDiceConfig
        {
            bank = services.Purse.Of(player),
            startingLevel = LEVEL,
            betOptions = [.. DiceTable.Bets],
            betFactor = 50,
            betFactorFirstSession = 100,
            autoplayOptions = [50, 25, 10, 5],
            freeRollLevels = [.. DiceTable.FreeRolls],
            userFreeRollCooldown = NextFreeRoll(player),
        }));
        m_Line.On<RollLuckyDice>(LuckyDiceCommands.ROLL, (player, request) => m_Line.Send(player, LuckyDiceCommands.ROLLED, Roll(player, request)));
    }

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig)
    {
        dataPairs[LuckyDiceSettings.SHOWN_IN_LOBBY] = "true";
        dataPairs[LuckyDiceSettings.LEVEL] = $"{LEVEL}";
    }

    public override void AddGameData(Account player, JsonObject gameData)
    {
        if (m_LastChip.ToPropose(player.Id) is { } chip) new LastStakes { LuckyDice = chip }.AddTo(gameData);
    }

    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "luckyDice") return null;
        m_Chosen[order.Int("userId")] = [.. order.Array("rolls").Select(static one => one.GetInt32())];
        return [];
    }

    private long NextFreeRoll(int player) => services.Rations.NextOf(player, FREE_ROLL, PAUSE_SECONDS);

    private LuckyDiceRoll Roll(int player, RollLuckyDice request)
    {
        if (Refuse(player, request) is { } reason)
            return new()
            {
                message = reason,
                isFreeRoll = request.freeRoll,
                freeRollCooldownEndTime = NextFreeRoll(player),
                bank = services.Purse.Of(player),
            };
        if (!request.freeRoll) m_LastChip.Save(player, request.bets.SelectMany(static bet => bet.chips).Max(static chip => chip.value));
        var rolls = m_Chosen.Remove(player, out var chosen) ? chosen : DiceTable.Throw(Random.Shared);
        var winnings = DiceTable.Winnings(request.bets, rolls);
        var won = winnings.Sum(static won => won.winAmount);
        services.Purse.Give(player, Prize.Chips(won));
        services.Get<MissionsFeature>()?.Count(
            player,
            (MissionKeywords.PLAY_LUCKY_DICE, 1),
            (MissionKeywords.WIN_LUCKY_DICE, won > 0 ? 1 : 0),
            (MissionKeywords.WIN_CHIPS_LUCKY_DICE, won));
        return new()
        {
            success = true,
            rolls = rolls,
            bets = request.bets,
            winnings = winnings,
            isFreeRoll = request.freeRoll,
            freeRollCooldownEndTime = NextFreeRoll(player),
            bank = services.Purse.Of(player),
        };
    }

    /// <summary>
    /// Returns the reason why the dice can't be rolled. If they can, this charges the stake or uses up the free roll, and returns null.
    /// </summary>
    private string? Refuse(int player, RollLuckyDice request)
    {
        var level = services.Accounts.Get(player).Level;
        var stake = request.bets.Sum(static bet => bet.Total);
        if (level < LEVEL) return LuckyDiceErrors.LEVEL_TOO_LOW;
        if (request.bets.Count == 0) return LuckyDiceErrors.BETS_LIST_EMPTY;
        if (!DiceTable.IsValid(request.bets)) return LuckyDiceErrors.INVALID_BET;
        if (!request.freeRoll) return services.Purse.TryTake(player, Prize.Chips(stake)) ? null : LuckyDiceErrors.NOT_ENOUGH_CHIPS;
        var free = DiceTable.FreeRolls.First(one => one.level <= level);
        if (stake > free.chipsAmount * free.chipsValue) return LuckyDiceErrors.INVALID_BET;
        return services.Rations.TryTake(player, FREE_ROLL, PAUSE_SECONDS) ? null : LuckyDiceErrors.FREE_ROLL_COOLDOWN_ACTIVE;
    }
}
