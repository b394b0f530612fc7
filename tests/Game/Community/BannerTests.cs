using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Tests.Community;

public sealed class BannerTests : StageTest
{
    [Fact]
    public void A_club_can_be_started_with_the_keyboard()
    {
        ShowExhibit("CommunitySearchCreateEditPopup", "Create");
        Wait(1);
        // The club can be founded only when it has a name and a description.
        foreach (var field in Stage.Root.Find<Engine.Ui.TextField>()) field.Value = "We call";
        var plan = Drafts.Instance.Of<CommunityPlan>(static () => throw new InvalidOperationException("The page keeps no draft."));
        var (stops, badges) = (new List<string>(), new HashSet<CommunityBadge> { plan.Badge });
        while (Stage.Keyboard.Focused?.Name != "SaveClubButton")
        {
            Key(Engine.Input.Key.Tab);
            Key(Engine.Input.Key.Right);
            stops.Add(Stage.Keyboard.Focused!.Name);
            badges.Add(plan.Badge);
            Assert.True(stops.Count < 30, string.Join(", ", stops));
        }
        // Symbol, pattern, cloth and the pattern's colour are one stop each.
        Assert.Equal(1 + 4, badges.Count);
        Assert.All(["NewClubName", "NewClubAbout", "PlaceRow", "MoreButton"], field => Assert.Contains(field, stops));
    }
}
