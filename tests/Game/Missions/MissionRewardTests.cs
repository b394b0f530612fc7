using System.Numerics;
using Quillfern.Engine.Ui;
using Quillfern.Game.Missions;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Tests.Missions;

public sealed class MissionRewardTests : GameTest
{
    [Fact]
    public void Board_money_of_a_mission_flies_to_its_counter()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":3}""");
        // Missions with board money come at least every other day.
        var days = 0;
        do
        {
            Assert.InRange(++days, 1, 2);
            Server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
            StartGame();
            UntilLobby();
        }
        while (Paying is null);
        PutNewsAway();
        var mission = Paying!;
        Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{mission.MissionId}},"value":{{mission.Target}}}""");
        Until(() => mission.IsClaimable, "the progress", 5);
        PopupManager.Instance.Show(new MissionBoard(MissionCollectionManager.Instance.Daily));
        Until(() => Reachable("ClaimButton") is not null, "the notes", 5);
        Wait(1);
        var before = Wallet.Instance.ShownBoardMoney;
        var claim = MissionClaims.Instance.Claim(mission);
        Until(() => claim.IsCompleted, "the claim", 5);
        Assert.Equal(before, Wallet.Instance.ShownBoardMoney);
        Until(() => Wallet.Instance.ShownBoardMoney == before + 5, "the money on the counter", 5);
        Assert.Equal(Server.Ask(game => game.Purse.Of((int)User.UserID)).BoardMoney, User.HalvestraMoney);
    }

    [Fact]
    public void Club_points_of_a_mission_fly_to_the_portrait()
    {
        StartGame();
        SignIn();
        var mission = MissionCollectionManager.Instance.Daily.Missions.First(static mission => mission.IsClaimable);
        mission.Rewards = [new(MissionRewards.CLUB_POINTS, 50)];
        PopupManager.Instance.Show(new MissionBoard(MissionCollectionManager.Instance.Daily));
        Until(() => Reachable("ClaimButton") is not null, "the notes", 5);
        Wait(1);
        _ = MissionClaims.Instance.Claim(mission);
        var portrait = Stage.Root.Find<ProfileHUDButton>().First().WorldPosition;
        Until(() => Stage.Root.Find<Image>().Any(image => image.Picture?.Name == "icons/club" && Vector2.Distance(image.WorldPosition, portrait) < 60),
            "the points at the portrait", 5);
    }

    private static Mission? Paying => MissionCollectionManager.Instance.Daily.Missions
        .FirstOrDefault(static mission => !mission.IsDone && mission.Rewards.Any(static reward => reward.Type == Prize.BOARD_MONEY));
}
