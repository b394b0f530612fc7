using Quillfern.Engine.Ui;

namespace Quillfern.Game.Tests.Cups;

public sealed class CupPrizeTests : StageTest
{
    [Theory]
    [InlineData("Open", 2)]
    [InlineData("Only the winner", 1)]
    public void A_cup_shows_only_the_places_that_win_something(string state, int places)
    {
        ShowExhibit("SitNGoPopup", state);
        Wait(0.6f);
        Assert.Equal(places, Stage.Root.Find<Image>()
            .Count(static image => image.IsActiveInTree && image.Picture?.Name.StartsWith("cups/pedestal", StringComparison.Ordinal) == true));
    }
}
