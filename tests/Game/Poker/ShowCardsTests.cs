using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Tables;

namespace Quillfern.Game.Tests.Poker;

public sealed class ShowCardsTests : GameTest
{
    /// <summary>Before the villager folds, the answers that the player can choose in advance are where they are asked about their cards.</summary>
    [Fact]
    public void A_press_that_was_meant_for_an_answer_in_advance_does_not_show_the_players_cards()
    {
        SitDownWithVillager();
        Server.Switch($$"""{"switch":"hand","gameId":{{GamesController.Instance.Active!.GameId}},"button":1,"stacks":[5000,5000,0,0,0],"moves":[[1,5,0]]}""");
        Server.Switch("""{"switch":"bots","perTable":1,"break":false}""");
        Until(() => Stage.Root.Find("SHOW_CARDS") is { IsActiveInTree: true }, "the question", 60);
        Wait(0.4f);
        var show = Stage.Root.Find("SHOW_CARDS")!;
        ClickAt(Stage.Screen.ToPixels(show.ToWorld(show.Box.Centre)));
        Wait(0.5f);
        Assert.DoesNotContain(Stage.Root.Find<HoleCards>(), static cards => cards.IsShown);
    }

    /// <summary>The villager has the small blind and folds. The server's message about the player's cards is lost.</summary>
    [Fact]
    public void A_player_who_shows_their_cards_sees_them_turned_without_an_answer()
    {
        SitDownWithVillager();
        Server.Switch($$"""{"switch":"hand","gameId":{{GamesController.Instance.Active!.GameId}},"button":1,"stacks":[5000,5000,0,0,0],"moves":[[1,5,0]]}""");
        Server.Switch("""{"switch":"hold","command":"player_cards_revealed"}""");
        Server.Switch("""{"switch":"bots","perTable":1,"break":false}""");
        Click("SHOW_CARDS");
        Until(() => Stage.Root.Find<HoleCards>().Any(static cards => cards.IsShown), "the open cards", 2);
        Wait(1);
        Assert.Contains(Stage.Root.Find<HoleCards>(), static cards => cards.IsShown);
    }
}
