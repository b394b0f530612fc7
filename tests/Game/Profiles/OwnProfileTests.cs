using Quillfern.Engine;
using Quillfern.Game.Items;
using Quillfern.Game.Profiles;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Profiles;

public sealed class OwnProfileTests : GameTest
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_profile_shows_no_old_statistics_while_the_latest_ones_are_on_their_way(bool isAnswered)
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"answer","path":"user/get-profile","set":{"/profile/pokerStatistics/totalHandsPlayed":1234}}""");
        Server.Switch("""{"switch":"hold","path":"user/get-profile"}""");
        PopupManager.Instance.Show(new OwnProfile());
        Wait(1);
        Assert.Null(Stage.Root.Find("TOTAL_HANDS_PLAYED"));
        // This makes the popup draw its content again.
        ItemEvents.OnNewItemsAcquired.Raise([]);
        if (isAnswered)
        {
            Server.Switch("""{"switch":"release","path":"user/get-profile"}""");
            Until(() => Shows("1,234"), "the statistics", 0.1f);
        }
        else Until(() => Stage.Root.Find("TOTAL_HANDS_PLAYED") is not null, "what is known from the log-in", 2);
    }
}
