using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Lessons;
using Quillfern.Game.Lessons.Balloon;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Tables.View;

namespace Quillfern.Game.Tests.Lessons;

public sealed class BalloonTests : StageTest
{
    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(800, 1200)]
    public void The_explanation_of_open_cards_covers_none_of_them(int width, int height)
    {
        Stage.Resize(width, height);
        var exhibit = LessonsExhibits.All.Single(static exhibit => exhibit.Name == "TutorialBalloon, open cards");
        foreach (var state in exhibit.States)
        {
            var node = exhibit.Build();
            state.Show(node);
            Stage.Root.Add(node);
            Until(() => node.Find<TutorialBalloon>().Any(static balloon => balloon.IsActiveInTree), "the speech", 20);
            Wait(2);
            var speech = PlaceOf(node.Find<TutorialBalloon>().Single().Find<Label>().Single(static label => label.Name == "Title").Parent!);
            var cards = node.Find<PokerCardView>().Where(static card => card.IsActiveInTree && card.Parent is not PokerTableCardsView).ToArray();
            Assert.InRange(cards.Length, 10, 13);
            Assert.DoesNotContain(cards, card =>
                PlaceOf(card) is var place && place.Left < speech.Right && speech.Left < place.Right && place.Bottom < speech.Top && speech.Bottom < place.Top);
            node.DestroyNow();
        }
    }

    /// <summary>
    /// One of the two players sits above the last shared card, the other one below it. While the player can press what is lit, the light covers
    /// only what is dark.
    /// </summary>
    [Fact]
    public void A_card_between_two_players_stays_dark_while_both_are_lit()
    {
        var game = (PokerGame)ShowExhibit("Table", "my turn");
        var balloon = new TutorialBalloon(game);
        game.Add(balloon);
        balloon.Show(new("C2_TWO_BOTS_FOLDED_") { Target = LessonPlace.Seat(0) with { Second = LessonPlace.Seat(3) }, Closable = false });
        Wait(1);
        var light = balloon.Children[0];
        var card = PlaceOf(game.Find<PokerTableCardsView>().Single().Slots[4]);
        Assert.True(light.Covers(new Vector2(card.Right, card.Centre.Y)));
        var player = game.Find<PokerPlayerView>().Single(static view => view.Player.ServerSeatIndex == 0);
        Assert.False(light.Covers(PlaceOf(player.Find<Frame>().First()).Centre));
    }

    [Fact]
    public void The_speech_about_a_button_is_hidden_once_the_button_has_been_pressed()
    {
        var game = (PokerGame)ShowExhibit("Table", "my turn");
        Until(() => game.Find("CallButton") is Pressable { IsReady: true, IsActiveInTree: true }, 20);
        var balloon = new TutorialBalloon(game);
        game.Add(balloon);
        balloon.Show(new("C1_BOT_FOLD_") { Target = LessonPlace.Call, Closable = false });
        Wait(0.5f);
        Assert.True(balloon.Find("Title")!.IsActiveInTree);
        ((Pressable)game.Find("CallButton")!).Press();
        Wait(0.5f);
        Assert.False(balloon.Find("Title")!.IsActiveInTree);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_explanation_ignores_presses_and_keys_until_the_player_has_seen_it(bool usesKeys)
    {
        var game = (PokerGame)ShowExhibit("Table", "my turn");
        var balloon = new TutorialBalloon(game);
        game.Add(balloon);
        balloon.Show(new("C1_TARGET_OF_GAME_"));
        foreach (var isSeen in (bool[])[false, true])
        {
            Wait(0.6f);
            if (usesKeys) Key(Engine.Input.Key.Enter);
            else ClickAt(Stage.Screen.ToPixels(Vector2.Zero));
            Assert.Equal(isSeen, balloon.OnClose.HasHappened);
        }
    }

    [Fact]
    public void New_words_replace_the_last_ones_in_their_first_frame()
    {
        var game = (PokerGame)ShowExhibit("Table", "my turn");
        var balloon = new TutorialBalloon(game);
        game.Add(balloon);
        foreach (var words in (string[])["C1_POKER_TUTORIAL_", "C1_TARGET_OF_GAME_"])
        {
            balloon.Show(new(words));
            Assert.Single(balloon.Find<Label>(), static label => label is { Name: "Title", IsActiveInTree: true });
            Wait(0.5f);
            balloon.Close(manualClose: true);
        }
    }

    [Fact]
    public void The_balloon_grows_with_its_words_when_the_language_changes()
    {
        var game = (PokerGame)ShowExhibit("Table", "my turn");
        var balloon = new TutorialBalloon(game);
        game.Add(balloon);
        balloon.Show(new("C1_OPEN_CARDS_"));
        foreach (var language in LanguageManager.Instance.OfferedLanguages)
        {
            LanguageManager.Instance.UpdateLanguage(language);
            Wait(0.5f);
            var speech = balloon.Find<Label>().Single(static label => label is { Name: "Title", IsActiveInTree: true }).Parent!;
            var words = speech.Find<Label>().Single(static label => label.Wraps);
            Assert.Equal((language, 66), (language, MathF.Round(PlaceOf(words).Bottom - PlaceOf(speech).Bottom)));
        }
    }

    private static Box PlaceOf(Node node)
    {
        var corner = node.ToWorld(node.Box.Corner);
        return new Box(corner, node.ToWorld(node.Box.Corner + node.Box.Size) - corner);
    }
}
