using Quillfern.Engine.Ui;
using Quillfern.Game.Profiles;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Hud;

public sealed class ProfileTests : GameTest
{
    [Fact]
    public void The_profile_shows_the_numbers_of_the_moment_and_without_an_answer_the_latest_ones()
    {
        StartGame();
        SignIn();
        Server.Switch("""
            {"switch":"answer","path":"user/get-profile","times":1,"set":{"/profile/pokerStatistics/winHand":1234,
             "/profile/pokerStatistics/bestHand":"flush"}}
            """);
        Click("ProfileHUDButton");
        Until(() => Shows("1,234") && Shows("Flush"), "the numbers", 10);
        Assert.True(Shows(User.Name));
        Click("CloseButton");
        Until(() => !Shows("Flush"));

        Server.Switch("""{"switch":"answer","path":"user/get-profile","times":1,"results":[]}""");
        Click("ProfileHUDButton");
        Wait(2);
        Assert.True(PopupManager.Instance.IsPopupOpen<ProfilePopup>());
        Assert.Equal("1,234", Stage.Root.Find("TOTAL_HANDS_WON")!.Find<Label>().Single().Shown);
    }

    [Fact]
    public void Bars_are_full_at_the_highest_level()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":{{LevelManager.Instance.Levels[^1].Level}},"xp":100}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("ProfileHUDButton");
        Until(() => Words().Length == 2, "the same words in the lobby and in the profile", 10);
        foreach (var bar in Words().Select(static words => words.Parent!.Find<ProgressBar>().Single()))
            Assert.InRange(bar.Children[1].Width, bar.Width - 10, bar.Width);

        Label[] Words() => [.. Stage.Root.Find<Label>().Where(static label => label.IsActiveInTree && label.Shown == "Highest level")];
    }
}
