using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Lessons;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Lessons;

public sealed class LessonPlayTests : GameTest
{
    [Fact]
    public void Pressing_the_highlighted_buttons_leads_through_all_lessons()
    {
        Server.Switch("""{"switch":"welcome","on":true}""");
        // However fast the villagers are, the lessons must not skip anything.
        Server.Switch("""{"switch":"bots","delay":0}""");
        StartGame();
        SignIn();
        var chips = User.Chips;
        Click("ThankYouButton");
        Until(() => Shows("Sit down where"), "the second tip", 30);
        // The player clicks on before Mr Halvestra has finished, and still gets his question.
        for (var i = 0; i < 20; i++) TapAside();
        Click("FirstButton");
        Click("BeginLessonButton");
        Play(praise: "Your first pot!");
        Assert.True(Shows("Pair of kings"));
        Assert.False(HasWheelOpened);

        // After the lesson, the player is in the lobby again and has only the lesson's progress. Only now the daily wheel opens.
        Key(Engine.Input.Key.Escape);
        Until(() => ShowsKey("LEAVE_TUTORIAL"), "the question", 5);
        Click("YesButton");
        Until(() => SceneName == SceneNames.MAIN_SCENE && Attention.IsFreeFor(Unasked.LobbyChange), "the lobby", 60);
        Assert.True(HasWheelOpened);
        Assert.Equal(chips, User.Chips);
        StartGame();
        UntilLobby();
        Assert.Equal([true, false, false], TutorialManager.Instance.Chapters.Select(TutorialManager.Instance.HasLearnt));

        PutNewsAway();
        TutorialManager.Instance.ShowChapters();
        Click("Lesson2");
        Click("BeginLessonButton");
        Play(praise: "They all fold!");
        Click("NextLessonButton");
        // Without the next lesson, the player would stay at a table where nothing happens any more.
        Key(Engine.Input.Key.Escape);
        Click("NoButton");
        Click("BeginLessonButton");
        Play(praise: "Three sevens");
        Click("NextLessonButton");
        Until(() => ShowsKey("TIP_TUTORIAL_COMPLETED"), "the praise for all lessons", 60);
        Assert.Equal(SceneNames.MAIN_SCENE, SceneName);
        Assert.Equal(chips, User.Chips);
    }

    [Theory]
    [InlineData("Lesson1", "The pot grows")]
    [InlineData("Lesson2", "Two have folded")]
    public void The_words_about_the_others_cover_neither_the_pot_nor_the_shared_cards_nor_who_has_folded(string lesson, string text)
    {
        StartGame();
        SignIn();
        PutNewsAway();
        TutorialManager.Instance.ShowChapters();
        Click(lesson);
        Click("BeginLessonButton");
        Until(() =>
        {
            if (Shows(text)) return true;
            GoOn();
            return false;
        }, "the words", 300);
        Wait(1);
        var words = Stage.Root.Find<Label>().Single(static label => label is { Name: "Title", IsActiveInTree: true }).Parent!;
        var cards = Stage.Root.Find<PokerTableCardsView>().Single().Find<PokerCardView>().Where(static card => card.IsActiveInTree).ToArray();
        Assert.Equal(3, cards.Length);
        var pot = Stage.Root.Find<PokerPotView>().Single(static pot => pot.Amount > 0).Find<Label>();
        var folded = Stage.Root.Find<PokerPlayerView>().Where(static view => view.Player.UserHasFolded).SelectMany(static view => view.Find<Portrait>());
        Assert.DoesNotContain(cards.Concat<Node>(pot).Concat(folded), node => words.Box.Contains(words.ToLocal(node.ToWorld(node.Box.Centre))));
    }

    /// <summary>Plays a lesson to its end by pressing only what is lit.</summary>
    /// <param name="praise">What Mr Halvestra says at the end of the hand.</param>
    private void Play(string praise)
    {
        var isPraised = false;
        Until(() =>
        {
            isPraised |= Shows(praise);
            if (Reachable("NextLessonButton") is not null) return true;
            GoOn();
            return false;
        }, "the end of the lesson", 300);
        Assert.True(isPraised);
    }

    private void GoOn()
    {
        // The light on the raise bar also reaches the call button.
        if (Reachable("RaiseButton") is not null) Click("RaiseButton");
        else if (Reachable("CallButton") is not null) Click("CallButton");
        else ReadOn();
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
