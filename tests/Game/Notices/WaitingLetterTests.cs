using System.Numerics;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.News;

namespace Quillfern.Game.Tests.Notices;

public sealed class WaitingLetterTests : StageTest
{
    /// <summary>The game checks in each frame whether the news of a waiting letter are still true.</summary>
    [Fact]
    public void Letter_with_news_waits_behind_a_popup_without_allocating()
    {
        UserManager.Instance.Information.Level = Announcement.LEVEL_WITH_LETTERS;
        _ = NotificationManager.Instance;
        LoadEvents.OnMainFadeOutCompleted.Raise();
        PopupManager.Instance.ShowMessage("Wait", "");
        // The exhibit brings articles, each of which comes with a letter.
        ShowExhibit("AnnouncementPopup").DestroyNow();
        Wait(3);
        var before = GC.GetAllocatedBytesForCurrentThread();
        // The test's own clock allocates, so only the game plays.
        for (var frame = 0; frame < 30; frame++) Stage.Step();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.NotEmpty(NotificationManager.Instance.GetNotifications());
        Assert.All(NotificationManager.Instance.GetNotifications(), static letter => Assert.False(letter.Shown));
    }

    [Fact]
    public void A_letter_leaves_the_box_when_its_time_is_over_or_its_news_is_outdated()
    {
        var now = TimeManager.Instance.ServerTime;
        foreach (var (id, end, isTrue) in ((string, double, bool)[])[("new", now + 60_000, true), ("over", now, true), ("outdated", now + 60_000, false)])
            NotificationManager.Instance.EnqueueNotification(new() { ID = id, IsInBox = true, Shown = true, EndTime = end, IsTrue = () => isTrue });
        Assert.Equal(3, LetterBox.Instance.Letters.Count);
        TimeEvents.OnSecondPassed.Raise();
        Assert.Equal("new", LetterBox.Instance.Letters.Single().ID);
    }

    [Fact]
    public void A_letter_in_the_open_box_changes_even_if_the_player_is_just_pressing_something()
    {
        Write("A seat is free");
        PopupManager.Instance.Show<MessagesPopup>();
        Wait(1);
        Post(InputKind.Down);
        NotificationManager.Instance.RemoveNotification("call");
        Write("The seat is gone");
        Post(InputKind.Up);
        Wait(0.1f);
        Assert.Equal("The seat is gone", Stage.Root.Find<Label>().Single(static label => label is { Name: "Message", IsActiveInTree: true }).Shown);

        void Post(InputKind kind)
        {
            Stage.Pointer.Post(new InputEvent(kind, new Vector2(5)) { Button = 1 });
            Stage.Step();
        }

        static void Write(string message) =>
            NotificationManager.Instance.EnqueueNotification(new() { ID = "call", Title = "Marigold", Message = message, IsInBox = true });
    }
}
