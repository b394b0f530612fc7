using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Bailout;
using Quillfern.Game.Notices;
using Quillfern.Game.SideGames;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.LuckyDice;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.LuckyDice;

/// <summary>The view that shows the rolls.</summary>
public interface IDiceTable
{
    /// <summary>Called when the dice are in the cup.</summary>
    void Begin();

    /// <param name="won">The win, which flies to its counter when the player has seen it. Null if nothing was won.</param>
    /// <returns>A task that ends when the player has seen the roll or left.</returns>
    Task Show(LuckyDiceRoll roll, Reward? won);

    /// <summary>Called when no more rolls follow.</summary>
    /// <param name="failed">The last answer of the server; null if none came.</param>
    void End(bool isFailed, LuckyDiceRoll? failed);
}

/// <summary>Plays single rolls, and series of rolls with the same bet. A series goes on after the player has closed the table.</summary>
public sealed class DiceGame(LuckyDiceManager dice)
{
    private const int REMEMBERED = 5;
    private const string CLEAR_FREE_BETS = "LUCKY_DICE_CLEAR_BET_AFTER_FREE_ROLL";

    /// <summary>Seconds between two rolls while the table is closed.</summary>
    private const float ALONE_SECONDS = 3;

    private readonly List<LuckyDiceRoll> m_Rolls = [];

    /// <summary>The view that shows the rolls. Null while the player has closed the table.</summary>
    public IDiceTable? Table { get; set; }

    public bool IsBusy { get; private set; }

    /// <summary>Whether the chips on the table are free.</summary>
    public bool IsFree { get; private set; }

    /// <summary>How many rolls of a series are still to come.</summary>
    public int Left { get; private set; }

    /// <summary>The last bet that was rolled and that the player can repeat.</summary>
    public IReadOnlyList<LuckyDiceBet> LastBets { get; private set; } = [];

    /// <summary>The chips on the table: those of the current roll, or what the player has laid for the next one.</summary>
    public IReadOnlyList<LuckyDiceBet> Bets { get; private set; } = [];

    /// <summary>The last rolls, beginning with the latest.</summary>
    public IReadOnlyList<LuckyDiceRoll> Rolls => m_Rolls;

    /// <summary>Whether the player can repeat the bet of a free roll. They then pay for the repetition.</summary>
    private static bool KeepsFreeBets => DataPairManager.Instance is var pairs && pairs.HasKey(CLEAR_FREE_BETS) && !pairs.GetBool(CLEAR_FREE_BETS);

    /// <summary>Ends a series after the current roll.</summary>
    public void Stop() => Left = 0;

    /// <summary>Saves the chips that the player has laid, since the view is built again whenever the table is opened.</summary>
    public void Save(IReadOnlyList<LuckyDiceBet> bets, bool isFree) => (Bets, IsFree) = (bets, isFree);

    /// <param name="times">The number of rolls in a series; 0 for a single roll.</param>
    public async void Play(IReadOnlyList<LuckyDiceBet> bets, bool isFree, int times = 0)
    {
        (IsBusy, IsFree, Left, Bets) = (true, isFree, times, bets);
        LuckyDiceRoll? roll;
        do
        {
            Table?.Begin();
            roll = await dice.Roll(bets, isFree);
            if (dice.IsDestroyed || roll is not { success: true }) break;
            LastBets = isFree && !KeepsFreeBets ? [] : bets;
            Left = Math.Max(0, Left - 1);
            m_Rolls.Insert(0, roll);
            if (m_Rolls.Count > REMEMBERED) m_Rolls.RemoveAt(REMEMBERED);
            await Show(roll);
        }
        while (Left > 0 && !dice.IsDestroyed);
        (IsBusy, Left) = (false, 0);
        if (roll is { success: true }) Bets = [];
        if (Table is { } table)
        {
            table.End(roll is not { success: true }, roll);
            return;
        }
        if (dice.IsDestroyed) return;
        if (roll is null) NotificationManager.Instance.EnqueueNotification(LostConnection);
        FreeCurrencyManager.Instance.OfferBailout();
    }

    /// <summary>Tells a player who has closed the table why the dice have stopped. A press on the letter opens the table.</summary>
    internal static Notification LostConnection => new()
    {
        ID = "dice",
        FireTime = TimeManager.Instance.ServerTime,
        Title = Text.Key("LUCKY_DICE"),
        Message = Text.Key("DICE_HAVE_STOPPED"),
        Icon = static width => new Image("dice/cup", width),
        Action = static () => SideGame.All["dice"].Open(),
        IsFleeting = true,
    };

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
        if (won is not null) SideGamesHUDButton.Pay(won);
    }
}
