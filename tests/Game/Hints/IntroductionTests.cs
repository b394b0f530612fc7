using System.Numerics;
using Quillfern.Game.Boardwalk;
using Quillfern.Game.LuckyDice;
using Quillfern.Game.SideGames;
using Quillfern.Game.Tower;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Hints;

public sealed class IntroductionTests : GameTest
{
    [Fact]
    public void The_board_is_explained_at_the_first_visit_and_its_gift_before_it_comes_and_never_again()
    {
        StartGame();
        SignIn(knowsPlaces: false);
        PutNewsAway();
        Click("BoardButton");
        Hear("This is my street.");
        Click("RollButton");
        Until(() => IsSpeaking, "what the gift is for", 90);
        Assert.False(Shows("A gift for your first roll"));
        Hear("Your first roll brings you packs.");
        Until(() => Shows("A gift for your first roll"), "the gift", 10);
        Until(() => !BoardwalkManager.Instance.DoingDiceRoll, "the end of the roll", 20);
        PopupManager.Instance.HideAllPopups(closeAll: true);

        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("BoardButton");
        Wait(2);
        Assert.False(IsSpeaking);
    }

    [Fact]
    public void Escape_reads_an_explanation_to_its_end_as_a_press_does()
    {
        StartGame();
        SignIn(knowsPlaces: false);
        PutNewsAway();
        Click("BoardButton");
        Until(() => IsSpeaking, "Mr Halvestra", 20);
        Wait(1);
        Key(Engine.Input.Key.Escape);
        Wait(0.3f);
        Assert.True(IsSpeaking);
        // The last press comes a little too late for him.
        for (var presses = 0; presses < 2; presses++)
        {
            Key(Engine.Input.Key.Escape);
            Wait(0.2f);
        }
        Assert.IsType<BoardwalkPopup>(PopupManager.Instance.Top);
        Assert.True(TipManager.IsKnown(TipId.BoardwalkIntro));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_who_leaves_during_their_first_roll_sees_its_gift_in_the_lobby_and_hears_of_its_packs_at_the_next_visit(bool isAnswerLate)
    {
        StartGame();
        SignIn(knowsPlaces: false);
        PutNewsAway();
        Click("BoardButton");
        Hear("This is my street.");
        if (isAnswerLate) Server.Switch("""{"switch":"hold","path":"boardwalk/throw-dice","times":1}""");
        Click("RollButton");
        Until(() => isAnswerLate || BoardwalkManager.Instance.BoardwalkData is { BoardwalkFirstRoll: false }, "the roll", 10);
        // The board also closes like this when it is the player's turn at a table.
        PopupManager.Instance.Hide<BoardwalkPopup>();
        if (isAnswerLate) Server.Switch("""{"switch":"release","path":"boardwalk/throw-dice"}""");
        Until(() => Shows("A gift for your first roll"), "the gift", 10);
        PutNewsAway();
        // At a table, the explanation of the board is left out while it is the player's turn.
        SaveAndLoadProxy.Instance.SaveInt("TIP_BoardwalkIntro", 0);
        Click("BoardButton");
        Hear("Your first roll brings you packs.");
        PopupManager.Instance.Hide<BoardwalkPopup>();
        Click("BoardButton");
        Wait(2);
        Assert.False(IsSpeaking);
    }

    [Theory]
    [InlineData("dice", "My dice are still in their box. Come back at level 2!", "Put your chips on a symbol")]
    [InlineData("tower", "The tower opens at level 3.", "The view from the top of this tower")]
    public void A_game_that_is_still_closed_has_words_of_its_own(string game, string closed, string open)
    {
        StartGame();
        SignIn(knowsPlaces: false);
        Visit();
        Hear(closed);
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":3}""");
        StartGame();
        UntilLobby();
        Visit();
        Hear(open);

        void Visit()
        {
            PutNewsAway();
            Until(static () => LuckyDiceManager.Instance.Config is not null && TowerManager.Instance.Configuration is not null, "the rules", 20);
            SideGame.All[game].Open();
        }
    }

    [Fact]
    public void A_press_on_the_button_that_a_speech_names_reaches_it()
    {
        StartGame();
        SignIn(knowsPlaces: false);
        PutNewsAway();
        Click("BoardButton");
        Until(() => IsSpeaking && Shows("This is my street."), "his speech", 20);
        // A press right after he has appeared was meant for something else.
        Wait(1);
        var roll = Stage.Root.Find("RollButton")!;
        ClickAt(Stage.Screen.ToPixels(roll.WorldPosition));
        Assert.False(IsSpeaking);
        Until(static () => BoardwalkManager.Instance.BoardwalkData is { BoardwalkFirstRoll: false }, "the roll", 10);
    }

    private static bool IsSpeaking => PopupManager.Instance.IsPopupOpen<TipPopup>();

    /// <summary>Reads a speech by presses on Mr Halvestra: the first one shows the whole text, the second continues.</summary>
    private void Hear(string words)
    {
        Until(() => IsSpeaking, words, 20);
        Until(() =>
        {
            if (PopupManager.Instance.Top is not TipPopup tip) return true;
            var host = tip.Find<Mascot>().Single();
            ClickAt(Stage.Screen.ToPixels(host.ToWorld(new Vector2(0, 200))));
            Wait(0.5f);
            Assert.True(!IsSpeaking || Shows(words), words);
            return false;
        }, $"the end of \"{words}\"", 20);
    }
}
