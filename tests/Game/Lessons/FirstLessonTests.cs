using System.Numerics;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Lessons;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tests.Lessons;

public sealed class FirstLessonTests : GameTest
{
    [Fact]
    public void Pressing_the_highlighted_buttons_leads_to_the_end_of_the_first_lesson()
    {
        Server.Switch("""{"switch":"welcome","on":true}""");
        // However fast the villagers are, the lesson must not skip anything.
        Server.Switch("""{"switch":"bots","delay":0,"speed":5}""");
        StartGame();
        SignIn();
        var chips = User.Chips;
        Click("ThankYouButton");
        Until(() => Shows("Sit down where"), "the second tip", 30);
        // The player clicks on before Mr Halvestra has finished, and still gets his question.
        for (var i = 0; i < 20; i++) TapAside();
        Click("FirstButton");
        Click("BeginLessonButton");

        var isPraised = false;
        Until(() =>
        {
            isPraised |= Shows("Your first pot!");
            if (Reachable("NextLessonButton") is not null) return true;
            if (Reachable("CallButton") is not null) Click("CallButton");
            else if (Reachable("RaiseButton") is not null) Click("RaiseButton");
            else ReadOn();
            return false;
        }, "the end of the lesson", 300);
        Assert.True(isPraised);
        Assert.True(Shows("Pair of kings"));

        // After the lesson, the player is in the lobby again and has only the lesson's progress.
        Key(Engine.Input.Key.Escape);
        Until(() => SceneName == SceneNames.MAIN_SCENE && Attention.IsFreeFor(Unasked.LobbyChange), "the lobby", 60);
        Assert.Equal(chips, User.Chips);
        StartGame();
        UntilLobby();
        Assert.Equal([true, false, false], TutorialManager.Instance.Chapters.Select(TutorialManager.Instance.HasLearnt));
    }

    private void ReadOn()
    {
        Key(Engine.Input.Key.Enter);
        Wait(0.2f);
    }

    /// <summary>Clicks where nothing is.</summary>
    private void TapAside()
    {
        ClickAt(Stage.Screen.ToPixels(new Vector2(0, -520)));
        Wait(0.2f);
    }
}
