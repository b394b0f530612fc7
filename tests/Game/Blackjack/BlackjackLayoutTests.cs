using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Blackjack.View;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Tables.View;

namespace Quillfern.Game.Tests.Blackjack;

public sealed class BlackjackLayoutTests : StageTest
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

    /// <summary>The German words for the results are much longer than the English ones.</summary>
    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(800, 1400)]
    public void The_results_of_two_split_hands_stay_clear_of_each_other(int width, int height)
    {
        Stage.Resize(width, height);
        LanguageManager.Instance.UpdateLanguage("German");
        var table = ShowExhibit("Blackjack", "one half of a split won");
        Frame[] own = [];
        Until(() => (own = [.. Ribbons()]).Length == 2, "the results", 20);
        Wait(0.5f);
        Assert.True(own[0].ToWorld(new(own[0].Box.Right, 0)).X <= own[1].ToWorld(new(own[1].Box.Left, 0)).X + 1);

        IEnumerable<Frame> Ribbons() => table.Find<BlackjackWinResultView>().Where(static result => result.IsActiveInTree)
            .GroupBy(static result => result.WorldPosition.Y).Where(static row => row.All(static result => Math.Abs(result.WorldPosition.X) < 300))
            .SelectMany(static row => row).OrderBy(static result => result.WorldPosition.X).Select(static result => result.Find<Frame>().First());
    }
}
