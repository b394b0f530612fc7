/*
 * Walks through the game's windows with the keyboard and checks where the focus lands.
 * Server.Switch puts the server into the state a test needs, Begin brings the player into the
 * game, and Stops presses Tab and reports the names it reaches. TabTo and AnswerAll build on
 * Stops. The focus persists between these calls, so each continues where the last one ended, and
 * an extra Tab shifts everything after it.
 */
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Cups;
using Quillfern.Game.Friends;
using Quillfern.Game.GiftCalendar;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.Game.Notices;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leaderboards;

namespace Quillfern.Game.Tests.Ui;

/// <summary>Uses the game's windows by Tab and Enter alone.</summary>
public sealed class TabTests : GameTest
{
    [Fact]
    public void Tab_goes_on_at_the_next_row_when_a_press_has_removed_one()
    {
        Begin();
        // The loop runs over a copy, so progress that arrives meanwhile can't disturb the
        // enumeration. Setting each value to the target makes the mission claimable.
        foreach (var mission in MissionCollectionManager.Instance.Daily.Missions.ToArray())
            Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{mission.MissionId}},"value":{{mission.Target}}}""");
        // AnswerAll leaves the first row alone and answers the next three, so each list needs at
        // least four.
        for (var i = 1; i <= 4; i++)
        {
            Send($$"""{"type":"friendreq","userParams":{"user_id":{{i}},"user_name":"Kate {{i}}"} }""");
            Send($$"""{"type":"custom_gift","request":{"rewardType":"chips","rewardValue":{{i}}00,"rewardAmount":1} }""");
        }
        Until(static () => LetterBox.Instance.Letters.Count > 4 && ServerNotices.Instance.Of(FriendNotices.REQUEST).Count == 4
            && MissionCollectionManager.Instance.Daily.ClaimableCount > 4, "everything that waits", 10);

        PopupManager.Instance.Show(new MissionBoard(MissionCollectionManager.Instance.Daily));
        AnswerAll("ClaimButton");
        PopupManager.Instance.Show<MessagesPopup>();
        AnswerAll("TakeGiftButton");
        PopupManager.Instance.Show(new FriendList(ShowsRequests: true));
        AnswerAll("DeclineRequestButton");

        void Send(string letter) => Server.Switch($$"""{"switch":"notice","userId":{{User.UserID}},"notification":{{letter}} }""");
    }

    /// <summary>Plays several turns, each of which the player ends with another answer than the first.</summary>
    [Fact]
    public void Tab_begins_at_the_first_answer_in_each_turn()
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0,"seed":7}""");
        Begin();
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First();
        TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
        for (var turn = 0; turn < 3; turn++)
        {
            Until(static () => GamesController.Instance.Active?.Table.IsUserToAct == true, "the player's turn", 60);
            // The answers ignore Enter for their first second.
            Wait(1.2f);
            // The second Tab leaves the focus on CallButton, so Enter calls instead of folding.
            // The next turn must nevertheless begin at FoldButton again.
            Assert.Equal(["FoldButton", "CallButton"], Stops(2));
            Key(Engine.Input.Key.Enter);
            // Without this wait the loop could take the same turn for the next one. With no active
            // game the comparison is null == false, which isn't true, so the wait goes on.
            Until(static () => GamesController.Instance.Active?.Table.IsUserToAct == false, "the end of the turn", 10);
        }
    }

    [Fact]
    public void Tab_leads_from_a_house_a_portrait_or_an_item_to_what_can_be_done_with_it()
    {
        Begin();
        // The gifts of the second and the fourth day wait.
        Server.Switch($$"""{"switch":"calendar","userId":{{User.UserID}},"days":14,"startedDaysAgo":4,"progress":{"2":1000000,"4":1000000} }""");
        // The calendar switch needs the user's id, so it comes after Begin, and the game is then
        // started again with the calendar in place.
        StartGame();
        UntilLobby();
        PutNewsAway();
        PopupManager.Instance.Show<EventCalendarPopup>();
        Wait(1);
        // The fifth stop is day 4, whose gift waits. After Enter, Tab visits CalendarMain, where
        // something can be done with that day, and then resumes at day 5 instead of day 1.
        Assert.Equal(["CalendarMain", "CalendarDay1", "CalendarDay2", "CalendarDay3", "CalendarDay4"], Stops(5));
        Key(Engine.Input.Key.Enter);
        Assert.Equal(["CalendarMain", "CalendarDay5", "CalendarDay6"], Stops(3));
        // This day hasn't come yet, so nothing can be done there.
        Key(Engine.Input.Key.Enter);
        Assert.Equal(["CalendarDay7"], Stops(1));
        PopupManager.Instance.HideAllPopups(closeAll: true);

        PopupManager.Instance.Show<AvatarSelectorPopup>();
        Wait(1);
        var faces = Stops(3);
        Key(Engine.Input.Key.Enter);
        Assert.Equal(["SelectButton"], Stops(1));
        // After SelectButton, Tab must go on past the three portraits already visited, not start
        // over.
        Assert.DoesNotContain(Stops(1)[0], faces);
        PopupManager.Instance.HideAllPopups(closeAll: true);

        PopupManager.Instance.Show(new Belongings());
        Wait(1);
        Stops(2);
        Key(Engine.Input.Key.Enter);
        Assert.Equal(["UseButton"], Stops(1));
    }

    [Fact]
    public void Tab_reaches_the_poster_of_a_ring_and_comes_back_to_it()
    {
        // The answer is set before the game starts, so that any later request for the leaderboards
        // gets this single ring board.
        Server.Switch($$"""
            {"switch":"answer","path":"leaderboard/get-leaderboards","set":{"/leaderBoard":[[
                {"leaderboardId":1,"leaderboardType":"{{LeaderboardTypes.ITEM_WEEKLY}}","itemId":{{ItemIds.RINGS}},
                    "players":[{"name":"Gwendolyn","rank":1,"score":2}]}]]} }
            """);
        Begin();
        PopupManager.Instance.Show(new CupOffer(TournamentManager.Instance.GetTournamentsByType(TournamentType.SitNGo).First()));
        Wait(1);
        PopupManager.Instance.Hide<TipPopup>();
        Until(() => Reachable("RingLeaderboard") is not null, "the poster", 10);
        TabTo("RingLeaderboard");
        Key(Engine.Input.Key.Enter);
        Wait(1);
        // Enter must have opened something that takes over the keyboard, so Tab no longer lands on
        // the poster.
        Assert.NotEqual(["RingLeaderboard"], Stops(1));
        Key(Engine.Input.Key.Escape);
        Wait(1);
        // Once that is closed, the first Tab lands on the poster itself, not on the control after
        // it.
        Assert.Equal(["RingLeaderboard"], Stops(1));
        TabTo("RingInfo");
        Key(Engine.Input.Key.Enter);
        Until(PopupManager.Instance.IsPopupOpen<RingEquipPopup>, "the ring from near", 5);
    }

    private void Begin()
    {
        StartGame();
        SignIn();
        PutNewsAway();
    }

    /// <summary>Answers three rows, from the second one on, with one Tab between two answers.</summary>
    private void AnswerAll(string button)
    {
        Wait(1);
        TabTo(button);
        // Remembers the first row's button. TabTo returns at once while a control of that name has
        // the focus, so one Tab has to leave it before the second row can be found.
        var first = Stage.Keyboard.Focused;
        Stops(1);
        TabTo(button);
        for (var row = 0; row < 3; row++)
        {
            var answered = Stage.Keyboard.Focused!;
            // The next row is looked up before Enter, because the answered button is gone from the
            // active controls afterwards. Of four rows, answering the second expects the third,
            // and answering the fourth finds null, which is why only the first two rounds compare
            // it.
            var following = Stage.Root.Find<Pressable>().Where(control => control.Name == button && control is { IsActiveInTree: true, CanFocus: true })
                .SkipWhile(control => control != answered).Skip(1).FirstOrDefault();
            Key(Engine.Input.Key.Enter);
            // A reward window would catch the next Tab, so it must have closed too.
            Until(() => !answered.IsActiveInTree && !PopupManager.Instance.IsPopupOpen<RewardPopup>(), "the end of the row", 10);
            Wait(0.5f);
            if (row < 2)
            {
                Assert.Equal([button], Stops(1));
                Assert.Same(following, Stage.Keyboard.Focused);
            }
            // This also holds after the last answer, when no row follows: the focus mustn't jump
            // back to the top.
            Assert.NotSame(first, Stage.Keyboard.Focused);
        }
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Wait(1);
    }

    private void TabTo(string name)
    {
        // Presses nothing if the focus is already there. The limit of 50 turns an unreachable
        // control into a failed test instead of an endless loop.
        for (var stop = 0; Stage.Keyboard.Focused?.Name != name; stop++)
        {
            Assert.True(stop < 50, $"Tab doesn't reach {name}.");
            Stops(1);
        }
    }

    /// <summary>Presses Tab and returns the names of the controls that it reaches.</summary>
    private string[] Stops(int count)
    {
        var names = new string[count];
        for (var stop = 0; stop < count; stop++)
        {
            Key(Engine.Input.Key.Tab);
            // An empty name means that nothing had the focus after this Tab.
            names[stop] = Stage.Keyboard.Focused?.Name ?? "";
        }
        return names;
    }
}
