using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.LuckyDice;

/// <summary>
/// Commands for the lucky dice, on the social connection. In this game, players bet on the six signs that three dice can show.
/// </summary>
public static class LuckyDiceCommands
{
    /// <summary>Asks for the rules. The answer is <see cref="INIT"/>, with a <see cref="LuckyDiceConfig"/>.</summary>
    public const string INITIATE = "initiateLuckyDice";
    public const string INIT = "luckyDiceInit";

    /// <summary>
    /// Rolls the dice, with a <see cref="RollLuckyDice"/>. The answer is <see cref="ROLLED"/>, with a <see cref="LuckyDiceRoll"/>.
    /// </summary>
    public const string ROLL = "rollLuckyDice";
    public const string ROLLED = "luckyDiceRoll";
}

/// <summary>Reasons why the server refuses a roll. The player then keeps their stakes. Some servers have further reasons.</summary>
public static class LuckyDiceErrors
{
    public const string BETS_LIST_EMPTY = "bets_list_empty";
    public const string INVALID_BET = "invalid_bet";
    public const string NOT_ENOUGH_CHIPS = "not_enough_chips";
    public const string LEVEL_TOO_LOW = "level_too_low";
    public const string FREE_ROLL_COOLDOWN_ACTIVE = "free_roll_cooldown_active";
}

/// <summary>
/// The highest stake that the house gives for a free roll, for players from a certain level on. All its chips have the value
/// <see cref="chipsValue"/>.
/// </summary>
public sealed class FreeRollLevel : SocketRecord
{
    public int level;
    public int chipsAmount;
    public long chipsValue;

    protected override void Fields(SocketKeys keys) =>
        (level, chipsAmount, chipsValue) = (keys.Int("level", level), keys.Int("chipsAmount", chipsAmount), keys.Long("chipsValue", chipsValue));
}

/// <summary>The rules of the game. They are sent again after each new connection.</summary>
public sealed class LuckyDiceConfig : SocketRecord
{
    public bool success = true;

    /// <summary>The player's bank. It is sent because the answer to a roll may have been lost with the connection before.</summary>
    public Balance? bank;
    public int startingLevel;

    /// <summary>
    /// The values of chips with which players can bet, in ascending order. The stake on one sign can't exceed the highest value.
    /// </summary>
    public List<long> betOptions = [];

    /// <summary>The game proposes a bet: the player's chips divided by this number.</summary>
    public float betFactor = 1;

    /// <summary>The number that replaces <see cref="betFactor"/> until the player has rolled once.</summary>
    public float betFactorFirstSession = 1;
    public List<int> autoplayOptions = [];

    /// <summary>The stakes of free rolls, the one for the highest level first.</summary>
    public List<FreeRollLevel> freeRollLevels = [];

    /// <summary>When the player's next free roll is allowed, in server seconds.</summary>
    public long userFreeRollCooldown;

    protected override void Fields(SocketKeys keys)
    {
        success = keys.Success("success", success);
        bank = Balance.Of(keys, bank);
        startingLevel = keys.Int("startingLevel", startingLevel);
        betOptions = keys.List("betOptions", betOptions, static one => one.Get<long>(), static bet => bet);
        betFactor = (float)keys.Double("betFactor", betFactor);
        betFactorFirstSession = (float)keys.Double("betFactorFirstSession", betFactorFirstSession);
        autoplayOptions = keys.Ints("autoplayOptions", autoplayOptions);
        freeRollLevels = keys.List("freeRollLevels", freeRollLevels);
        userFreeRollCooldown = keys.Long("userFreeRollCooldown", userFreeRollCooldown);
    }
}

/// <summary>The chips of one value in a stake.</summary>
public sealed class LuckyDiceChips : SocketRecord
{
    public long value;
    public int amount;

    protected override void Fields(SocketKeys keys) => (value, amount) = (keys.Long("value", value), keys.Int("amount", amount));
}

/// <summary>The stake on one sign.</summary>
public sealed class LuckyDiceBet : SocketRecord
{
    /// <summary>The sign, from 0 to 5.</summary>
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

/// <summary>The chips that a sign has won, including its stake.</summary>
public sealed class LuckyDiceWinning : SocketRecord
{
    public int index;
    public long winAmount;

    protected override void Fields(SocketKeys keys) => (index, winAmount) = (keys.Int("index", index), keys.Long("winAmount", winAmount));
}

public sealed class LuckyDiceRoll : SocketRecord
{
    public bool success;

    /// <summary>The reason why the roll was refused: one of <see cref="LuckyDiceErrors"/>.</summary>
    public string message = "";

    /// <summary>The player's bank after the roll, with everything that they have won.</summary>
    public Balance? bank;

    /// <summary>The sign that each of the dice shows.</summary>
    public List<int> rolls = [];

    /// <summary>The stakes of this roll, as they were sent. Some clients take them from their own balance.</summary>
    public List<LuckyDiceBet> bets = [];

    /// <summary>The wins of all signs that have won something.</summary>
    public List<LuckyDiceWinning> winnings = [];
    public bool isFreeRoll;
    public long freeRollCooldownEndTime;

    /// <summary>Returns what a sign has won; null if it has won nothing.</summary>
    public LuckyDiceWinning? WonOn(int sign) => winnings.Find(won => won.index == sign && won.winAmount > 0);

    protected override void Fields(SocketKeys keys)
    {
        success = keys.Success("success", success);
        // Some servers call it "error".
        message = keys.Text("message", message) is { Length: > 0 } own ? own : keys.Text("error", "", unless: "");
        bank = Balance.Of(keys, bank);
        rolls = keys.Ints("rolls", rolls, isTyped: true);
        bets = keys.List("bets", bets);
        winnings = keys.List("winnings", winnings);
        isFreeRoll = keys.Bool("isFreeRoll", isFreeRoll);
        freeRollCooldownEndTime = keys.Long("freeRollCooldownEndTime", freeRollCooldownEndTime);
    }
}
