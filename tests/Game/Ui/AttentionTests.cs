using Quillfern.Engine;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Ui;

public sealed class AttentionTests : StageTest
{
    [Theory]
    [InlineData(Unasked.QueuedPopup, "lobby, letter, invitation, queue")]
    [InlineData(Unasked.LatePopup, "lobby, letter, invitation, queue, table, hand, waiting room, showdown, no chips, won cup, lesson")]
    [InlineData(Unasked.Introduction, "lobby, letter, popup, letter and banner, invitation, queue, table, hand, waiting room, showdown, no chips, won cup, lesson, leaving, joining, loading")]
    [InlineData(Unasked.Celebration, "lobby, letter, invitation, queue, table, joining, loading")]
    [InlineData(Unasked.LobbyChange, "lobby, letter, invitation")]
    [InlineData(Unasked.Reminder, "lobby, table, hand, showdown, leaving")]
    [InlineData(Unasked.TableNote, "lobby, queue, table, hand, showdown, won cup, leaving, joining, loading")]
    [InlineData(Unasked.LobbyNote, "lobby, queue")]
    [InlineData(Unasked.Letter, "lobby, invitation, table, leaving")]
    [InlineData(Unasked.OpenLetter, "lobby, invitation, queue, table, hand, turn, turn in a tall window, no chips, won cup, lesson, leaving, joining, loading")]
    [InlineData(Unasked.HangingLetter, "lobby, letter, invitation, queue, table, hand, turn, turn in a tall window, amount in a tall window, showdown, no chips, won cup, lesson, leaving, joining, loading")]
    [InlineData(Unasked.UrgentLetter, "lobby, popup, invitation, queue, table, hand, waiting room, turn, turn in a tall window, no chips, won cup, leaving")]
    public void What_nobody_asked_for_waits_until_the_player_has_time_for_it(Unasked thing, string times)
    {
        _ = SceneLoadManager.Instance;
        LoadEvents.OnMainFadeOutCompleted.Raise();
        var (popups, table, letter, free) = (PopupManager.Instance, new TableInSight(), new Node(), new List<string>());
        Look("lobby");
        Stage.Root.Add(letter);
        Attention.Latest = letter;
        Look("letter");
        popups.Show(new MessagePopupParams { Message = "Level 2" });
        Look("popup");
        popups.HideAllPopups(closeAll: true);
        popups.Show(new Reward(RewardType.Chips, "Level 2", 500) { IsOverHand = true });
        Look("letter and banner");
        popups.HideAllPopups(closeAll: true);
        letter.DestroyNow();
        Attention.Urgent = Stage.Root;
        Look("invitation");
        Attention.Urgent = null;
        using (popups.HoldQueue()) Look("queue");
        popups.TableOnScreen = table;
        Look("table");
        table.IsPlayerInHand = true;
        Look("hand");
        table.IsPlayerInHand = false;
        var own = new PokerPopupManager(table.GameId);
        Stage.Root.Add(own);
        own.Show(new MessagePopupParams { Message = "Waiting for players" });
        Look("waiting room");
        own.DestroyNow();
        table.WaitsForPlayer = true;
        Look("turn");
        Stage.Resize(1024, 768);
        Look("turn in a tall window");
        table.IsChoosingAmount = true;
        Look("amount in a tall window");
        (table.WaitsForPlayer, table.IsChoosingAmount) = (false, false);
        table.IsShowdown = true;
        Look("showdown");
        table.IsShowdown = false;
        table.HasChips = false;
        Look("no chips");
        popups.TableOnScreen = new TableInSight { HasWonCup = true };
        Look("won cup");
        popups.TableOnScreen = new TableInSight { IsTutorial = true };
        Look("lesson");
        popups.TableOnScreen = new TableInSight { IsLeaving = true };
        Look("leaving");
        popups.TableOnScreen = new TableInSight { IsReady = false };
        Look("joining");
        popups.TableOnScreen = null;
        SceneLoadManager.Instance.LoadScene(SceneNames.MAIN_SCENE);
        Look("loading");
        Assert.Equal(times, string.Join(", ", free));

        void Look(string situation)
        {
            if (Attention.IsFreeFor(thing)) free.Add(situation);
        }
    }
}
