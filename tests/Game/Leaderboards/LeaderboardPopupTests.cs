using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Leaderboards;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leaderboards;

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

    [Fact]
    public void Who_looks_as_the_week_ends_sees_the_new_one()
    {
        StartGame();
        SignIn();
        PopupManager.Instance.Show(new LeaderboardToSee(ItemIds.RINGS));
        Until(static () => Pages is not null, "the boards", 10);
        var (before, end) = (Pages!, Board.ResetTime);
        before.Find<Toggle>().Single().IsOn = true;
        PassTime(end + 1 - Server.Now.ToUnixTimeSeconds());
        Until(() => Pages is { } now && now != before, "the new week", 20);
        Assert.True(Board.ResetTime > end);
        // He still looks at his friends in the ring's week.
        Assert.True(Pages!.Find<Toggle>().Single().IsOn);
        Assert.True(Pages!.Find<OptionsSlider>().Single() is { Active: true, SelectedIndex: 0 });
    }

    private static Node? Pages => Stage.Current.Root.Find("LeaderboardPages");

    private static Leaderboard Board =>
        LeaderboardManager.Instance.Leaderboards.Single(static board => board.ItemID == ItemIds.RINGS && board.Type == LeaderboardTypes.ITEM_WEEKLY);
}
