/*
 * Checks when quick chat offers its items at the poker table, what it offers and what makes it go
 * away, along with the villagers' own remarks and stickers in letters. Most tests show the "Table
 * talk" exhibit, choose a state in which the panel appears by itself ("Balloons") or is opened
 * ("Quick chat"), and wait for an offer before they act. Whether something is offered is read from
 * the node tree, while game events and messages are raised directly instead of playing hands.
 */
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Chat;
using Quillfern.Game.Items;
using Quillfern.Game.Notices;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Tests.Chat;

public sealed class QuickChatTests : StageTest
{
    /// <summary>
    /// The query runs afresh at each use, so it reflects the tree at that moment; an item counts as
    /// offered as soon as its node exists, visible or not.
    /// </summary>
    private IEnumerable<Pressable> Items => Stage.Root.Find<Pressable>().Where(static item => item.Name.StartsWith("Say ", StringComparison.Ordinal));
    private bool IsOffered => Items.Any();

    [Fact]
    public void Quick_chat_is_offered_after_a_hand_until_the_player_writes_something_else()
    {
        var table = (PokerGame)ShowExhibit("Table talk");
        ShowState(table, "Table talk", "Balloons");
        Until(() => IsOffered, 10);
        Write();
        Stage.Step();
        Assert.False(IsOffered);

        // The second case writes after the hand has ended but without waiting for an offer. The
        // message must still count, so nothing may be on offer two seconds later.
        table.Events.OnUserPlayed.Raise(new TableStep(static _ => { }, counts: false, "end"), false);
        Wait(0.5f);
        Write();
        Wait(2);
        Assert.False(IsOffered);

        // The sender has to be the player, since it's the player's own message that ends the
        // offer.
        static void Write() => MessagingManager.Instance.AddMessage(1, Channel.Table, new Message("What a hand!", MessageType.Free)
        { Sender = UserManager.Instance.Information.UserID });
    }

    /// <summary>The player presses half a second after the panel has appeared.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_quick_press_says_something_only_if_the_player_has_opened_quick_chat(bool opensByItself)
    {
        var table = ShowExhibit("Table talk");
        ShowState(table, "Table talk", opensByItself ? "Balloons" : "Quick chat");
        Until(() => IsOffered, 10);
        // Half a second is too early for a panel that came by itself: the press must leave it
        // open, as it may have been meant for something else. After another 0.8 seconds, about 1.3
        // in all, a press counts and closes it. A panel the player opened accepts the first press.
        Wait(0.5f);
        Press();
        Assert.Equal(opensByItself, IsOffered);
        if (!opensByItself) return;
        Wait(0.8f);
        Press();
        Assert.False(IsOffered);

        void Press() => ClickAt(Stage.Screen.ToPixels(Items.First().WorldPosition));
    }

    [Fact]
    public void Suggestions_come_after_every_hand_even_if_the_player_ignores_them()
    {
        var table = (PokerGame)ShowExhibit("Table talk");
        ShowState(table, "Table talk", "Balloons");
        Until(() => IsOffered, 10);
        for (var hand = 0; hand < 5; hand++)
        {
            // Nobody presses anything here, so the offer has to run out by itself before the next
            // hand ends.
            Until(() => !IsOffered, 10);
            // The first hand ends with the player still in and the other four after a fold;
            // suggestions are due in both cases.
            table.Table.Seats.User!.UserHasFolded = hand > 0;
            table.Events.OnUserPlayed.Raise(new TableStep(static _ => { }, counts: false, "end"), false);
            Until(() => IsOffered, 3);
        }
    }

    [Fact]
    public void Suggestions_disappear_when_the_table_begins_to_hurry()
    {
        var table = (PokerGame)ShowExhibit("Table talk");
        ShowState(table, "Table talk", "Balloons");
        Until(() => IsOffered, 10);
        // Three queued steps that count are enough to make the table hurry, and the offer must be
        // gone a single step later.
        for (var message = 0; message < 3; message++) table.Table.Queue.Add(new TableStep(static _ => { }, counts: true, "a move"));
        Stage.Step();
        Assert.False(IsOffered);
    }

    [Fact]
    public void Villagers_do_not_repeat_what_was_just_said_at_the_table()
    {
        new ChatFeature().Begin();
        var table = (PokerGame)ShowExhibit("Table talk");
        GamesControllerEvents.OnGameStarted.Raise(table);
        Until(() => table.Table.Seats.Players.Count > 1, 10);
        // Every other player becomes a villager who holds cards and hasn't folded, so that all of
        // them may comment on the result.
        foreach (var player in table.Table.Seats.Players.Where(static player => !player.IsClientUser))
            (player.IsBot, player.HasCards, player.UserHasFolded) = (true, true, false);
        // Four items share the tag, which leaves a villager something else to say when one of them
        // has just been used.
        foreach (var item in ItemManager.Instance.ItemList.Take(4)) item.TagNames = [ItemTags.BOT_CHAT_LOST];
        List<int> said = [];
        TableTalk.Instance.Said += (_, line) => said.Add(line.ItemId);
        for (var hand = 0; hand < 200; hand++)
            table.Events.OnDevideWin.Raise(new TableStep(static _ => { }, counts: false, "end"), new Division(new(), [], [], []));
        Wait(5);
        // Without this check, silence would pass the next one, because an empty list has no pairs.
        Assert.NotEmpty(said);
        // Pairs each remark with the one after it: 5, 7, 7 gives (5, 7) and (7, 7), and the second
        // pair would fail the test.
        Assert.DoesNotContain(said.Zip(said.Skip(1)), static pair => pair.First == pair.Second);
    }

    [Fact]
    public void Suggestions_begin_with_what_the_player_said_last()
    {
        var table = ShowExhibit("Table talk");
        // Starts from the collected item furthest down the list, then adds it again before the
        // panel is shown, so that its first place comes from having just been used.
        var last = RecentItems.Instance.GetAll(MessageType.Emoticon).Last(RecentItems.IsCollected);
        RecentItems.Instance.Add(MessageType.Emoticon, last.ItemId);
        ShowState(table, "Table talk", "Balloons");
        Until(() => IsOffered, 10);
        Assert.Equal($"Say {last.ItemId}", Items.First().Name);
    }

    [Fact]
    public void A_sticker_in_a_letter_moves_while_it_can_be_seen()
    {
        var letters = ShowExhibit("ChatPopup");
        ShowState(letters, "ChatPopup", "Private");
        Wait(1);
        var view = letters.Find<ScrollView>().Single(static view => view.Parent?.Name == "ChatLines");
        var sticker = view.Find<Image>().Single(static image => image.Picture?.Name.Contains("stickers/", StringComparison.Ordinal) == true);
        Assert.True(Moves());

        var chat = MessagingManager.Instance.GetChatsByChannel(Channel.Private)[0];
        // Twelve more lines push the sticker out of view, where it must stand still. Each takes
        // the chat's latest time so that it isn't older than the lines before it.
        for (var i = 0; i < 12; i++)
            MessagingManager.Instance.AddMessage(chat.ID, Channel.Private, new Message($"Line {i}", MessageType.Free)
            { Sender = chat.ID, Timestamp = chat.LatestTime });
        Wait(0.5f);
        Assert.False(Moves());
        // Scrolls back to the older lines, which brings the sticker into view again.
        view.Normalised = new(0, 1);
        Assert.True(Moves());

        bool Moves()
        {
            // Compares the position in the world, which scrolling changes too; hence the wait
            // after the new lines, so that the list has settled.
            var before = sticker.World;
            Wait(0.4f);
            return sticker.World != before;
        }
    }

    /// <summary>In a tall window, the smile button is higher, above the answers.</summary>
    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1024, 768)]
    public void Escape_or_a_press_elsewhere_closes_quick_chat(int width, int height)
    {
        Stage.Resize(width, height);
        // The panel is looked up at each press, not here, so the button can be made before the
        // exhibit exists.
        var smile = new RoundHUDButton("icons/emoji", () => Stage.Root.Find<QuickChat>().Single().Toggle()) { Place = HudPlace.Emoticons };
        ShowExhibit("Table talk");
        Stage.Root.Add(new TablePlaces([smile], static () => false));
        Wait(0.2f);
        // The panel is opened anew for each way of closing it: Escape, a click away from it, and
        // the smile button itself, which toggles.
        foreach (var close in (Action[])[() => Stage.Keyboard.Escape(), () => ClickAt(Stage.Screen.ToPixels(new(300, 0))), smile.Press])
        {
            ClickAt(Stage.Screen.ToPixels(smile.WorldPosition));
            Wait(0.6f);
            Assert.True(IsOffered);
            // Climbs from an item to the nearest Fit around it, whose corner is then measured.
            // With the button at a height of -300, that corner must lie above -260.
            var panel = Items.First().Parent!;
            while (panel is not Fit) panel = panel.Parent!;
            Assert.True(panel.ToWorld(panel.Box.Corner).Y > smile.WorldPosition.Y + 40);
            close();
            Wait(0.1f);
            Assert.False(IsOffered);
        }
    }

    [Fact]
    public void The_players_turn_closes_quick_chat_which_can_be_opened_again()
    {
        var table = (PokerGame)ShowExhibit("Table talk");
        Stage.Root.Add(new MultiTablePoker(table));
        Wait(0.2f);
        var chat = table.Find<QuickChat>().Single();
        chat.Toggle();
        Wait(0.2f);
        Assert.True(IsOffered);
        ShowState(table, "Table", "my turn");
        Until(() => table.Table.IsUserToAct, 20);
        // The panel was opened by the player, yet the turn must close it without a press.
        Until(() => !IsOffered, 1);

        // Opening quick chat must not cost the player an extra press when they answer at the table.
        chat.Toggle();
        Wait(0.6f);
        Assert.True(IsOffered);
        var answers = table.Find<PokerDecisionView>().Single().Find<AnswerStrip>().Single();
        Until(() => answers.Active, 5);
        Wait(0.6f);
        // One click has to do both: close quick chat and give the answer. If the panel swallowed
        // it, the answers would stay active and the wait below would fail.
        ClickAt(Stage.Screen.ToPixels(answers.Find("CallButton")!.WorldPosition));
        Until(() => !IsOffered && !answers.Active, 2);
    }

    [Fact]
    public void Letters_and_quick_chat_never_appear_at_the_same_time()
    {
        // The value is discarded; reading it runs the getter before the fade-out event is raised
        // below.
        _ = SceneLoadManager.Instance;
        var table = ShowExhibit("Table talk");
        ShowState(table, "Table talk", "Quick chat");
        Wait(0.5f);
        Assert.True(IsOffered);
        // The notification is queued while quick chat is open, so even an urgent one has to wait
        // until the panel has gone.
        NotificationManager.Instance.EnqueueNotification(new() { ID = "call", Title = "Marigold calls you", Importance = ImportanceLevel.Urgent });
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Wait(1);
        Assert.Empty(Stage.Root.Find<NotificationToast>());
        ShowState(table, "Table talk", "Quick chat");
        Wait(1);
        // Single both checks for exactly one toast and returns it; destroying it clears the stage
        // for the reverse case.
        Assert.Single(Stage.Root.Find<NotificationToast>()).Destroy();

        ShowState(table, "NotificationToast", "After a hand");
        ShowState(table, "Table talk", "Balloons");
        // Now the toast comes first, and the suggestions must hold back on every step for as long
        // as it exists.
        while (Stage.Root.Find<NotificationToast>().Any())
        {
            Assert.False(IsOffered);
            Stage.Step();
        }
    }
}
