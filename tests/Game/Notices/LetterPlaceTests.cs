using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boosters;
using Quillfern.Game.Notices;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Notices;

public sealed class LetterPlaceTests : StageTest
{
    /// <summary>Letters wait for a scene that is loading, so its manager has to know when the first one has been loaded.</summary>
    public LetterPlaceTests() => _ = SceneLoadManager.Instance;

    [Theory]
    [InlineData(1366, 768, true)]
    [InlineData(1200, 800, false)]
    [InlineData(800, 1200, true)]
    public void An_invitation_disappears_while_the_player_chooses_a_raise_if_there_is_no_room_and_comes_back_afterwards(int width, int height, bool hasRoom)
    {
        Stage.Resize(width, height);
        var table = new TableInSight();
        PopupManager.Instance.TableOnScreen = table;
        NotificationManager.Instance.EnqueueNotification(new()
        {
            ID = "call",
            Title = "Marigold invites you to the table",
            Importance = ImportanceLevel.Urgent,
            IsFleeting = true,
            DisplayTime = 30,
            EndTime = TimeManager.Instance.ServerTime + 10_000,
        });
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Wait(4);
        Assert.True(IsThere);
        table.WaitsForPlayer = true;
        Wait(1);
        Assert.True(IsThere);
        table.IsChoosingAmount = true;
        Wait(1);
        Assert.Equal(hasRoom, IsThere);
        (table.WaitsForPlayer, table.IsChoosingAmount) = (false, false);
        Wait(1);
        Assert.True(IsThere);
        Wait(5);
        Assert.False(IsThere);
    }

    /// <param name="isInBox">Whether the letter is also in the letter box. If so, it comes again only once.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void At_a_table_an_unread_letter_waits_until_the_showdown_is_over(bool isInBox)
    {
        Stage.Scenes.Register(new Scene(SceneNames.POKER_SCENE, static () => new Node()));
        Stage.Scenes.Load(SceneNames.POKER_SCENE);
        Wait(0.1f);
        var table = new TableInSight();
        PopupManager.Instance.TableOnScreen = table;
        NotificationManager.Instance.EnqueueNotification(new()
        { ID = "news", Title = "A mission is done", IsInBox = isInBox, DisplayTime = 30 });
        LoadEvents.OnMainFadeOutCompleted.Raise();
        foreach (var comes in (bool[])[true, true, !isInBox])
        {
            Wait(1);
            Assert.Equal(comes, IsThere);
            table.IsShowdown = true;
            Wait(1);
            Assert.False(IsThere);
            table.IsShowdown = false;
        }
    }

    /// <summary>The banner waits until the player's hand is over.</summary>
    /// <param name="hasWaited">Whether the letter has waited, too. If not, it is written at that moment.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_letter_lets_a_banner_go_first_that_has_waited_for_the_same_moment(bool hasWaited)
    {
        var table = new TableInSight();
        PopupManager.Instance.TableOnScreen = table;
        NotificationManager.Instance.EnqueueNotification(new() { ID = "before", Title = "The train is back" });
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Until(() => IsThere, 1);
        NotificationManager.Instance.RemoveNotification("before");
        Until(() => !IsThere, 2);
        table.IsPlayerInHand = true;
        if (hasWaited) Write();
        Stage.Root.Run(Celebrate());
        Wait(1);
        table.IsPlayerInHand = false;
        if (!hasWaited) Write();
        for (var frame = 0; frame < 20; frame++)
        {
            Stage.Step();
            Assert.False(IsThere);
        }
        Assert.NotNull(PopupManager.Instance.TopInSight);

        static void Write() => NotificationManager.Instance.EnqueueNotification(new() { ID = "news", Title = "A mission is done" });

        static IEnumerator Celebrate()
        {
            yield return new Until(static () => Attention.IsFreeFor(Unasked.Celebration));
            PopupManager.Instance.ShowMessage("A new rank", "");
        }
    }

    [Fact]
    public void A_letter_about_the_village_waits_for_the_lobby_and_lets_others_pass()
    {
        PopupManager.Instance.TableOnScreen = new TableInSight();
        NotificationManager.Instance.EnqueueNotification(new() { ID = "news", Title = "The train is back", WaitsForLobby = true });
        NotificationManager.Instance.EnqueueNotification(new() { ID = "friend", Title = "Marigold wants to be your friend" });
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Wait(1);
        Assert.Equal("friend", Stage.Root.Find<NotificationToast>().Single().Notification.ID);
        Wait(10);
        Assert.False(IsThere);
        PopupManager.Instance.TableOnScreen = null;
        Wait(1);
        Assert.Equal("news", Stage.Root.Find<NotificationToast>().Single().Notification.ID);
    }

    [Theory]
    [InlineData(1366, 768)]
    [InlineData(1200, 800)]
    [InlineData(800, 1200)]
    public void An_invitation_covers_no_button_of_a_new_popup(int width, int height)
    {
        Stage.Resize(width, height);
        Invite();
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Wait(1);
        PopupManager.Instance.Show<Corner>();
        Wait(1.5f);
        var button = Stage.Root.Find<Button>().Single(static button => button.Name == "InTheCorner");
        var (letter, pressed) = (Letter, button.Box.In(button.World));
        Assert.False(Touch(letter, pressed), $"{letter} lies on {pressed}.");
    }

    [Theory]
    [InlineData(1366, 768)]
    [InlineData(1200, 800)]
    [InlineData(800, 1200)]
    public void An_invitation_covers_no_text_of_a_new_popup(int width, int height)
    {
        Stage.Resize(width, height);
        Invite();
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Wait(1);
        PopupManager.Instance.Show<Words>();
        Wait(1.5f);
        Assert.All(Stage.Root.Find<Words>().Single().Find<Label>(), words => Assert.False(Touch(Letter, words.Box.In(words.World))));
    }

    [Fact]
    public void An_invitation_lies_on_the_empty_part_of_a_list_before_it_covers_a_button()
    {
        Stage.Resize(1366, 768);
        Invite();
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Wait(1);
        PopupManager.Instance.Show<List>();
        Wait(1.5f);
        var button = Stage.Root.Find<List>().Single().Find<Button>().Single();
        Assert.False(Touch(Letter, button.Box.In(button.World)));
    }

    [Fact]
    public void An_invitation_waits_until_the_player_has_read_the_words_that_it_would_cover()
    {
        ShowExhibit("LobbyHub");
        _ = NotificationManager.Instance;
        Wait(1);
        LoadEvents.OnMainFadeOutCompleted.Raise();
        HubEvents.OnWordsWanted.Raise(new(HudPlace.Board, "Your first roll"));
        Wait(2);
        Invite();
        Wait(1);
        Assert.False(IsThere);
        Wait(3);
        Assert.True(IsThere);
    }

    [Fact]
    public void An_invitation_that_waits_comes_before_the_next_reminder_and_sends_no_letter_away_too_early()
    {
        var (words, next) = (new Node(), new TipBalloon());
        Stage.Root.Add(words, next);
        NotificationManager.Instance.EnqueueNotification(new() { ID = "gift", Title = "A gift for you", IsInBox = true, DisplayTime = 30 });
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Wait(1);
        Attention.Latest = words;
        next.Remind("Roll the dice");
        Invite(2);
        Wait(2);
        Assert.Equal("gift", Stage.Root.Find<NotificationToast>().Single().Notification.ID);
        words.Destroy();
        Wait(2);
        Assert.Equal(("call", false), (Stage.Root.Find<NotificationToast>().Single().Notification.ID, next.IsAnimating));
        Wait(3);
        Assert.True(next.IsAnimating);
    }

    [Fact]
    public void An_invitation_that_has_come_while_the_game_was_loading_is_shown_before_any_reminder()
    {
        var reminder = new TipBalloon();
        Stage.Root.Add(reminder);
        Invite(30);
        reminder.Remind("Roll the dice");
        Wait(3);
        Assert.False(reminder.IsAnimating);
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Wait(1);
        Assert.True(IsThere);
    }

    [Fact]
    public void A_second_invitation_replaces_the_first_before_its_own_time_is_over()
    {
        foreach (var friend in (string[])["Marigold", "Bo"])
            NotificationManager.Instance.EnqueueNotification(new()
            {
                ID = friend,
                Title = $"{friend} invites you to the table",
                Importance = ImportanceLevel.Urgent,
                IsFleeting = true,
                DisplayTime = 30,
                EndTime = TimeManager.Instance.ServerTime + 30_000,
            });
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Wait(6);
        Assert.Equal("Marigold", Stage.Root.Find<NotificationToast>().Single().Notification.ID);
        Wait(3);
        Assert.Equal("Bo", Stage.Root.Find<NotificationToast>().Single().Notification.ID);
        Wait(10);
        Assert.Equal("Bo", Stage.Root.Find<NotificationToast>().Single().Notification.ID);
    }

    /// <summary>The player opens a popup while Mr Halvestra speaks, and his words would be covered when it closes.</summary>
    [Fact]
    public void A_remark_ends_if_an_invitation_has_come_beside_a_popup()
    {
        ShowExhibit("LobbyHub");
        _ = NotificationManager.Instance;
        Wait(1);
        LoadEvents.OnMainFadeOutCompleted.Raise();
        HubEvents.OnWordsWanted.Raise(new(HudPlace.Board, "Your first roll"));
        Wait(2);
        Assert.True(Attention.Latest is TipBalloon { IsActiveInTree: true });
        PopupManager.Instance.Show<Corner>();
        Invite();
        Wait(8);
        Assert.Equal((true, true), (IsThere, IsSpeaking()));
        PopupManager.Instance.Hide<Corner>();
        Wait(0.5f);
        Assert.Equal((true, false), (IsThere, IsSpeaking()));

        bool IsSpeaking() => Stage.Root.Find<TipBalloon>().Any(static balloon => balloon.IsActiveInTree);
    }

    [Fact]
    public void An_invitation_stays_in_its_corner_while_a_banner_passes_by()
    {
        ShowExhibit("Village at a table");
        PopupManager.Instance.TableOnScreen = new TableInSight();
        Invite();
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Wait(2);
        var place = Letter;
        PopupManager.Instance.Show(new Reward(RewardType.Chips, "Level 2", 500) { IsOverHand = true });
        for (var frame = 0; frame < 120; frame++)
        {
            Wait(1 / 60f);
            Assert.Equal(place, Letter);
        }
    }

    [Fact]
    public void A_letter_at_the_upper_edge_stays_while_the_player_reads_a_remark()
    {
        ShowExhibit("LobbyHub");
        _ = NotificationManager.Instance;
        Wait(1);
        LoadEvents.OnMainFadeOutCompleted.Raise();
        NotificationManager.Instance.EnqueueNotification(new() { ID = "gift", Title = "A gift for you", IsInBox = true });
        Wait(1);
        HubEvents.OnWordsWanted.Raise(new(HudPlace.Board, "Your first roll"));
        Wait(2);
        Assert.True(Attention.Latest is TipBalloon { IsActiveInTree: true });
        Assert.True(IsThere);
    }

    [Fact]
    public void Pembrik_returns_to_his_letter_box_while_a_popup_leaves_him_no_room_at_the_invitation()
    {
        ShowExhibit("LobbyHub");
        Invite();
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Wait(1);
        Assert.Equal([true, false], Pembriks());
        PopupManager.Instance.Show<Corner>();
        Wait(1.5f);
        Assert.Equal([false, true], Pembriks());
        PopupManager.Instance.Hide<Corner>();
        Wait(1.5f);
        Assert.Equal([true, false], Pembriks());
        NotificationManager.Instance.RemoveNotification("call");
        Wait(1);
        Assert.Equal([true], Pembriks());

        // Whether he can be seen: first at the letter, then at the letter box.
        bool[] Pembriks() => [.. Stage.Root.Find<Mascot>().Where(static mascot => mascot.Name == "robin").Select(static robin => robin.Alpha > 0.5f)];
    }

    [Theory]
    [InlineData("Call", 1024, 768)]
    [InlineData("Call", 1200, 800)]
    [InlineData("Call", 800, 1200)]
    [InlineData("Call", 1920, 1080)]
    [InlineData("Letter", 1024, 768)]
    [InlineData("Letter", 1200, 800)]
    public void A_notice_covers_no_names_or_chips_at_a_full_table(string letter, int width, int height)
    {
        Stage.Resize(width, height);
        ShowState(ShowExhibit("Village at a table"), "Village at a table", letter);
        Wait(2);
        var panels = Stage.Root.Find<PokerPlayerView>().SelectMany(static seat => seat.Find<Frame>())
            .Where(static frame => frame.Picture.Name == "ui/seat_panel").ToArray();
        Assert.NotEmpty(panels);
        Assert.All(panels, panel => Assert.False(Touch(Letter, panel.Box.In(panel.World))));
    }

    /// <summary>Otherwise, a press that is meant for the chat would hit a letter that has just come.</summary>
    [Theory]
    [InlineData("Call", 1024, 768)]
    [InlineData("Letter", 1200, 800)]
    [InlineData("Call", 800, 1400)]
    [InlineData("Letter", 800, 1400)]
    public void A_notice_at_a_table_covers_no_buttons_for_talk_and_friends(string letter, int width, int height)
    {
        Stage.Resize(width, height);
        ShowState(ShowExhibit("Village at a table"), "Village at a table", letter);
        Wait(2);
        var buttons = Stage.Root.Find<BaseHUDButton>()
            .Where(static button => button.Place is HudPlace.Chat or HudPlace.Emoticons or HudPlace.Friends or HudPlace.Club).ToArray();
        Assert.Equal(4, buttons.Length);
        Assert.All(buttons, button => Assert.False(Touch(Letter, new Box(-40, -40, 80, 80).In(button.World))));
    }

    /// <summary>Without the icons, nobody could tell which time belongs to which booster.</summary>
    [Fact]
    public void A_notice_in_a_wide_window_covers_no_boosters_icon()
    {
        Stage.Resize(1920, 1080);
        ShowState(ShowExhibit("Village at a table"), "Village at a table", "Letter");
        Wait(2);
        var clocks = Stage.Root.Find<PokerUserView>().SelectMany(static seat => seat.Find<BoosterClock>()).ToArray();
        Assert.NotEmpty(clocks);
        Assert.All(clocks, clock => Assert.False(Touch(Letter, new Box(-20, -20, 40, 40).In(clock.World))));
    }

    [Theory]
    [InlineData(1024, 768)]
    [InlineData(1200, 751)]
    [InlineData(1200, 800)]
    [InlineData(1920, 1080)]
    public void A_notice_with_two_buttons_does_not_cover_the_result_of_a_hand(int width, int height)
    {
        Stage.Resize(width, height);
        var table = ShowExhibit("Table");
        ShowState(table, "Village at a table", "Letter");
        Wait(1);
        ShowState(table, "Table", "experience");
        var seat = Stage.Root.Find<PokerUserView>().Single();
        Until(() => seat.Find<RewardTextAnimation>().Any(), "the experience", 20);
        for (; seat.Find<RewardTextAnimation>().FirstOrDefault() is { } words; Stage.Step())
            foreach (var part in (Node[])[.. words.Find<Label>(), seat.Find<ProgressBar>().First(), seat.Find("HandRanking")!])
                Assert.False(Touch(Letter, part.Box.In(part.World)), $"{Letter} lies on {part.Name} at {part.Box.In(part.World)}.");
    }

    [Theory]
    [InlineData(1024, 768)]
    [InlineData(1200, 800)]
    [InlineData(1366, 768)]
    [InlineData(800, 1200)]
    public void The_name_of_a_new_friend_is_readable_beside_the_answers(int width, int height)
    {
        Stage.Resize(width, height);
        ShowState(ShowExhibit("NotificationToast"), "NotificationToast", "Friend");
        Wait(1);
        var name = Stage.Root.Find<Label>().Single(static label => label.Name == "Title");
        Assert.False(name.IsCut);
        Assert.InRange(name.PreferredSize.Y * name.WorldScale * Stage.Screen.Scale, 12, 40);
    }

    /// <param name="seconds">How long the invitation is shown.</param>
    private static void Invite(float seconds = 30) => NotificationManager.Instance.EnqueueNotification(new()
    { ID = "call", Title = "Marigold invites you to the table", Importance = ImportanceLevel.Urgent, IsFleeting = true, DisplayTime = seconds });

    private static bool Touch(Box one, Box other) =>
        one.Left < other.Right && one.Right > other.Left && one.Bottom < other.Top && one.Top > other.Bottom;

    /// <summary>The letter's sheet of paper, in canvas units.</summary>
    private Box Letter
    {
        get
        {
            var sheet = Stage.Root.Find<Node>().Single(static node => node.Name == "Letter");
            return sheet.Box.In(sheet.World);
        }
    }

    /// <summary>A popup with one button, at the place where an invitation would hang.</summary>
    private sealed class Corner : BasePopup
    {
        protected override Node Build() => new Node
        {
            Stretch = 0,
            Content = { new Button("ui/btn_green", "OK", Hide)
            { Name = "InTheCorner", Anchor = Anchors.BottomLeft, Position = new(20, 20), Size = new(400, 116) } },
        };
    }

    /// <summary>A popup with a button on the left and an empty list on the right.</summary>
    private sealed class List : BasePopup
    {
        protected override Node Build() => new Node
        {
            Stretch = 0,
            Content =
            {
                new Button("ui/btn_green", "OK", Hide) { Anchor = Anchors.Left, Size = new(700, 1_080) },
                new ScrollView { Anchor = Anchors.Right, Size = new(900, 1_080) },
            },
        };
    }

    /// <summary>A popup with text in every corner.</summary>
    private sealed class Words : BasePopup
    {
        protected override Node Build()
        {
            var corners = new Node { Stretch = 0 };
            foreach (var corner in (Vector2[])[Anchors.BottomLeft, Anchors.BottomRight, Anchors.TopLeft, Anchors.TopRight])
                corners.Add(new Label("10 / 20", TextLook.Light, 30) { Anchor = corner, Size = new(600, 300) });
            return corners;
        }
    }

    private bool IsThere => Stage.Root.Find<NotificationToast>().Any();
}
