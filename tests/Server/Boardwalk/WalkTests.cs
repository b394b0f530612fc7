using Quillfern.Protocol.Boardwalk;
using Quillfern.Server.Boardwalk;

namespace Quillfern.Server.Tests.Boardwalk;

/// <summary>Tests the walk over the board without a server.</summary>
public sealed class WalkTests
{
    /// <summary>In <c>actions</c>, a number means chips, a number in brackets the start's chips, # an item and + a move.</summary>
    [Theory]
    [InlineData(32, "44 12", 0, "4 7", "(2500) #3001 3000|750")]
    [InlineData(30, "24", 0, "0", "5000 #3001")]
    [InlineData(1, "34", 0, "8", "2100")] // a mill pays for each point on the dice
    [InlineData(1, "14", 12, "18 21", "+12|1500")] // the card leads to a tile that gives another roll
    [InlineData(28, "13", 5, "1", "+5 (2500) #3001 500")] // the card leads past the start
    [InlineData(4, "11 22 12", 2000, "6 10 13", "2000|1000|3000")]
    public void Each_tile_does_what_it_says(int from, string dice, int card, string ends, string actions)
    {
        var board = new Board(1) { Position = from };
        var luck = new Luck(new Random(5))
        {
            Rolls = new([.. dice.Split(' ').Select(static roll => roll.Select(static eyes => eyes - '0').ToArray()), [1, 2]]),
            Cards = new(card == 0 ? [] : [new BoardwalkThrowDiceActionData(card < 100 ? ThrowDiceAction.Move : ThrowDiceAction.ReceiveChips, card)]),
        };
        var rolls = new Walk(board, luck, static (_, chips) => chips).Go(isFirst: false);
        Assert.Equal(ends, string.Join(' ', rolls.Select(static roll => roll.TileIndex)));
        Assert.Equal(actions, string.Join('|', rolls.Select(static roll => string.Join(' ', roll.Actions.Select(Print)))));
    }

    [Fact]
    public void Every_roll_walks_a_complete_way_that_ends()
    {
        var random = new Random(11);
        var board = new Board(3);
        for (var i = 0; i < 5_000; i++)
        {
            var (position, isFirst) = (board.Position, i % 10 == 0);
            var rolls = new Walk(board, new(random), static (_, chips) => chips).Go(isFirst);
            Assert.InRange(rolls.Count, 1, isFirst ? 1 : 3);
            foreach (var roll in rolls)
            {
                position = (position + roll.RollAmount + (int)roll.Actions.Where(static action => action.Action == ThrowDiceAction.Move)
                    .Sum(static action => action.Value)) % board.Tiles.Count;
                Assert.Equal(position, roll.TileIndex);
                Assert.All(roll.Actions, static action => Assert.True(action.Value > 0));
            }
            Assert.False(rolls[^1].CanCountDoubleRoll || board.Tiles[position].Type == BoardwalkTileType.RollAgain);
            Assert.Equal(rolls.Count(static roll => roll.CanCountDoubleRoll), rolls.Count(static roll => roll.UsedDoubleRoll));
            if (isFirst) Assert.Equal(BoardwalkTileType.Street, board.Tiles[position].Type);
        }
    }

    private static string Print(BoardwalkThrowDiceActionData action) => action.Action switch
    {
        ThrowDiceAction.Move => $"+{action.Value}",
        ThrowDiceAction.ReceiveItem => $"#{action.Value}",
        _ => action.Description == BoardwalkThrowDiceActionData.PASSED_GO ? $"({action.Value})" : $"{action.Value}",
    };
}
