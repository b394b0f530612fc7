using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.LuckyDice;

/// <summary>Three dice with six signs, over the social line.</summary>
public static class LuckyDiceCommands
{
    public const string INITIATE = "initiateLuckyDice";
    public const string INIT = "luckyDiceInit";
    public const string ROLL = "rollLuckyDice";
    public const string ROLLED = "luckyDiceRoll";
}

/// <summary>Why a roll is refused. What was laid is still the player's.</summary>
public static class LuckyDiceErrors
{
    public const string BETS_LIST_EMPTY = "bets_list_empty";
    public const string INVALID_BET = "invalid_bet";
    public const string NOT_ENOUGH_CHIPS = "not_enough_chips";
    public const string LEVEL_TOO_LOW = "level_too_low";
    public const string FREE_ROLL_COOLDOWN_ACTIVE = "free_roll_cooldown_active";
}

/// <summary>From this level on so many free chips can be laid.</summary>
public sealed class FreeRollLevel : SocketRecord
{
    public int level;
    public int chipsAmount;
    public long chipsValue;

    protected override void Fields(SocketKeys keys) =>
        (level, chipsAmount, chipsValue) = (keys.Int("level", level), keys.Int("chipsAmount", chipsAmount), keys.Long("chipsValue", chipsValue));
}

/// <summary>The rules, told anew with every connection.</summary>
public sealed class LuckyDiceConfig : SocketRecord
{
    public bool success = true;

    /// <summary>What the player owns. An answer to a roll may have been lost with the last connection.</summary>
    public Balance? bank;
    public int startingLevel;

    /// <summary>From the lowest on. No sign bears more than the highest.</summary>
    public List<long> betOptions = [];

    /// <summary>The bet that is proposed is this part of what the player owns.</summary>
    public int betFactor = 1;

    /// <summary>The bet that is proposed until the player has thrown once is this part of what he owns.</summary>
    public int betFactorFirstSession = 1;
    public List<int> autoplayOptions = [];

    /// <summary>From the highest level on.</summary>
    public List<FreeRollLevel> freeRollLevels = [];

    /// <summary>Server seconds from which a free roll can be had.</summary>
    public long userFreeRollCooldown;

    protected override void Fields(SocketKeys keys)
    {
        success = keys.Bool("success", success);
        bank = Balance.Of(keys, bank);
        startingLevel = keys.Int("startingLevel", startingLevel);
        betOptions = keys.List("betOptions", betOptions, static one => one.Get<long>(), static bet => bet);
        betFactor = keys.Int("betFactor", betFactor);
        betFactorFirstSession = keys.Int("betFactorFirstSession", betFactorFirstSession);
        autoplayOptions = keys.Ints("autoplayOptions", autoplayOptions);
        freeRollLevels = keys.List("freeRollLevels", freeRollLevels);
        userFreeRollCooldown = keys.Long("userFreeRollCooldown", userFreeRollCooldown);
    }
}

/// <summary>Chips of one kind.</summary>
public sealed class LuckyDiceChips : SocketRecord
{
    public long value;
    public int amount;

    protected override void Fields(SocketKeys keys) => (value, amount) = (keys.Long("value", value), keys.Int("amount", amount));
}

/// <summary>What lies on a sign.</summary>
public sealed class LuckyDiceBet : SocketRecord
{
    public int index;
    public List<LuckyDiceChips> chips = [];

    public long Total => chips.Sum(static chip => chip.value * chip.amount);

    protected override void Fields(SocketKeys keys) => (index, chips) = (keys.Int("index", index), keys.List("chips", chips));
}

public sealed class RollLuckyDice : SocketRecord
{
    public List<LuckyDiceBet> bets = [];
    public bool freeRoll;

    protected override void Fields(SocketKeys keys) => (bets, freeRoll) = (keys.List("bets", bets), keys.Bool("freeRoll", freeRoll));
}

/// <summary>What a sign has won, its stake included.</summary>
public sealed class LuckyDiceWinning : SocketRecord
{
    public int index;
    public long winAmount;

    protected override void Fields(SocketKeys keys) => (index, winAmount) = (keys.Int("index", index), keys.Long("winAmount", winAmount));
}

public sealed class LuckyDiceRoll : SocketRecord
{
    public bool success;

    /// <summary>One of <see cref="LuckyDiceErrors"/>, when it was refused.</summary>
    public string message = "";

    /// <summary>The wins are in it already.</summary>
    public Balance? bank;

    /// <summary>The sign that each of the dice shows.</summary>
    public List<int> rolls = [];

    /// <summary>Signs that have won nothing are missing.</summary>
    public List<LuckyDiceWinning> winnings = [];
    public bool isFreeRoll;
    public long freeRollCooldownEndTime;

    protected override void Fields(SocketKeys keys)
    {
        success = keys.Bool("success", success);
        message = keys.Text("message", message);
        bank = Balance.Of(keys, bank);
        rolls = keys.Ints("rolls", rolls);
        winnings = keys.List("winnings", winnings);
        isFreeRoll = keys.Bool("isFreeRoll", isFreeRoll);
        freeRollCooldownEndTime = keys.Long("freeRollCooldownEndTime", freeRollCooldownEndTime);
    }
}
