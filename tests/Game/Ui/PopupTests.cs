using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Ui;

public sealed class PopupTests : StageTest
{
    private readonly PopupManager m_Popups;
    private readonly List<string> m_Done = [];

    public PopupTests()
    {
        m_Popups = PopupManager.Instance;
        Stage.Scenes.Register(new Scene(SceneNames.MAIN_SCENE, static () => new Node()));
        _ = SceneLoadManager.Instance;
        LoadEvents.OnMainFadeOutCompleted.Raise();
    }

    [Fact]
    public void Three_messages_at_once_appear_one_by_one()
    {
        foreach (var name in (string[])["one", "two", "three"])
            m_Popups.Show(new MessagePopupParams { Message = name, ButtonAction = () => m_Done.Add(name) });
        foreach (var name in (string[])["one", "two", "three"])
        {
            Wait(0.6f);
            Assert.Equal(name, Shown("Message"));
            Click("OkButton");
        }
        Wait(0.6f);
        Assert.Equal(["one", "two", "three"], m_Done);
        Assert.False(m_Popups.IsAPopupOpen);
    }

    /// <summary>The second message waits in the popup, the third in the lobby's queue.</summary>
    [Fact]
    public void A_message_that_is_no_longer_true_when_its_turn_comes_does_not_appear()
    {
        var taken = new Event();
        m_Popups.Show(new MessagePopupParams { Message = "Level 2" });
        m_Popups.Show(new MessagePopupParams { Message = "You have applied", ClosesWith = taken });
        m_Popups.EnqueuePopup(new MessagePopupParams { Message = "The club thinks about it", ClosesWith = taken });
        taken.Raise();
        // This is about another club.
        m_Popups.Show(new MessagePopupParams { Message = "You have applied", ClosesWith = taken });
        foreach (var message in (string[])["Level 2", "You have applied"])
        {
            Wait(0.6f);
            Assert.Equal(message, Shown("Message"));
            Click("OkButton");
        }
        Wait(0.6f);
        Assert.False(m_Popups.IsAPopupOpen);
    }

    [Fact]
    public void What_is_behind_a_popup_stays_covered_when_its_content_is_replaced()
    {
        m_Popups.Show(new Club("Oak"));
        m_Popups.Show(new MessagePopupParams { Message = "You have a club", ButtonAction = () => m_Popups.Show(new Club("Acorn")) });
        Wait(1);
        Click("OkButton");
        for (var frame = 0; frame < 60; frame++)
        {
            Wait(0.01f);
            Assert.Equal(1, Clubs().Max(static club => club.IsActiveInTree ? club.Alpha : 0));
        }
        Assert.Equal("Acorn", Clubs().Single().Text.Value);

        Label[] Clubs() => [.. Stage.Root.Find<Label>().Where(static label => label.Name == "Club")];
    }

    [Fact]
    public void The_time_in_a_message_runs_on()
    {
        var left = "10 minutes";
        m_Popups.Show(new MessagePopupParams { Message = Text.By(() => left), CountsDown = true });
        Wait(0.6f);
        var message = Stage.Root.Find<Label>().Single(static label => label.Name == "Message");
        var before = message.PreferredSize.X;
        left = "9";
        TimeEvents.OnSecondPassed.Raise();
        // Only what is drawn shows that the label has read its text again.
        Assert.True(message.PreferredSize.X < before / 2);
    }

    [Fact]
    public void A_reminder_waits_until_popups_letters_and_the_reminder_before_it_have_been_read()
    {
        var (tip, next, letter) = (new TipBalloon(), new TipBalloon(), new NotificationToast(new() { ID = "call", IsFleeting = true, DisplayTime = 60 }));
        Stage.Root.Add(tip);
        Stage.Root.Add(next);
        Stage.Root.Add(letter);
        m_Popups.Show(new MessagePopupParams { Message = "Level 2" });
        tip.Remind("A mission is done");
        next.Remind("A gift waits for you");
        Assert.Equal((0, 0), (tip.Alpha, next.Alpha));
        Wait(4);
        Assert.False(tip.IsAnimating);
        Click("OkButton");
        Wait(1);
        Assert.False(tip.IsAnimating);
        letter.Leave();
        Wait(1);
        Assert.Equal((true, false), (tip.IsAnimating, next.IsAnimating));
        // The player reads the reminder only after they have closed the window over it.
        m_Popups.Show(new MessagePopupParams { Message = "Level 3" });
        Wait(6);
        Assert.Equal((true, 0), (tip.IsAnimating, tip.Alpha));
        Click("OkButton");
        Wait(4);
        Assert.Equal((false, true), (tip.Active, next.IsAnimating));
    }

    [Fact]
    public void A_message_that_is_already_waiting_is_not_shown_twice()
    {
        foreach (var table in (string[])["Copse Corner", "Copse Corner", "Mill Bank", "Mill Bank"]) m_Popups.Show(new MessagePopupParams { Message = table });
        foreach (var table in (string[])["Copse Corner", "Mill Bank"])
        {
            Wait(0.6f);
            Assert.Equal(table, Shown("Message"));
            Click("OkButton");
        }
        Wait(0.6f);
        Assert.False(m_Popups.IsAPopupOpen);
    }

    [Theory]
    [InlineData(Engine.Input.Key.Escape)]
    [InlineData(Engine.Input.Key.Enter)]
    [InlineData(Engine.Input.Key.Space)]
    public void Only_a_press_counts_if_a_button_does_more_than_close_the_message(Key key)
    {
        m_Popups.Show(new MessagePopupParams { Message = "You're already here", ButtonAction = () => m_Done.Add("elsewhere it ends") });
        Wait(1);
        Key(key);
        Wait(1);
        Assert.Empty(m_Done);
        m_Popups.Hide<QuitGamePopup>();
        Wait(1);
        Click("OkButton");
        Assert.Equal(["elsewhere it ends"], m_Done);
    }

    [Fact]
    public void A_double_click_answers_once_and_reaches_neither_the_next_popup_nor_the_scene()
    {
        Stage.Root.Insert(0, new Button("ui/btn_red", "Under it", () => m_Done.Add("under")) { Size = new Vector2(1900, 1000) });
        m_Popups.Show(new MessagePopupParams { Message = "one", ButtonAction = () => m_Done.Add("one") });
        m_Popups.Show(new MessagePopupParams { Message = "two", ButtonAction = () => m_Done.Add("two") });
        Wait(0.6f);
        var place = Stage.Root.Find("OkButton")!.WorldPosition;
        Click(place, step: false);
        Click(place);
        // The next message is visible already, but so new that nobody can have read it.
        Wait(0.4f);
        Click(place);
        Wait(0.6f);
        Assert.Equal("two", Shown("Message"));
        Click(place, step: false);
        Click(place);
        Wait(0.6f);
        Assert.Equal(["one", "two"], m_Done);
        Click(place);
        Assert.Equal(["one", "two", "under"], m_Done);
    }

    [Fact]
    public void An_impatient_player_reaches_what_is_behind_a_popup_as_soon_as_it_has_gone()
    {
        Stage.Root.Insert(0, new Button("ui/btn_green", "Play", () => m_Done.Add("play")) { Size = new Vector2(1900, 1000) });
        m_Popups.Show(new MessagePopupParams());
        Wait(1);
        Key(Engine.Input.Key.Escape);
        Wait(0.1f);
        Click(new Vector2(600, 300));
        Assert.Empty(m_Done);
        Wait(0.2f);
        Click(new Vector2(600, 300));
        Assert.Equal(["play"], m_Done);
    }

    [Theory]
    [InlineData(1 / 60f)]
    [InlineData(0.4f)]
    public void A_double_click_that_opens_a_popup_answers_nothing_in_it(float frame)
    {
        Stage.Root.Insert(0, new Button("ui/btn_green", "Play", () => m_Popups.Show(new MessagePopupParams { ButtonAction = () => m_Done.Add("OK") })));
        m_Popups.Show(new MessagePopupParams());
        Wait(1);
        var place = Stage.Root.Find("OkButton")!.WorldPosition;
        m_Popups.HideAllPopups(closeAll: true);
        Stage.Root.Children[0].Position = place;
        Wait(1);
        Click(place, step: false);
        Stage.Step(frame);
        Click(place, step: false);
        Stage.Step(frame);
        Assert.True(m_Popups.IsAPopupOpen);
        Assert.Empty(m_Done);
        Wait(0.5f);
        Click(place);
        Assert.Equal(["OK"], m_Done);
    }

    /// <summary>
    /// Two presses end the speech. The third was meant for the speech as well, so it must not press the button behind it.
    /// </summary>
    [Fact]
    public void A_player_who_presses_on_through_a_speech_presses_nothing_behind_it()
    {
        Stage.Root.Insert(0, new Button("ui/btn_green", "Play", () => m_Done.Add("play")) { Size = new Vector2(1900, 1000) });
        m_Popups.Show(new TipObject(TipId.CashGameBuyIn, "Take what you like."));
        Wait(0.6f);
        for (var presses = 0; presses < 3; presses++)
        {
            Click(new Vector2(600, 300));
            Wait(0.4f);
        }
        Assert.False(m_Popups.IsAPopupOpen);
        Assert.Empty(m_Done);
        Wait(0.5f);
        Click(new Vector2(600, 300));
        Assert.Equal(["play"], m_Done);
    }

    [Fact]
    public void A_press_after_a_queued_popup_is_ignored_even_if_another_popup_lay_above_it()
    {
        Stage.Root.Insert(0, new Button("ui/btn_green", "Play", () => m_Done.Add("play")) { Size = new Vector2(1900, 1000) });
        m_Popups.EnqueuePopup(() =>
        {
            m_Popups.Show(new DecisionPopupParams());
            m_Popups.Show(new MessagePopupParams());
        });
        Wait(1);
        m_Popups.Hide<MessagePopup>();
        Wait(1);
        Click(new Vector2(600, 300));
        m_Popups.Hide<DecisionPopup>();
        Wait(0.5f);
        Click(new Vector2(600, 300));
        Assert.Empty(m_Done);
    }

    [Fact]
    public void Queued_popups_wait_for_open_popups_loading_scenes_and_holds_on_the_queue()
    {
        m_Popups.Show(new DecisionPopupParams { Title = "open" });
        m_Popups.EnqueuePopup(new MessagePopupParams { Message = "queued" });
        m_Popups.EnqueuePopup<QuitGamePopup>();
        Wait(0.1f);
        Assert.Equal("DecisionPopup", m_Popups.Top?.Name);

        SceneLoadManager.Instance.LoadScene(SceneNames.MAIN_SCENE);
        m_Popups.Hide<DecisionPopup>();
        SceneLoadEvents.OnLoadingScreenStarted.Raise();
        Wait(0.3f);
        Assert.Null(m_Popups.Top);

        var hold = m_Popups.HoldQueue();
        var longer = m_Popups.HoldQueue();
        SceneLoadEvents.OnLoadingScreenEnded.Raise();
        Wait(0.3f);
        Assert.Null(m_Popups.Top);
        hold.Dispose();
        Wait(0.3f);
        Assert.Null(m_Popups.Top);
        longer.Dispose();
        Wait(0.3f);
        Assert.Equal("queued", Shown("Message"));
        Key(Engine.Input.Key.Escape);
        Wait(0.3f);
        Assert.Equal("QuitGamePopup", m_Popups.Top?.Name);
    }

    [Fact]
    public void Keys_do_not_reach_popups_that_the_loading_screen_still_hides()
    {
        _ = LoadingScreen.Instance;
        GameEvents.OnRestart.Raise();
        PressUntil(LoadEvents.OnMainFadeOutCompleted, LoadEvents.OnLoadCompleted.Raise);
        PressUntil(SceneLoadEvents.OnLoadingScreenEnded, static () => SceneLoadManager.Instance.LoadScene(SceneNames.MAIN_SCENE));

        void PressUntil(Event end, Action load)
        {
            m_Popups.EnqueuePopup(new MessagePopupParams { Message = "You have lost your seat" });
            load();
            var before = end.TimesRaised;
            for (var frame = 0; end.TimesRaised == before; frame++) Key(frame % 2 == 0 ? Engine.Input.Key.Escape : Engine.Input.Key.Enter);
            Wait(1);
            Assert.Equal("MessagePopup", m_Popups.Top?.Name);
            Key(Engine.Input.Key.Escape);
            Assert.False(m_Popups.IsAPopupOpen);
        }
    }

    [Fact]
    public void Queued_popups_wait_for_the_lobby_even_while_the_table_is_still_loading()
    {
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Load(SceneNames.POKER_SCENE);
        m_Popups.EnqueuePopup<QuitGamePopup>();
        Wait(0.3f);
        Assert.Null(m_Popups.Top);
        Load(SceneNames.MAIN_SCENE);
        Wait(0.3f);
        Assert.Equal("QuitGamePopup", m_Popups.Top?.Name);

        void Load(string scene)
        {
            Stage.Scenes.Register(new Scene(scene, static () => new Node()));
            Stage.Scenes.Load(scene);
            Wait(0.3f);
        }
    }

    [Fact]
    public void Queued_popups_keep_their_order_and_skip_a_hold_that_never_ends()
    {
        m_Popups.HoldQueue(Arrival.Deal);
        foreach (var (order, message) in (ReadOnlySpan<(Arrival, string)>)
            [(Arrival.Announcement, "news"), (Arrival.Wheel, "wheel"), (Arrival.Event, "level"), (Arrival.Event, "league"), (Arrival.Deal, "deal")])
            m_Popups.EnqueuePopup(new MessagePopupParams { Message = message }, order);
        foreach (var message in (ReadOnlySpan<string>)["level", "league", "wheel"]) Read(message);
        Wait(20);
        Assert.Null(m_Popups.Top);
        Wait(11);
        Expect(errors: 1);
        Read("deal");
        Read("news");

        void Read(string message)
        {
            Wait(0.3f);
            Assert.Equal(message, Shown("Message"));
            Key(Engine.Input.Key.Escape);
        }
    }

    [Fact]
    public void A_reminder_does_not_wait_forever_for_a_hold_without_popups()
    {
        var tip = new TipBalloon();
        Stage.Root.Add(tip);
        m_Popups.HoldQueue();
        tip.Remind("A mission is done");
        Wait(20);
        Assert.False(tip.IsAnimating);
        Wait(11);
        Assert.True(tip.IsAnimating);
    }

    [Fact]
    public void Messages_stay_open_across_scenes_and_questions_only_if_marked_to_do_so()
    {
        m_Popups.Show(new MessagePopupParams { Message = "kept" });
        m_Popups.Show(new DecisionPopupParams { Title = "kept", KeepAcrossScenes = true });
        m_Popups.Show<QuitGamePopup>();
        Stage.Scenes.Load(SceneNames.MAIN_SCENE);
        Wait(0.1f);
        Assert.Equal("DecisionPopup", m_Popups.Top?.Name);
        m_Popups.Show(new DecisionPopupParams { Title = "not kept" });
        Stage.Scenes.Load(SceneNames.MAIN_SCENE);
        Wait(0.1f);
        Assert.Equal("MessagePopup", m_Popups.Top?.Name);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void Messages_that_wait_when_the_game_restarts_are_shown_unless_somebody_else_may_log_in(bool mayBeOther, bool isAtTable)
    {
        if (isAtTable) m_Popups.TableOnScreen = new TableInSight("7");
        foreach (var name in (string[])["one", "two"]) m_Popups.Show(new MessagePopupParams { Message = name });
        GameEvents.OnRestart.Raise();
        if (mayBeOther) GameEvents.OnShowLoginScreen.Raise();
        Wait(0.6f);
        Assert.Equal("one", Shown("Message"));
        Click("OkButton");
        Wait(0.6f);
        Assert.Equal(!mayBeOther, m_Popups.IsAPopupOpen);
    }

    [Fact]
    public void A_message_that_waits_for_the_end_of_a_turn_appears_after_a_restart()
    {
        m_Popups.TableOnScreen = new TableInSight("7") { WaitsForPlayer = true };
        Wait(0.1f);
        m_Popups.Show(new MessagePopupParams { Message = "The club has sent you away" });
        Wait(0.1f);
        GameEvents.OnRestart.Raise();
        SceneLoadEvents.OnSceneReady.Raise();
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Wait(0.6f);
        Assert.Equal("The club has sent you away", Shown("Message"));
    }

    /// <summary>The first message comes between two turns and is hidden during the next. The second comes in the turn, and waits for its end.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_next_player_does_not_read_what_the_last_one_was_told_at_a_table(bool isInTurn)
    {
        var table = new TableInSight("7") { WaitsForPlayer = isInTurn };
        m_Popups.TableOnScreen = table;
        Wait(0.1f);
        foreach (var name in (string[])["The club has sent you away", "Your friend has left"]) m_Popups.Show(new MessagePopupParams { Message = name });
        Wait(0.6f);
        table.WaitsForPlayer = true;
        Wait(0.6f);
        GameEvents.OnLoggedOut.Raise();
        GameEvents.OnRestart.Raise();
        SceneLoadEvents.OnSceneReady.Raise();
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Wait(0.6f);
        Assert.False(m_Popups.IsAPopupOpen);
    }

    [Fact]
    public void A_question_at_one_table_is_still_there_after_a_look_at_another()
    {
        var (here, there) = (new TableInSight("1"), new TableInSight("2"));
        var popups = new PokerPopupManager("1");
        Stage.Root.Add(popups);
        Stage.Root.Add(new PokerPopupManager("2"));
        m_Popups.TableOnScreen = here;
        m_Popups.Show(new DecisionPopupParams { Title = "Leave?", IsAboutTable = true, YesAction = () => m_Done.Add("yes") });
        Wait(0.6f);

        m_Popups.TableOnScreen = there;
        Assert.False(m_Popups.IsAPopupOpen);
        Click("YesButton");
        Key(Engine.Input.Key.Escape);
        Wait(0.6f);
        Assert.True(there.HasLeft);

        m_Popups.TableOnScreen = here;
        Click("YesButton");
        Assert.Equal(["yes"], m_Done);
        popups.DestroyNow();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_question_opens_above_the_window_that_asks_it_at_a_table(bool isPressed)
    {
        var table = new PokerPopupManager("1");
        Stage.Root.Add(table);
        m_Popups.TableOnScreen = new TableInSight("1");
        if (isPressed) ByKey(OpenSettings);
        else OpenSettings();
        m_Popups.Show(new DecisionPopupParams { Title = "Leave?", IsAboutTable = true, YesAction = () => m_Done.Add("left") });
        table.Show(new DecisionPopupParams { Title = "The lesson is over", YesAction = () => m_Done.Add("over") });
        Wait(0.6f);
        Click(m_Popups.Top!.Find("YesButton")!.WorldPosition);
        Assert.Equal(["left"], m_Done);
        Wait(0.6f);
        Click("OkButton");
        Wait(0.6f);
        Click(table.Top!.Find("YesButton")!.WorldPosition);
        Assert.Equal(["left", "over"], m_Done);

        void OpenSettings() => m_Popups.Show(new MessagePopupParams { Message = "Settings" });
    }

    [Fact]
    public void Escape_closes_the_top_dialog_then_asks_to_quit_in_the_lobby_and_to_leave_at_a_table()
    {
        m_Popups.Show(new MessagePopupParams { Message = "below", ShowButton = false });
        m_Popups.Show(new DecisionPopupParams { NoAction = () => m_Done.Add("no") });
        Key(Engine.Input.Key.Escape);
        Assert.Equal(["no"], m_Done);
        Key(Engine.Input.Key.Escape);
        Assert.Equal("QuitGamePopup", m_Popups.Top?.Name);
        m_Popups.HideAllPopups(closeAll: true);

        // Escape is pressed once too often, while the last popup is still fading.
        Key(Engine.Input.Key.Escape);
        Assert.Null(m_Popups.Top);
        Wait(0.6f);
        var table = new TableInSight("1") { IsStarted = true, ChipsWon = 65_500 };
        m_Popups.TableOnScreen = table;
        Key(Engine.Input.Key.Escape);
        Wait(0.6f);
        Assert.Equal("65,500", Shown("ChipsWon"));
        // The player loses the next hand while the question is open.
        table.ChipsWon = 0;
        PopupEvents.OnLeavingCostChanged.Raise();
        Wait(0.1f);
        Assert.Null(Stage.Root.Find("ChipsWon"));
        Click("YesButton");
        Assert.True(table.HasLeft);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Escape_pressed_twice_at_a_table_closes_a_popup_and_asks_nothing(bool isNotice)
    {
        var own = new PokerPopupManager("1");
        Stage.Root.Add(own);
        m_Popups.TableOnScreen = new TableInSight("1") { IsStarted = true };
        if (isNotice) m_Popups.Show(new MessagePopupParams());
        else own.Show(new MessagePopupParams());
        Wait(0.6f);
        Key(Engine.Input.Key.Escape);
        Key(Engine.Input.Key.Escape);
        Assert.Null(m_Popups.TopInSight);
        Wait(0.6f);
        Key(Engine.Input.Key.Escape);
        Assert.IsType<DecisionPopup>(m_Popups.TopInSight);
    }

    /// <summary>Otherwise nothing would answer the first press on a button that was visible behind the other popup.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_press_on_a_button_counts_soon_after_a_popup_above_it(bool isTip)
    {
        m_Popups.Show(new DecisionPopupParams { YesAction = () => m_Done.Add("paid"), ShowsPurse = true });
        if (isTip) m_Popups.Show(new TipObject(TipId.CashGameBuyIn, "Take what you like."));
        else m_Popups.Show(new MessagePopupParams());
        Wait(2);
        while (m_Popups.Top is not DecisionPopup) Key(Engine.Input.Key.Enter);
        Wait(0.3f);
        Click("YesButton");
        Assert.Equal(["paid"], m_Done);
    }

    [Fact]
    public void Enter_closes_speeches_and_messages_but_answers_no_questions()
    {
        m_Popups.Show(new TipObject(TipId.CashGameBuyIn, "Take what you like."));
        Wait(0.6f);
        Key(Engine.Input.Key.Enter);
        Wait(0.6f);
        Assert.IsType<TipPopup>(m_Popups.Top);
        Key(Engine.Input.Key.Enter);
        Assert.Null(m_Popups.Top);

        m_Popups.Show(new DecisionPopupParams { YesAction = () => m_Done.Add("yes"), NoAction = () => m_Done.Add("no") });
        m_Popups.Show(new MessagePopupParams { ShowCloseButton = true, ButtonAction = () => m_Done.Add("with a cross") });
        m_Popups.Show(new ErrorMessagePopupParams { CloseAction = () => m_Done.Add("read") });
        for (var presses = 0; presses < 3; presses++)
        {
            Wait(1);
            Key(Engine.Input.Key.Enter);
        }
        Assert.Equal(["read"], m_Done);
    }

    [Fact]
    public void A_key_that_is_still_held_or_meant_for_a_text_answers_no_message()
    {
        var field = new TextField("Say something");
        Stage.Root.Insert(0, field);
        Hold(isRepeated: false);
        m_Popups.Show(new MessagePopupParams { CloseAction = () => m_Done.Add("first") });
        for (var repeats = 0; repeats < 10; repeats++)
        {
            Wait(0.1f);
            Hold(isRepeated: true);
        }
        Assert.Empty(m_Done);
        Key(Engine.Input.Key.Enter);
        Assert.Equal(["first"], m_Done);

        Wait(1);
        Stage.Keyboard.Focus(field);
        Key(Engine.Input.Key.Space);
        m_Popups.Show(new MessagePopupParams { CloseAction = () => m_Done.Add("second") });
        for (var letters = 0; letters < 5; letters++)
        {
            Wait(0.3f);
            Key(Engine.Input.Key.Space);
        }
        Assert.Equal(["first"], m_Done);
        Wait(0.6f);
        Key(Engine.Input.Key.Space);
        Assert.Equal(["first", "second"], m_Done);

        void Hold(bool isRepeated) =>
            Stage.Pointer.Post(new InputEvent(InputKind.KeyDown) { Key = Engine.Input.Key.Enter, IsRepeated = isRepeated });
    }

    [Fact]
    public void A_popup_that_fails_leaves_the_queue_and_the_others_alone()
    {
        m_Popups.EnqueuePopup<Broken>();
        m_Popups.EnqueuePopup<QuitGamePopup>();
        Wait(0.1f);
        Expect(errors: 1);
        Assert.Equal("QuitGamePopup", m_Popups.Top?.Name);
    }

    [Fact]
    public void A_player_who_waits_for_a_popup_that_fails_waits_no_more()
    {
        foreach (var name in (string[])["one", "two"]) m_Popups.Show(new Promise(() => m_Done.Add(name)));
        Expect(errors: 2);
        Assert.Equal(["one", "two"], m_Done);
        Assert.False(m_Popups.IsAPopupOpen);
    }

    [Fact]
    public void Resizing_while_a_popup_slides_in_leaves_it_where_it_belongs()
    {
        m_Popups.Show<QuitGamePopup>();
        for (var i = 0; i < 10; i++)
        {
            Stage.Resize(1000 + 100 * i, 1900 - 100 * i);
            m_Popups.Show<QuitGamePopup>();
            Wait(0.05f);
        }
        Wait(1);
        Assert.Equal(Vector2.Zero, Stage.Root.Find<PopupPanel>().Single().WorldPosition);
    }

    [Fact]
    public void A_locked_answer_counts_down_and_then_can_be_given()
    {
        m_Popups.Show(new DecisionPopupParams { YesText = "Delete", LockYes = true, YesAction = () => m_Done.Add("yes") });
        Wait(0.5f);
        Click("YesButton");
        Assert.Equal("5", Shown("YesButton"));
        Wait(5);
        Assert.Equal("Delete", Shown("YesButton"));
        Click("YesButton");
        Assert.Equal(["yes"], m_Done);
    }

    [Fact]
    public void Escape_just_after_a_banner_has_closed_by_itself_leaves_the_popup_below_open()
    {
        m_Popups.Show(new MessagePopupParams { Message = "Below" });
        Wait(0.6f);
        m_Popups.Show(new Reward(RewardType.Chips, "Won", 100));
        Until(() => !m_Popups.IsPopupOpen<RewardPopup>(), "the end of the banner", 10);
        Key(Engine.Input.Key.Escape);
        Assert.True(m_Popups.IsPopupOpen<MessagePopup>());
        Wait(0.3f);
        Key(Engine.Input.Key.Escape);
        Assert.False(m_Popups.IsAPopupOpen);
    }

    [Fact]
    public void A_closing_table_closes_its_popups_and_counts_their_rewards()
    {
        var closed = new List<string>();
        PopupEvents.OnPopupClosed.Add(Record);
        var popups = new PokerPopupManager("1");
        Stage.Root.Add(popups);
        m_Popups.TableOnScreen = new TableInSight("1");
        popups.Show(new Reward(RewardType.Chips, "Won", 100, Wallet.Instance.Win(100)));
        popups.Show(new Reward(RewardType.Chips, "Won", 200, Wallet.Instance.Win(200)));
        popups.Show<QuitGamePopup>();
        Wait(0.1f);
        popups.DestroyNow();
        PopupEvents.OnPopupClosed.Remove(Record);
        Assert.Equal(["RewardPopup", "QuitGamePopup"], closed);
        Assert.Equal(300, Wallet.Instance.ShownChips);

        void Record(BasePopup popup) => closed.Add(popup.Name);
    }

    [Fact]
    public void Escape_asks_to_quit_when_a_connection_message_blocks_the_game()
    {
        m_Popups.TableOnScreen = new TableInSight("1") { IsStarted = true };
        new ConnectionBoxes().ShowProblem("NO_CONNECTION_STATUS_2");
        Stage.Scenes.Load(SceneNames.MAIN_SCENE);
        Wait(0.3f);
        Key(Engine.Input.Key.Escape);
        Assert.Equal("QuitGamePopup", m_Popups.Top?.Name);
        Key(Engine.Input.Key.Escape);
        Assert.Equal("ConnectionPopup", m_Popups.Top?.Name);
    }

    [Fact]
    public void The_question_whether_to_leave_a_lost_table_is_seen()
    {
        var popups = new PokerPopupManager("1");
        Stage.Root.Add(popups);
        m_Popups.TableOnScreen = new TableInSight("1") { IsStarted = true };
        popups.Show<ReconnectingPopup>();
        Wait(0.5f);
        Key(Engine.Input.Key.Escape);
        popups.Show(new MessagePopupParams { Message = "later" });
        Wait(0.5f);
        Click("YesButton");
        Assert.True(((TableInSight)m_Popups.TableOnScreen).HasLeft);
    }

    /// <param name="isClaimed">Whether the player has claimed the rewards in a window that can stay open.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Several_rewards_are_shown_one_by_one_and_the_counter_ends_at_their_sum(bool isClaimed)
    {
        var wallet = Wallet.Instance;
        for (var i = 1; i <= 3; i++)
            m_Popups.Show(new Reward(RewardType.Chips, "Gift", i * 100, wallet.Win(i * 100)) { LeavesWindow = isClaimed });
        Assert.Equal((600, 0), (wallet.Chips, wallet.ShownChips));
        Wait(1);
        Assert.Equal("+100", Shown("Amount"));
        Assert.Equal(100, wallet.ShownChips);
        Wait(2.3f);
        Assert.Equal("+200", Shown("Amount"));
        Key(Engine.Input.Key.Escape);
        Wait(5);
        Assert.Equal(600, wallet.ShownChips);
        Assert.False(m_Popups.IsAPopupOpen);
    }

    [Theory]
    [InlineData(0.45f)]
    [InlineData(2f)]
    public void A_banner_that_the_player_closes_while_it_moves_neither_closes_nor_pays_the_next_reward(float seconds)
    {
        var wallet = Wallet.Instance;
        for (var i = 1; i <= 2; i++) m_Popups.Show(new Reward(RewardType.Chips, "Gift", i * 100, wallet.Win(i * 100)));
        Wait(seconds);
        Key(Engine.Input.Key.Escape);
        Wait(0.4f);
        Assert.Equal(100, wallet.ShownChips);
        Wait(0.8f);
        Assert.Equal("+200", Shown("Amount"));
        Assert.Equal(300, wallet.ShownChips);
    }

    /// <param name="ending">What the player does while the first of three claimed rewards is shown. A fourth reward has nothing to do with them.</param>
    /// <param name="isAtTable">Whether the window with the claims is open at a table.</param>
    /// <param name="staysAlone">Whether the first banner crosses the screen to its end.</param>
    [Theory]
    [InlineData("close", true, false)]
    [InlineData("close", false, true)]
    [InlineData("open", true, false)]
    [InlineData("open", false, false)]
    [InlineData("Escape", false, false)]
    [InlineData("scene", false, false)]
    public void Banners_of_claimed_rewards_give_way_when_the_player_turns_to_something_else(string ending, bool isAtTable, bool staysAlone)
    {
        if (isAtTable) m_Popups.TableOnScreen = new TableInSight("1");
        ByKey(() => m_Popups.Show(new DecisionPopupParams { Message = "Claims" }));
        Wait(0.6f);
        foreach (var amount in (int[])[1, 2, 3])
            ByKey(() => m_Popups.Show(new Reward(RewardType.Chips, "Gift", amount, Wallet.Instance.Win(amount)) { LeavesWindow = true }));
        ByKey(() => m_Popups.Show(new Reward(RewardType.Chips, "Sold", 10, Wallet.Instance.Win(10))));
        Wait(0.3f);
        if (ending == "close") m_Popups.Hide<DecisionPopup>();
        else if (ending == "open") ByKey(() => m_Popups.Show<QuitGamePopup>());
        else if (ending == "Escape") Key(Engine.Input.Key.Escape);
        else Stage.Scenes.Load(SceneNames.MAIN_SCENE);
        Wait(0.1f);
        Assert.Equal(staysAlone ? 5 : 6, Wallet.Instance.ShownChips);
        Wait(0.4f);
        Assert.Equal(staysAlone ? "+1" : "+10", Shown("Amount"));
    }

    /// <summary>The first reward is shown over the hand, so that the player can open a window meanwhile.</summary>
    [Fact]
    public void A_claimed_reward_that_waits_behind_another_is_left_out_if_its_window_has_closed()
    {
        m_Popups.TableOnScreen = new TableInSight("1");
        ByKey(() => m_Popups.Show(new Reward(RewardType.Chips, "Letter", 5) { IsOverHand = true }));
        Wait(0.4f);
        ByKey(() => m_Popups.Show(new DecisionPopupParams { Message = "Claims" }));
        Wait(0.6f);
        ByKey(() => m_Popups.Show(new Reward(RewardType.Chips, "Gift", 1, Wallet.Instance.Win(1)) { LeavesWindow = true }));
        Wait(0.6f);
        m_Popups.Hide<DecisionPopup>();
        Wait(1.6f);
        Assert.False(m_Popups.IsAPopupOpen);
        Assert.Equal(1, Wallet.Instance.ShownChips);
    }

    [Fact]
    public void The_end_of_a_levels_banner_does_not_end_that_of_a_claimed_reward()
    {
        var table = new TableInSight("1");
        m_Popups.TableOnScreen = table;
        m_Popups.Show(new Reward(RewardType.Chips, "Level 2", 5) { IsOverHand = true });
        Wait(0.3f);
        // The level's banner is hidden during the turn, but goes on.
        table.WaitsForPlayer = true;
        Wait(0.5f);
        ByKey(() => m_Popups.Show(new DecisionPopupParams { Message = "Claims" }));
        Wait(1);
        ByKey(() => m_Popups.Show(new Reward(RewardType.Chips, "Gift", 1) { LeavesWindow = true }));
        Wait(1.2f);
        Assert.Equal("RewardPopup", m_Popups.Top?.Name);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_window_that_the_player_opens_while_a_banner_passes_answers_keys_and_stays_open_in_their_turn(bool isAboutTable)
    {
        var table = new TableInSight();
        m_Popups.TableOnScreen = table;
        Stage.Root.Add(new PokerPopupManager(table.GameId));
        m_Popups.Show(new Reward(RewardType.Chips, "Level 2", 5) { IsOverHand = true });
        Wait(0.6f);
        ByKey(() => m_Popups.Show(new DecisionPopupParams { Message = "Letters", IsAboutTable = isAboutTable }));
        table.WaitsForPlayer = true;
        Wait(0.6f);
        Assert.True(m_Popups.TopInSight is DecisionPopup { IsOnScreen: true });
        table.WaitsForPlayer = false;
        Wait(0.1f);
        Key(Engine.Input.Key.Escape);
        Assert.Equal((true, false), (m_Popups.IsPopupOpen<RewardPopup>(), m_Popups.IsPopupOpen<DecisionPopup>()));
    }

    [Fact]
    public void Escape_just_after_a_banner_has_passed_over_a_window_closes_the_window()
    {
        m_Popups.TableOnScreen = new TableInSight();
        m_Popups.Show(new Reward(RewardType.Chips, "Level 2", 5) { IsOverHand = true });
        Wait(0.6f);
        ByKey(() => m_Popups.Show(new DecisionPopupParams { Message = "Letters" }));
        Until(() => !m_Popups.IsPopupOpen<RewardPopup>(), "the end of the banner", 10);
        Key(Engine.Input.Key.Escape);
        Assert.False(m_Popups.IsAPopupOpen);
    }

    [Fact]
    public void A_reward_that_the_player_claims_while_a_banner_passes_follows_that_banner()
    {
        m_Popups.TableOnScreen = new TableInSight();
        m_Popups.Show(new Reward(RewardType.Chips, "Level 2", 5) { IsOverHand = true });
        Wait(0.6f);
        ByKey(() => m_Popups.Show(new Reward(RewardType.Chips, "Gift", 7) { LeavesWindow = true }));
        Wait(0.3f);
        Assert.Single(Stage.Root.Find<RewardPopup>(), static banner => banner.IsOpen);
        Wait(2.5f);
        Assert.Equal("+7", Shown("Amount"));
    }

    [Fact]
    public void Popups_that_have_waited_for_the_players_turn_appear_one_by_one_although_a_popup_of_the_table_is_open()
    {
        var table = new TableInSight();
        m_Popups.TableOnScreen = table;
        Stage.Root.Add(new PokerPopupManager(table.GameId));
        ByKey(() => m_Popups.Show(new DecisionPopupParams { Message = "Call friends", IsAboutTable = true }));
        table.WaitsForPlayer = true;
        Wait(0.1f);
        m_Popups.Show(new Reward(RewardType.Chips, "Gift", 5) { IsOverHand = true });
        m_Popups.Show(new MessagePopupParams { Message = "Late news" });
        table.WaitsForPlayer = false;
        Wait(1);
        Assert.Equal((true, false), (m_Popups.IsPopupOpen<RewardPopup>(), m_Popups.IsPopupOpen<MessagePopup>()));
        Wait(2);
        Assert.Equal((false, true), (m_Popups.IsPopupOpen<RewardPopup>(), m_Popups.IsPopupOpen<MessagePopup>()));
    }

    [Fact]
    public void A_banner_that_darkens_nothing_catches_no_presses_while_it_fades()
    {
        Stage.Root.Insert(0, new Button("ui/btn_red", "Fold", () => m_Done.Add("fold")) { Size = new Vector2(1900, 1000) });
        m_Popups.Show(new Reward(RewardType.Chips, "Level 2", 5) { IsOverHand = true });
        Wait(1);
        m_Popups.Hide<RewardPopup>();
        Wait(0.1f);
        Click(Vector2.Zero);
        Assert.Equal(["fold"], m_Done);
    }

    [Fact]
    public void A_message_of_the_table_behind_the_window_does_not_end_the_banner_of_a_claimed_reward()
    {
        var popups = new PokerPopupManager("1");
        Stage.Root.Add(popups);
        m_Popups.TableOnScreen = new TableInSight("1");
        ByKey(() => m_Popups.Show(new DecisionPopupParams { Message = "Claims" }));
        Wait(0.6f);
        ByKey(() => m_Popups.Show(new Reward(RewardType.Chips, "Gift", 1) { LeavesWindow = true }));
        Wait(0.3f);
        popups.Show(new MessagePopupParams { Message = "The blinds rise" });
        popups.Hide<MessagePopup>();
        Assert.True(m_Popups.IsPopupOpen<RewardPopup>());
    }

    [Fact]
    public void A_claimed_reward_that_has_waited_for_the_players_turn_covers_no_cards()
    {
        var table = new TableInSight("1") { WaitsForPlayer = true };
        m_Popups.TableOnScreen = table;
        Wait(0.1f);
        m_Popups.Show(new Reward(RewardType.Chips, "Gift", 100) { LeavesWindow = true });
        Assert.False(m_Popups.IsAPopupOpen);
        table.WaitsForPlayer = false;
        Wait(0.5f);
        Assert.True(m_Popups.Top!.LeavesAnswers);
    }

    /// <summary>The player closes the window by a press on their table's tile while the first tip is still open.</summary>
    [Fact]
    public void A_tip_that_waits_behind_another_is_left_out_if_its_window_has_closed()
    {
        ByKey(() => m_Popups.Show(new DecisionPopupParams { Message = "Blackjack" }));
        var window = m_Popups.Top;
        m_Popups.Show(new TipObject(TipId.TowerIntro, "Up there"));
        m_Popups.Show(new TipObject(TipId.BlackjackIntro, "Twenty-one") { Window = window });
        m_Popups.Hide<DecisionPopup>();
        m_Popups.Hide<TipPopup>();
        Wait(1);
        Assert.False(m_Popups.IsAPopupOpen);
    }

    [Fact]
    public void Popups_that_open_by_themselves_wait_for_the_end_of_the_players_turn()
    {
        Stage.Root.Insert(0, new Button("ui/btn_green", "Call", () => m_Done.Add("call")) { Size = new Vector2(1900, 1000) });
        var table = new TableInSight("7");
        m_Popups.TableOnScreen = table;
        m_Popups.Show(new ErrorMessagePopupParams { Message = "You were away", CloseAction = () => m_Done.Add("read") });
        Wait(0.6f);
        table.WaitsForPlayer = true;
        Wait(0.1f);
        Click("OkButton");
        Assert.Equal(["call"], m_Done);
        Key(Engine.Input.Key.Escape);
        table.WaitsForPlayer = false;
        Wait(1);
        Click("OkButton");
        Assert.Equal(["call", "read"], m_Done);

        m_Popups.Show(new ErrorMessagePopupParams { Message = "You are away" });
        m_Popups.Hide<ErrorMessagePopup>();
        Assert.False(m_Popups.IsAPopupOpen);
    }

    /// <summary>The player asks for a chest, and their turn begins before it arrives.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_answer_that_comes_after_the_call_waits_for_the_end_of_the_turn(bool isWindowOpen)
    {
        var answer = new TaskCompletionSource();
        var ask = new Button("ui/btn_green", "Open chest", Ask) { Name = "Ask" };
        Stage.Root.Insert(0, ask);
        var table = new TableInSight("7");
        m_Popups.TableOnScreen = table;
        Click("Ask");
        if (isWindowOpen) ByKey(() => m_Popups.Show(new DecisionPopupParams { Message = "Settings" }));
        table.WaitsForPlayer = true;
        Wait(1);
        answer.SetResult();
        Wait(0.6f);
        Assert.False(m_Popups.IsPopupOpen<MessagePopup>());
        m_Popups.UncoverTable();
        Wait(0.6f);
        Assert.False(m_Popups.IsTableCovered);

        // What the player asks for during their turn opens at once.
        Click("Ask");
        Wait(0.6f);
        Assert.Equal("a chest", Shown("Message"));
        m_Popups.UncoverTable();
        Wait(0.6f);
        Assert.False(m_Popups.IsAPopupOpen);

        table.WaitsForPlayer = false;
        Wait(0.6f);
        Assert.Equal("a chest", Shown("Message"));

        async Task Ask()
        {
            await answer.Task;
            m_Popups.Show(new MessagePopupParams { Message = "a chest" });
        }
    }

    [Fact]
    public void Popups_over_a_table_close_at_once_for_the_players_turn_without_opening_others()
    {
        var (table, wallet) = (new TableInSight("7"), Wallet.Instance);
        m_Popups.TableOnScreen = table;
        ByKey(() => m_Popups.Show(new Promise(() => m_Popups.Show(new MessagePopupParams { Message = "a larger vault" })) { IsKept = true }));
        m_Popups.Show(new DecisionPopupParams { YesAction = () => m_Done.Add("yes"), NoAction = () => m_Done.Add("no") });
        for (var i = 1; i <= 2; i++) m_Popups.Show(new Reward(RewardType.Chips, "Gift", i * 100, wallet.Win(i * 100)));
        table.WaitsForPlayer = true;
        Wait(0.1f);
        m_Popups.UncoverTable();
        Assert.False(m_Popups.IsAPopupOpen);
        Assert.Empty(m_Done);
        Assert.Equal(300, wallet.ShownChips);
        Wait(0.6f);
        Assert.False(m_Popups.IsAPopupOpen);
        m_Popups.TableOnScreen = null;
        Wait(0.6f);
        Assert.Equal("a larger vault", Shown("Message"));
    }

    /// <summary>The only button of the message restarts the game, for example, which nobody wants in the middle of a hand.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_message_over_a_table_leaves_for_the_players_turn_unless_it_must_stay(bool closes)
    {
        m_Popups.TableOnScreen = new TableInSight("7") { WaitsForPlayer = true };
        ByKey(() => m_Popups.Show(new ErrorMessagePopupParams { ButtonAction = () => m_Done.Add("restart"), HideOnAction = closes }));
        Wait(1);
        m_Popups.UncoverTable();
        Assert.Equal(closes, !m_Popups.IsTableCovered);
        Assert.Empty(m_Done);
    }

    [Fact]
    public void A_message_of_a_table_that_the_player_has_not_seen_yet_appears_in_the_lobby_after_the_table_has_closed()
    {
        var popups = new PokerPopupManager("7");
        Stage.Root.Add(popups);
        m_Popups.TableOnScreen = new TableInSight("7") { WaitsForPlayer = true };
        popups.Show(new MessagePopupParams { Message = "first" });
        popups.Show(new MessagePopupParams { Message = "second" });
        Wait(0.6f);
        m_Popups.UncoverTable();
        m_Popups.TableOnScreen = null;
        popups.DestroyNow();
        Wait(0.6f);
        Assert.Equal("second", Shown("Message"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_answers_at_a_table_can_be_reached_at_once_unless_a_popup_has_just_closed_over_them(bool isCovered)
    {
        Stage.Root.Insert(0, new Button("ui/btn_red", "Fold", () => m_Done.Add("fold")) { Name = "Fold" });
        m_Popups.TableOnScreen = new TableInSight("7");
        if (isCovered) ByKey(() => m_Popups.Show(new DecisionPopupParams { Message = "Settings" }));
        Wait(1);
        m_Popups.UncoverTable();
        Key(Engine.Input.Key.Tab);
        Assert.Equal(isCovered ? null : "Fold", Stage.Keyboard.Focused?.Name);
    }

    /// <summary>A player who presses the same keys once more must not say yes to the next question, too.</summary>
    [Fact]
    public void Tab_begins_anew_in_each_question()
    {
        var stops = new List<string?>();
        m_Popups.Show(new DecisionPopupParams { Message = "Leave?", YesAction = () => m_Popups.Show(new DecisionPopupParams { Message = "Delete all?" }) });
        Wait(1);
        while (stops.LastOrDefault() != "YesButton") Tab();
        Key(Engine.Input.Key.Enter);
        Wait(1);
        Assert.Equal("Delete all?", Shown("Message"));
        Tab();
        Assert.NotEqual("YesButton", stops[0]);
        Assert.Equal(stops[0], stops[^1]);

        void Tab()
        {
            Key(Engine.Input.Key.Tab);
            stops.Add(Stage.Keyboard.Focused?.Name);
        }
    }

    [Fact]
    public void A_popup_opened_from_an_urgent_message_appears_above_it()
    {
        m_Popups.TableOnScreen = new TableInSight("7");
        m_Popups.Show(new ErrorMessagePopupParams { HideOnAction = false, ButtonAction = Help });
        Wait(0.6f);
        Click("OkButton");
        Wait(0.6f);
        Click("YesButton");
        Assert.Equal(["helped"], m_Done);

        void Help() => m_Popups.Show(new DecisionPopupParams { Message = "More chips?", YesAction = () => m_Done.Add("helped") });
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Help_that_the_player_asks_for_during_their_turn_comes_at_once(bool isFromWindow)
    {
        m_Popups.TableOnScreen = new TableInSight("7") { WaitsForPlayer = true };
        Wait(0.1f);
        if (isFromWindow) ByKey(() => m_Popups.Show(new DecisionPopupParams { Message = "Blackjack" }));
        ByKey(static () => TipManager.Instance.ShowTip(TipId.BlackjackExplanation, force: true));
        Wait(1);
        Assert.True(m_Popups.TopInSight is TipPopup { IsOnScreen: true });
        // The first press shows the rest of the text.
        for (var presses = 0; presses < 2; presses++) Key(Engine.Input.Key.Escape);
        Assert.Equal(isFromWindow, m_Popups.TopInSight is DecisionPopup);
    }

    [Fact]
    public void A_window_is_no_longer_explained_after_it_has_closed()
    {
        var table = new TableInSight("7");
        m_Popups.TableOnScreen = table;
        ByKey(() => m_Popups.Show(new DecisionPopupParams { Message = "Blackjack" }));
        m_Popups.Show(new TipObject(TipId.BlackjackIntro, "Twenty-one") { Window = m_Popups.Top });
        m_Popups.Show(new TipObject(TipId.TowerIntro, "Up there"));
        table.WaitsForPlayer = true;
        Wait(0.1f);
        m_Popups.UncoverTable();
        table.WaitsForPlayer = false;
        Wait(1);
        Assert.Contains(Stage.Root.Find<Label>(), static label => label.IsActiveInTree && label.Text.ToString() == "Up there");
        Assert.DoesNotContain(Stage.Root.Find<Label>(), static label => label.IsActiveInTree && label.Text.ToString() == "Twenty-one");
    }

    [Theory]
    [InlineData("<size=500>x")]
    [InlineData("{0}")]
    [InlineData("{[BLINDS]}")]
    public void A_players_name_is_shown_just_so(string name)
    {
        m_Popups.Show(new MessagePopupParams { Title = name, Message = Text.Key("TABLE_AND_BLINDS", ("TABLE", name), ("BLINDS", name)) });
        Wait(0.5f);
        Assert.Equal(name, Shown("Title"));
        Assert.Equal($"{name}, blinds {name}", Shown("Message"));
    }

    [Theory]
    [InlineData(0.5f)]
    [InlineData(null)]
    public void A_popup_appears_with_its_pictures_and_before_what_explains_it_but_after_two_seconds_at_most(float? ready)
    {
        var pictures = new TaskCompletionSource();
        Host.Preparing = pictures.Task;
        var pressed = 0;
        Stage.Root.Insert(0, new Button("ui/btn_blue", "Below", () => pressed++) { Name = "Below", Y = 400 });
        PopupEvents.OnPopupOpened.Add(Explain);
        Stage.Root.Insert(0, new Button("ui/btn_blue", "Open", m_Popups.Show<Landscape>) { Name = "Open" });
        Step();
        Click("Open");
        Host.Preparing = Task.CompletedTask;
        Wait(0.4f);
        Assert.Contains("scenes/garden", Host.Prepared);
        Assert.Equal((true, false), (m_Popups.IsAPopupOpen, Stage.Root.Find("Landscape")!.Active));
        Assert.Null(Stage.Root.Find("Message"));
        Click("Below");
        Assert.Equal(0, pressed);
        if (ready is not null) pictures.SetResult();
        Wait(ready ?? 1.6f);
        Assert.True(Stage.Root.Find("Landscape")!.Active);
        Assert.Equal("A garden", Shown("Message"));
        PopupEvents.OnPopupOpened.Remove(Explain);

        void Explain(BasePopup popup)
        {
            if (popup is Landscape) m_Popups.ShowMessage("", "A garden");
        }
    }

    [Fact]
    public void A_popup_that_is_closed_before_its_pictures_are_ready_never_appears()
    {
        var pictures = new TaskCompletionSource();
        Host.Preparing = pictures.Task;
        m_Popups.Show<Landscape>();
        Wait(0.2f);
        Key(Engine.Input.Key.Escape);
        Assert.False(m_Popups.IsAPopupOpen);
        pictures.SetResult();
        Wait(0.2f);
        Assert.False(Stage.Root.Find("Landscape")!.Active);
    }

    [Fact]
    public void A_window_behind_two_gifts_stays_dark_while_the_second_awaits_its_pictures()
    {
        m_Popups.Show(new Club("Oak"));
        var club = m_Popups.Top!;
        foreach (var gift in (string[])["chips", "dice"]) m_Popups.Show(new MessagePopupParams { Message = gift });
        Wait(1);
        Host.Preparing = new TaskCompletionSource().Task;
        Click("OkButton");
        for (var frame = 0; frame < 60; frame++)
        {
            Step();
            Assert.InRange(DarknessOver(club), 0.6f, 1);
        }
    }

    [Fact]
    public void Between_two_popups_the_shade_stays_while_the_second_awaits_its_pictures_unless_it_is_the_players_turn()
    {
        var (pictures, table) = (new TaskCompletionSource(), new TableInSight("7"));
        m_Popups.TableOnScreen = table;
        ByKey(() => m_Popups.Show(new MessagePopupParams { Message = "Shall I show you?", ButtonAction = m_Popups.Show<Landscape> }));
        Wait(1);
        var dims = Darkness();
        Host.Preparing = pictures.Task;
        Click("OkButton");
        Wait(1);
        Assert.False(Stage.Root.Find("Landscape")!.Active);
        Assert.Equal(dims, Darkness(), 0.01f);
        table.WaitsForPlayer = true;
        Wait(1);
        Assert.Equal(0, Darkness());
    }

    [Fact]
    public void Between_two_popups_of_the_queue_the_lobby_stays_dark_while_the_second_awaits_its_pictures()
    {
        m_Popups.EnqueuePopup(new MessagePopupParams { Message = "A new level" });
        m_Popups.EnqueuePopup<Landscape>();
        Wait(1);
        var dims = Darkness();
        Host.Preparing = new TaskCompletionSource().Task;
        Click("OkButton");
        Wait(1);
        Assert.False(Stage.Root.Find("Landscape")!.Active);
        Assert.Equal(dims, Darkness(), 0.01f);
    }

    [Fact]
    public void One_log_in_brings_an_introduction_only_if_it_brings_nothing_else()
    {
        foreach (var (news, introductions, appears) in new[] { ("A deal", 1, false), ("", 2, true) })
        {
            if (news.Length > 0) m_Popups.EnqueuePopup(new MessagePopupParams { Message = news }, Arrival.Deal);
            for (var i = 0; i < introductions; i++) m_Popups.EnqueuePopup(new MessagePopupParams { Message = $"introduction {i}" }, Arrival.Introduction);
            Wait(0.6f);
            Assert.Equal(appears ? "introduction 0" : news, Shown("Message"));
            Click("OkButton");
            Wait(0.6f);
            Assert.False(m_Popups.IsAPopupOpen);
            GameEvents.OnShowLoginScreen.Raise();
        }
    }

    /// <summary>The player opens a window from the table, whose pictures become ready during their turn.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_popup_at_a_table_awaits_its_pictures_but_neither_covers_nor_delays_the_players_answer(bool isAskedInTurn)
    {
        var (pictures, table) = (new TaskCompletionSource(), new TableInSight("7") { WaitsForPlayer = isAskedInTurn });
        var own = new PokerPopupManager("7");
        Stage.Root.Add(own);
        m_Popups.TableOnScreen = table;
        Stage.Root.Insert(0, new Button("ui/btn_red", "Fold", () => m_Done.Add("fold")) { Name = "Fold", Y = 400 });
        Stage.Root.Insert(0, new Button("ui/btn_blue", "Open", () => own.Show<Landscape>()) { Name = "Open" });
        Wait(0.2f);
        Host.Preparing = pictures.Task;
        Click("Open");
        Wait(0.2f);
        table.WaitsForPlayer = true;
        Wait(0.1f);
        Click("Fold");
        Assert.Equal(["fold"], m_Done);
        Assert.False(Stage.Root.Find("Landscape")!.Active);
        pictures.SetResult();
        Wait(0.2f);
        // A window that the player has opened during this turn appears at once, any other one after it.
        Assert.Equal(isAskedInTurn, Stage.Root.Find("Landscape")!.Active);
        table.WaitsForPlayer = false;
        Wait(0.2f);
        Assert.True(Stage.Root.Find("Landscape")!.Active);
    }

    private float Darkness() =>
        Stage.Root.Find<Blocker>().Where(static shade => shade is { Name: "Shade", IsActiveInTree: true }).Sum(static shade => shade.Dims);

    /// <summary>How dark the shades make a popup that lies below them.</summary>
    private static float DarknessOver(BasePopup popup) =>
        1 - popup.Parent!.Children.Skip(popup.ChildIndex).OfType<Blocker>().Where(static shade => shade.Active)
            .Aggregate(1f, static (light, shade) => light * (1 - shade.Dims));

    private string Shown(string name) => Stage.Root.Find(name)!.Find<Label>().First().Shown;

    private void Click(string name) => Click(Stage.Root.Find(name)!.WorldPosition);

    private void Click(Vector2 place, bool step = true)
    {
        var at = Stage.Screen.ToPixels(place);
        foreach (var kind in (InputKind[])[InputKind.Move, InputKind.Down, InputKind.Up])
            Stage.Pointer.Post(new InputEvent(kind, at) { Button = kind == InputKind.Move ? 0 : 1 });
        if (step) Stage.Step();
    }

    private sealed record Promise(Action Kept) : IPopupArguments<Unkept>
    {
        public bool IsKept { get; init; }
    }

    private sealed class Unkept : BasePopup<Promise>
    {
        protected override bool ShowsOneByOne => true;
        protected override Node Build() => Arguments.IsKept ? new Node() : throw new InvalidOperationException("a fault");
        protected override void OnHidden() => Arguments.Kept();
    }

    private sealed record Club(string Name) : IPopupArguments<ClubWindow>;

    private sealed class ClubWindow : BasePopup<Club>
    {
        protected override Node Build() => new Label(Arguments.Name, TextLook.Plain, 40) { Name = "Club" };
    }

    private sealed class Landscape : BasePopup
    {
        protected override Node Build() => new Image("scenes/garden");
    }

    private sealed class Broken : BasePopup
    {
        protected override Node Build() => throw new InvalidOperationException("a fault");
    }
}
