using Quillfern.Engine;
using Quillfern.Game.Blackjack.View;
using Quillfern.Game.Tables.View;

namespace Quillfern.Game.Tests.Blackjack;

public class BlackjackLayoutTests
{
    private const int OWN = 2;

    /// <summary>Three cards overlap, and are together 1.84 times as wide as one.</summary>
    [Fact]
    public void The_split_hands_of_neighbours_have_room_for_three_cards_each()
    {
        var layout = new BlackjackLayout(new TableLayout(5, Screen.Design), OWN);
        var hands = (from place in (int[])[OWN - 1, OWN, OWN + 1]
                     from part in (int[])[-1, 1]
                     let half = 1.84f / 2 * (place == OWN ? BlackjackLayout.OWN : BlackjackLayout.OTHER)
                     let middle = layout.Hand(place, part).Cards.X
                     orderby middle
                     select (Left: middle - half, Right: middle + half)).ToArray();
        Assert.All(hands.Zip(hands.Skip(1)), static pair => Assert.True(pair.First.Right <= pair.Second.Left, $"{pair}"));
    }
}
