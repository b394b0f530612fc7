using Quillfern.Engine.Ui;
using Quillfern.Game.Community;
using Quillfern.Game.Tests.Support;

namespace Quillfern.Game.Tests.Community;

public sealed class MemberChestTests : StageTest
{
    [Fact]
    public void Members_with_points_have_a_chest_only_when_their_club_has_one()
    {
        var node = ShowExhibit("CommunityProfilePopup", "Members");
        var fair = CommunityChallengeManager.Instance.CurrentChallenge!;
        // Five members have points. There is a second row for the player, which appears when theirs is scrolled out of sight.
        foreach (var (points, chests) in (ReadOnlySpan<(int, int)>)[(fair.Levels[0].Target - 1, 0), (fair.Levels[0].Target, 6)])
        {
            fair.Progress = points;
            CommunityEvents.OnCommunityChallengeProgressUpdated.Raise();
            Assert.Equal(chests, node.Find<CommunityProfilePopup>().Single().Find<Image>().Count(static image =>
                image.IsActiveInTree && image.Picture?.Name.StartsWith("items/chest_club", StringComparison.Ordinal) == true));
        }
    }
}
