using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Social;
using Quillfern.Protocol.LuckyDice;

namespace Quillfern.Game.LuckyDice;

/// <summary>Lets the server throw the dice. It has decided and paid when the answer comes; nothing is ever thrown twice.</summary>
public sealed class LuckyDiceManager : PlayerManager<LuckyDiceManager>
{
    private const string LUCKY_DICE_SHOWN_IN_HUB = "LUCKY_DICE_SHOWN_IN_HUB", LUCKY_DICE_LEVEL = "LUCKY_DICE_LEVEL";
    private const string HAS_ROLLED = "luckyDiceHasRolledSaveKey", HAS_BEEN_SHOWN = "luckyDiceShownSaveKey";

    public LuckyDiceManager() => Game = new DiceGame(this);

    public DiceGame Game { get; }

    /// <summary>The player has been at the dice. Before that nothing calls him there.</summary>
    public static bool HasBeenShown
    {
        get => SaveAndLoadProxy.Instance.LoadBool(HAS_BEEN_SHOWN);
        set => SaveAndLoadProxy.Instance.SaveBool(HAS_BEEN_SHOWN, value);
    }

    /// <summary>Null until the server has told the rules.</summary>
    public LuckyDiceConfig? Config { get; private set; }

    public static bool LuckyDiceShownInHUB => DataPairManager.Instance.GetBool(LUCKY_DICE_SHOWN_IN_HUB);

    /// <summary>From this level on the player can throw. Known before the rules, so that it is told in time what a level opens.</summary>
    public int StartingLevel => Config?.startingLevel ?? DataPairManager.Instance.GetInt(LUCKY_DICE_LEVEL, 0);

    public bool Locked => UserManager.Instance.Information.Level < (Config?.startingLevel ?? int.MaxValue);

    /// <summary>What the player may lay for nothing at his level.</summary>
    public FreeRollLevel? FreeRollLevelInfo =>
        Config?.freeRollLevels.Where(static one => one.level <= UserManager.Instance.Information.Level).MaxBy(static one => one.level)
            ?? Config?.freeRollLevels.MinBy(static one => one.level);

    public bool FreeRollAvailable => !Locked && FreeRollLevelInfo is not null && Config!.userFreeRollCooldown <= TimeManager.Instance.GetLongServerTimeSeconds();

    /// <summary>The highest stake that is a small part of what the player owns; before his first roll it is smaller.</summary>
    public long GetRecommendedBet()
    {
        if (Config is not { betOptions.Count: > 0 } rules) return 0;
        var factor = SaveAndLoadProxy.Instance.LoadBool(HAS_ROLLED) ? rules.betFactor : rules.betFactorFirstSession;
        var most = MathF.Round(Wallet.Instance.Chips / (float)Math.Max(1, factor), MidpointRounding.ToEven);
        return rules.betOptions.LastOrDefault(bet => bet <= most, rules.betOptions[0]);
    }

    /// <summary>Null when no answer came: there is no line, or it took too long. The same bet then gets the answer that is missing.</summary>
    public async Task<LuckyDiceRoll?> Roll(IEnumerable<LuckyDiceBet> bets, bool isFree)
    {
        var answers = await SocialLayerManager.Instance.Ask(LuckyDiceCommands.ROLL, new RollLuckyDice { bets = [.. bets], freeRoll = isFree }, lapses: true);
        if (answers is null && !IsDestroyed) Ask();
        return answers?.Find<LuckyDiceRoll>(LuckyDiceCommands.ROLLED);
    }

    internal void Take(LuckyDiceConfig told) => Config = told;

    protected override void OnCreate()
    {
        Hear(SocialLayerManager.Instance.Joined, Ask);
        SocialLayerManager.Instance.Listen<LuckyDiceConfig>(LuckyDiceCommands.INIT, Take);
        SocialLayerManager.Instance.Listen<LuckyDiceRoll>(LuckyDiceCommands.ROLLED, roll =>
        {
            if (roll.success) SaveAndLoadProxy.Instance.SaveBool(HAS_ROLLED, true);
            Config?.userFreeRollCooldown = roll.freeRollCooldownEndTime;
        });
    }

    /// <summary>The answer tells what the player owns, too.</summary>
    private static void Ask() => SocialLayerManager.Instance.Send(LuckyDiceCommands.INITIATE);
}
