using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Tables;

namespace Quillfern.Game.Tests.Hud;

public sealed class DestinationButtonTests : StageTest
{
    [Fact]
    public void Button_opens_as_soon_as_a_table_has_closed()
    {
        var hasRoom = false;
        var button = new DestinationButton("ui/btn_orange", "Go", () => new(static () => { }, hasRoom ? (Text?)null : "Enough tables"));
        Stage.Root.Add(button);
        Stage.Step();
        Assert.Equal(("Enough tables", false), (button.Text.Value, button.Interactable));
        hasRoom = true;
        GamesControllerEvents.OnGameRemoved.Raise(null!);
        Assert.Equal(("Go", true), (button.Text.Value, button.Interactable));
    }
}
