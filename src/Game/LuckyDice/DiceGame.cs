using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Bailout;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Ui;
using Quillfern.Protocol.LuckyDice;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.LuckyDice;

/// <summary>Where somebody looks at the dice.</summary>
public interface IDiceTable
{
    /// <summary>The dice are in the cup.</summary>
    void Begin();

    /// <param name="won">Flies to the counter when it has been seen.</param>
    /// <returns>When the roll has been seen, or nobody looks any more.</returns>
    Task Show(LuckyDiceRoll roll, Reward? won);

    /// <summary>No more is thrown.</summary>
    /// <param name="failed">It ended because of this answer; null when none came.</param>
    void End(bool isFailed, LuckyDiceRoll? failed);
}

/// <summary>What is thrown: once, or several times with the same bet. That goes on when the table has been put away.</summary>
public sealed class DiceGame(LuckyDiceManager dice)
{
    private const int REMEMBERED = 5;
    private const string CLEAR_FREE_BETS = "LUCKY_DICE_CLEAR_BET_AFTER_FREE_ROLL";

    /// <summary>From one roll to the next when nobody looks.</summary>
    private const float ALONE_SECONDS = 3;

    /// <summary>About where the tent stands.</summary>
    private static readonly Vector2 m_Tent = new(-702, 180);

    private readonly List<LuckyDiceRoll> m_Rolls = [];

    /// <summary>Null while nobody looks.</summary>
    public IDiceTable? Table { get; set; }

    public bool IsBusy { get; private set; }

    /// <summary>Nothing is paid for what lies on the table.</summary>
    public bool IsFree { get; private set; }

    /// <summary>How many rolls of a series are still to come.</summary>
    public int Left { get; private set; }

    /// <summary>The last that was paid for.</summary>
    public IReadOnlyList<LuckyDiceBet> LastBets { get; private set; } = [];

    /// <summary>What lies on the table: what is being thrown for, or what the player had laid before the table was put away.</summary>
    public IReadOnlyList<LuckyDiceBet> Bets { get; private set; } = [];

    /// <summary>The latest first.</summary>
    public IReadOnlyList<LuckyDiceRoll> Rolls => m_Rolls;

    /// <summary>What was laid for a free roll can be laid again, then for chips.</summary>
    private static bool KeepsFreeBets => DataPairManager.Instance is var pairs && pairs.HasKey(CLEAR_FREE_BETS) && !pairs.GetBool(CLEAR_FREE_BETS);

    /// <summary>The roll that is being thrown is still the last one then.</summary>
    public void Stop() => Left = 0;

    /// <summary>The table is put away as it is.</summary>
    public void Save(IReadOnlyList<LuckyDiceBet> bets, bool isFree)
    {
        if (!IsBusy) (Bets, IsFree) = (bets, isFree);
    }

    /// <param name="times">0 for a single roll.</param>
    public async void Play(IReadOnlyList<LuckyDiceBet> bets, bool isFree, int times = 0)
    {
        (IsBusy, IsFree, Left, Bets) = (true, isFree, times, bets);
        if (!isFree || KeepsFreeBets) LastBets = bets;
        LuckyDiceRoll? roll;
        do
        {
            Table?.Begin();
            roll = await dice.Roll(bets, isFree);
            if (dice.IsDestroyed || roll is not { success: true }) break;
            Left = Math.Max(0, Left - 1);
            m_Rolls.Insert(0, roll);
            if (m_Rolls.Count > REMEMBERED) m_Rolls.RemoveAt(REMEMBERED);
            await Show(roll);
        }
        while (Left > 0 && !dice.IsDestroyed);
        (IsBusy, Left) = (false, 0);
        if (roll is { success: true }) Bets = [];
        if (Table is { } table) table.End(roll is not { success: true }, roll);
        else if (!dice.IsDestroyed) FreeCurrencyManager.Instance.OfferBailout();
    }

    private async Task Show(LuckyDiceRoll roll)
    {
        var chips = roll.winnings.Sum(static won => won.winAmount);
        var won = chips > 0 ? Reward.Of(Prize.Chips(chips), Text.Key("DICE_WON")) : null;
        if (Table is { } table)
        {
            await table.Show(roll, won is null ? null : won with { From = new Vector2(-520, 20) });
            return;
        }
        await Waits.WaitForSeconds(ALONE_SECONDS, dice.DestroyToken);
        (won is null ? null : won with { From = m_Tent })?.Fly();
    }
}
