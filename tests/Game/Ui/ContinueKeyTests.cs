using Quillfern.Engine;
using Quillfern.Game.ChipStatus;
using Quillfern.Game.Community;
using Quillfern.Game.Items;
using Quillfern.Game.Leaderboards.Trophies;
using Quillfern.Game.Leagues;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Lobby.Levels;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Tests.Ui;

public sealed class ContinueKeyTests : GameTest
{
    [Fact]
    public void Enter_continues_where_a_click_anywhere_does_and_after_good_news()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        var popups = PopupManager.Instance;
        foreach (var show in (Action[])
        [
            () => popups.Show(new LevelUp(2, 0)),
            () => popups.Show(new ChipStatusChange(ChipStatusTier.All[2], IsPromoted: true)),
            () => popups.Show(new ChipStatusChange(ChipStatusTier.All[1], IsPromoted: false)),
            () => popups.Show(new LeagueChange(new(LeaguePlace.Unranked, new(0, 1)))),
            () => popups.Show(new LeaderboardReward(Reward.Preview(Prize.Chips(1)), "Silver")),
            popups.Show<CommunityChallengeCompletedPopup>,
            () => popups.Show(new PurchaseThanks([Prize.Chips(1)])),
            () => popups.Show(OpenedChest.With(ItemManager.Instance.GetItemData(ItemIds.DIAMOND_CHEST)!, [Prize.Chips(1), Prize.Chips(2)])),
        ])
        {
            show();
            var shown = popups.Top!;
            Until(() =>
            {
                Wait(1);
                Key(Engine.Input.Key.Enter);
                return !shown.IsOpen;
            }, $"the end of {shown.Name}", 15);
        }
    }

    [Fact]
    public void Enter_puts_away_the_card_of_a_chance_tile()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"board","userId":{{User.UserID}},"position":0,"nextDiceRoll":0}""");
        StartGame();
        UntilLobby();
        Server.Switch($$"""{"switch":"dice","userId":{{User.UserID}},"rolls":[[2,4]],"cards":[["chips",2000]]}""");
        Click("BoardButton");
        Click("RollButton");
        Until(() => Stage.Root.Find("TileCard") is not null, "the card", 30);
        Wait(2);
        Key(Engine.Input.Key.Enter);
        Until(() => Stage.Root.Find("TileCard") is null, "its end", 1);
    }
}
