using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Community;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Tests.Community;

public sealed class ClubWindowTests : StageTest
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

    [Fact]
    public void A_new_member_does_not_move_the_list_under_a_press()
    {
        ShowExhibit("CommunityProfilePopup", "Members");
        Wait(1);
        var row = Rows().First();
        var place = Stage.Screen.ToPixels(row.ToWorld(row.Box.Centre));
        Stage.Pointer.Post(new InputEvent(InputKind.Down, place) { Button = 1 });
        Step();
        CommunityManager.Instance.UserCommunity!.UpdateMember(new() { UserId = 999, Name = "Newcomer", Contribution = 1_000_000 });
        CommunityEvents.OnCommunityUpdated.Raise();
        Wait(0.1f);
        Assert.Same(row, Rows().First());
        Stage.Pointer.Post(new InputEvent(InputKind.Up, Vector2.Zero) { Button = 1 });
        Wait(0.1f);
        Assert.Equal("Member 999", Rows().First().Name);

        IEnumerable<Node> Rows() => Stage.Root.Find<Node>().Where(static row => row.Name.StartsWith("Member ", StringComparison.Ordinal));
    }

    /// <summary>The sizes that are searched for begin with their whole range, from 1 to 50 members.</summary>
    [Fact]
    public void A_step_that_leads_nowhere_can_not_be_pressed()
    {
        var node = ShowExhibit("CommunitySearchCreateEditPopup", "Sizes");
        Wait(0.5f);
        Assert.Equal([false, true, true, false], Steps());
        for (var i = 0; i < 10; i++) Step("MostMembers", "LessButton").Press();
        Assert.Equal([false, false, false, true], Steps());

        Pressable Step(string row, string button) => node.Find(row)!.Find<Pressable>().Single(found => found.Name == button);

        bool[] Steps() =>
            [.. from row in new[] { "LeastMembers", "MostMembers" } from button in new[] { "LessButton", "MoreButton" } select Step(row, button).Interactable];
    }

    [Fact]
    public void The_club_has_the_same_points_beside_its_place_as_at_the_fair()
    {
        var node = ShowExhibit("CommunityProfilePopup", "Fair");
        CommunityChallengeManager.Instance.CurrentChallenge!.Progress = 4_321;
        CommunityEvents.OnCommunityChallengeProgressUpdated.Raise();
        Assert.Contains("No. 3: 4,321 points", node.Find<Label>().Select(static label => label.Shown));
    }

    /// <summary>Some servers list the rosettes of each leaderboard separately.</summary>
    [Fact]
    public void The_last_number_of_rosettes_of_a_metal_counts()
    {
        var node = ShowExhibit("CommunityProfilePopup", "Fair");
        CommunityManager.Instance.UserCommunity!.Trophies =
            [new() { TrophyKey = "GOLD", Amount = 2 }, new() { TrophyKey = "BRONZE", Amount = 4 }, new() { TrophyKey = "GOLD", Amount = 7 }];
        CommunityEvents.OnCommunityUpdated.Raise();
        Stage.Step();
        Assert.Equal(["4", "7"], node.Find<PressArea>().Single(static area => area.Name == "Rosettes").Find<Label>().Select(static label => label.Shown));
    }

    [Fact]
    public void The_explanation_of_the_rosettes_stays_open_when_new_data_of_the_club_arrives()
    {
        var node = ShowExhibit("CommunityProfilePopup", "Fair");
        node.Find<PressArea>().Single(static area => area.Name == "Rosettes").Press();
        Wait(1);
        Assert.True(IsExplained());
        CommunityEvents.OnCommunityUpdated.Raise();
        Stage.Step();
        Assert.True(IsExplained());
        Key(Engine.Input.Key.Escape);
        Wait(1);
        Assert.False(IsExplained());

        bool IsExplained() => node.Find<Button>().Any(static button => button is { Name: "BestClubsButton", IsActiveInTree: true });
    }

    [Fact]
    public void The_reminder_to_join_a_club_appears_when_another_one_has_closed()
    {
        _ = SceneLoadManager.Instance;
        LoadEvents.OnMainFadeOutCompleted.Raise();
        var other = new TipBalloon();
        Stage.Root.Add(other);
        other.Remind("Your vault can be opened");
        Wait(1);
        ShowExhibit("CommunityPopup");
        Wait(2);
        Assert.Equal((true, false), (other.Active, IsReminded()));
        Until(() => !other.Active, "the end of the first reminder", 5);
        Wait(1);
        Assert.True(IsReminded());

        static bool IsReminded() => Engine.Stage.Current.Root.Find<CommunityHUDButton>().Single().Find<TipBalloon>().Any(static balloon => balloon.IsAnimating);
    }

    [Fact]
    public void Members_with_new_points_move_up_but_not_under_an_open_menu()
    {
        var node = ShowExhibit("CommunityProfilePopup", "Menu");
        Stage.Step();
        var club = CommunityManager.Instance.UserCommunity!;
        Assert.Equal("Member 2001", First());
        Assert.True(Shows("yet to play"));
        club.GetMember(2006)!.Contribution = 9_000;
        CommunityEvents.OnCommunityChallengeProgressUpdated.Raise();
        Stage.Step();
        Assert.Equal("Member 2001", First());
        Key(Engine.Input.Key.Escape);
        Assert.Equal("Member 2006", First());
        Assert.False(Shows("yet to play"));

        // The talk marks only one of two members with the same points, and so does the list. It isn't simply the first one in the club's data.
        foreach (var member in (int[])[0, 2004]) club.GetMember(member)!.Contribution = 9_500;
        CommunityEvents.OnCommunityChallengeProgressUpdated.Raise();
        Stage.Step();
        Assert.Equal(("Member 0", 0), (First(), club.MostValuable!.UserId));

        // A new week has begun.
        foreach (var member in club.Members) member.Contribution = 0;
        CommunityEvents.OnCommunityChallengeProgressUpdated.Raise();
        Stage.Step();
        Assert.Equal("Member 2001", First());
        Assert.DoesNotContain(node.Find<Image>(), static image => image is { Name: "BestMember", Active: true });

        string First() => node.Find<Node>().First(static row => row.Name.StartsWith("Member ", StringComparison.Ordinal)).Name;
        bool Shows(string words) => node.Find<Label>().Any(label => label.Shown.Contains(words, StringComparison.Ordinal));
    }

    /// <summary>The menu belongs to member 2004. The player is member 0.</summary>
    [Theory]
    [InlineData(2004, RankType.Manager)]
    [InlineData(0, RankType.Rookie)]
    public void A_members_menu_closes_when_their_rank_or_the_players_own_changes(int member, RankType rank)
    {
        var node = ShowExhibit("CommunityProfilePopup", "Menu");
        Stage.Step();
        Assert.True(IsOpen());
        CommunityManager.Instance.UserCommunity!.GetMember(member)!.Rank = rank;
        CommunityEvents.OnCommunityUpdated.Raise();
        Assert.False(IsOpen());

        bool IsOpen() => node.Find<Node>().Any(static line => line is { Name: "Profile", IsActiveInTree: true });
    }

    [Theory]
    [InlineData("Demote")]
    [InlineData("Kick")]
    public void A_question_about_a_member_disappears_when_they_leave_the_club(string action)
    {
        var node = ShowExhibit("CommunityProfilePopup", "Menu");
        Stage.Step();
        node.Find<Pressable>().Single(line => line.Name == action).Press();
        Until(() => PopupManager.Instance.IsPopupOpen<DecisionPopup>(), "the question", 1);
        CommunityEvents.OnCommunityUpdated.Raise();
        Assert.True(PopupManager.Instance.IsPopupOpen<DecisionPopup>());
        CommunityManager.Instance.UserCommunity!.RemoveMember(2004);
        CommunityEvents.OnCommunityUpdated.Raise();
        Assert.False(PopupManager.Instance.IsPopupOpen<DecisionPopup>());
    }

    [Fact]
    public void A_members_better_chest_hops_when_the_list_opens_again()
    {
        var node = ShowExhibit("CommunityProfilePopup", "Members");
        Wait(1);
        Assert.Empty(Grown());
        Turn(CommunityRoom.Fair);
        CommunityManager.Instance.UserCommunity!.GetMember(2003)!.Contribution = 9_000;
        Turn(CommunityRoom.Members);
        Wait(0.1f);
        Assert.Equal("Member 2003", Assert.Single(Grown()));
        Wait(1);
        Assert.Empty(Grown());

        void Turn(CommunityRoom room) => node.Find<OptionsSlider>().Single(static tabs => tabs.Name == "ClubRooms").SetAsSelected((int)room);

        string[] Grown() =>
        [
            .. from row in node.Find<Node>()
            where row.Name.StartsWith("Member ", StringComparison.Ordinal)
                && row.Find<Image>().Any(static image =>
                    image.Scale.X > 1 && image.Picture?.Name.StartsWith("items/chest_club", StringComparison.Ordinal) == true)
            select row.Name,
        ];
    }

    [Fact]
    public void The_open_talk_follows_new_ranks()
    {
        var node = ShowExhibit("CommunityProfilePopup", "Talk");
        Stage.Step();
        var lines = node.Find<Node>().Single(static node => node.Name == "ChatLines");
        Assert.True(Shows("Member"));
        CommunityManager.Instance.UserCommunity!.GetMember(2003)!.Rank = RankType.Rookie;
        CommunityEvents.OnCommunityUpdated.Raise();
        Assert.Equal((false, true), (Shows("Member"), Shows("Rookie")));

        // Rookies can't answer requests to join.
        Assert.NotNull(lines.Find("LetInButton"));
        CommunityManager.Instance.UserCommunity!.GetMember(0)!.Rank = RankType.Rookie;
        CommunityEvents.OnCommunityUpdated.Raise();
        Assert.Null(lines.Find("LetInButton"));

        bool Shows(string rank) => lines.Find<Label>().Any(label => label.Shown == rank);
    }

    [Fact]
    public void The_clubs_cart_gets_a_changed_banner_at_once()
    {
        var cart = ShowExhibit("CommunityProfilePopup", "Fair").Find<Node>().Single(static node => node.Name == "ClubCart");
        var before = Cloth();
        var (club, colours) = (CommunityManager.Instance.UserCommunity!, CommunityManager.Instance.Config.PartsOf(CommunityBadgePartType.Background));
        club.Badge = new(colours.First(colour => colour.PartId != club.Badge.BackgroundColorId).PartId, 0, 0, 0);
        CommunityEvents.OnCommunityUpdated.Raise();
        Assert.NotEqual(before, Cloth());

        Colour Cloth() => cart.Find<Image>().Single(static image => image.Picture?.Name == "crests/ground").Tint;
    }
}
