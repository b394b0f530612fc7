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

/// <summary>Something that a roll causes.</summary>
public sealed class BoardwalkThrowDiceActionData : HttpRecord
{
    /// <summary>What is paid for passing the start, not for what lies at the end of the way.</summary>
    public const string PASSED_GO = "passed_go";

    private const string VALUE = "value";

    private static readonly string[] m_Words = ["", "chips", "gold", "item", "roll_again", "move_x_tiles", "first_roll", "jackpot_roll"];

    public ThrowDiceAction Action;

    /// <summary>An amount, a thing's number or a count of tiles.</summary>
    public long Value;
    public string Description = "";

    /// <summary>Stands in the stead of a value: the gift for the first throw.</summary>
    public IReadOnlyList<Prize> RewardList = [];

    public BoardwalkThrowDiceActionData() { }
    public BoardwalkThrowDiceActionData(ThrowDiceAction action, long value, string description = "") =>
        (Action, Value, Description) = (action, value, description);

    /// <summary>All that the player gains by the action.</summary>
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
        if (Action == ThrowDiceAction.FirstRoll) RewardList = keys.List(VALUE, RewardList);
        else Value = keys.Long(VALUE, Value);
    }
}
