using Quillfern.Engine.Ui;
using Quillfern.Game.Cups;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Cups;

public sealed class WaitingRoomTests : StageTest
{
    [Fact]
    public void Closed_waiting_room_follows_the_cup_no_longer_though_the_game_has_reconnected_meanwhile()
    {
        var game = ShowExhibit("WaitingForPlayersPopup").Find<PokerGame>().Single();
        var cup = new Cup(game, PopupManager.Instance);
        // The table shows the waiting room each time when it gets its state from the server.
        for (var i = 0; i < 2; i++) PopupManager.Instance.Show(new WaitingRoom(game, cup));
        Assert.True(cup.Starting.IsHeard);
        PopupManager.Instance.Hide<WaitingForPlayersPopup>();
        Assert.False(cup.Starting.IsHeard);
    }

    [Theory]
    [InlineData("Marigold Ashgrove")]
    [InlineData("Bartholomew Wagstaff")]
    public void Lanterns_have_room_for_long_names(string name)
    {
        var game = ShowExhibit("WaitingForPlayersPopup").Find<PokerGame>().Single();
        Wait(1);
        foreach (var player in game.Table.Seats.Players) player.UserName = name;
        PopupManager.Instance.Show(new WaitingRoom(game, new Cup(game, PopupManager.Instance)));
        Wait(1);
        Label[] names = [.. Stage.Root.Find<WaitingForPlayersPopup>().Single().Find<Label>().Where(label => label.Shown == name)];
        Assert.NotEmpty(names);
        Assert.DoesNotContain(names, static label => label.IsCut);
    }
}
