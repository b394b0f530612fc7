using Quillfern.Game.Boardwalk.Street;

namespace Quillfern.Game.Tests.Boardwalk;

public sealed class BoardKeysTests : StageTest
{
    [Fact]
    public void A_street_can_be_chosen_and_built_with_the_keyboard()
    {
        ShowExhibit("BoardwalkPopup", "Ready");
        Wait(2);
        var street = Stage.Root.Find<BoardView>().Single();
        var first = street.CentreTile;
        Key(Engine.Input.Key.Tab);
        Assert.Same(street, Stage.Keyboard.Focused);
        Key(Engine.Input.Key.Right);
        Key(Engine.Input.Key.Right);
        Wait(1);
        Assert.Equal((first + 2, first + 2), (street.CentreTile, street.Lifted));
        Key(Engine.Input.Key.Tab);
        Assert.Equal("BuildButton", Stage.Keyboard.Focused?.Name);
    }
}
