using Quillfern.Engine.Ui;
using Quillfern.Game.Leaderboards;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tests.Leaderboards;

public sealed class LeaderboardPopupTests : GameTest
{
    [Fact]
    public void A_newcomers_own_place_is_pinned_until_he_has_scrolled_to_it()
    {
        StartGame();
        SignIn();
        PopupManager.Instance.Show(new LeaderboardToSee());
        Until(() => Stage.Root.Find("OwnPlace") is { Alpha: 1 }, "the pinned row", 10);
        var pinned = Stage.Root.Find("OwnPlace")!;
        Assert.Contains(pinned.Find<Label>(), static label => label.Shown == "101");
        Assert.Single(Stage.Root.Find<Label>(), static label => label.Shown == "Events");

        var list = pinned.Parent!.Find<ScrollView>().Single();
        list.Offset = list.Range;
        Until(() => pinned.Alpha == 0, "it to go", 5);
        Assert.Null(Reachable("OwnPlace"));
    }
}
