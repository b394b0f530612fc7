using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Boardwalk;

public enum ThrowDiceAction
{
    None,
    ReceiveChips,
    ReceiveHalvestraMoney,
    ReceiveItem,
    RollAgain,
    Move,
    FirstRoll,
    JackpotRoll,
}

/// <summary>Something that a roll causes, such as a payment or another move.</summary>
public sealed class BoardwalkThrowDiceActionData : HttpRecord
{
    /// <summary>
    /// The value of <see cref="Description"/> for chips that the player gets for passing the start, and not for the tile on which the roll
    /// ends.
    /// </summary>
    public const string PASSED_GO = "passed_go";

    private const string VALUE = "value";

    private static readonly string[] m_Words = ["", "chips", "gold", "item", "roll_again", "move_x_tiles", "first_roll", "jackpot_roll"];

    public ThrowDiceAction Action;

    /// <summary>An amount, the number of an item, or a number of tiles, depending on the action.</summary>
    public long Value;
    public string Description = "";

    /// <summary>
    /// The gift for the player's first roll. Only the action <see cref="ThrowDiceAction.FirstRoll"/> has it, instead of a value.
    /// </summary>
    public IReadOnlyList<Prize> RewardList = [];

    public BoardwalkThrowDiceActionData() { }
    public BoardwalkThrowDiceActionData(ThrowDiceAction action, long value, string description = "") =>
        (Action, Value, Description) = (action, value, description);

    /// <summary>Everything that the player gains by the action.</summary>
    public IReadOnlyList<Prize> Prizes => Action switch
    {
        ThrowDiceAction.ReceiveChips => [Prize.Chips(Value)],
        ThrowDiceAction.ReceiveHalvestraMoney => [Prize.BoardMoney(Value)],
        ThrowDiceAction.ReceiveItem or ThrowDiceAction.JackpotRoll => [Prize.Item((int)Value)],
        ThrowDiceAction.FirstRoll => RewardList,
        _ => [],
    };

    protected override void Fields(JsonKeys keys)
    {
        Action = (ThrowDiceAction)Math.Max(0, Array.IndexOf(m_Words, keys.Text("action", m_Words[(int)Action])));
        Description = keys.Text("desc", Description);
        // Servers may send board money with an amount of 0, since its value already says how much it is.
        if (Action == ThrowDiceAction.FirstRoll)
            RewardList = [.. keys.List(VALUE, RewardList).Select(static gift => gift.Type == Prize.BOARD_MONEY ? Prize.BoardMoney(gift.Value) : gift)];
        else Value = keys.Long(VALUE, Value);
    }
}
