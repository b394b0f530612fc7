using Quillfern.Engine;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Notices;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tests.Notices;

public sealed class LetterPlaceTests : StageTest
{
    [Theory]
    [InlineData(1366, 768, true)]
    [InlineData(1200, 800, false)]
    [InlineData(800, 1200, false)]
    public void A_call_lies_only_beside_the_answers_of_a_table_and_comes_again_when_it_had_to_go(int width, int height, bool hasRoom)
    {
        Stage.Resize(width, height);
        var table = new Table();
        PopupManager.Instance.TableOnScreen = table;
        NotificationManager.Instance.EnqueueNotification(new() { ID = "call", Title = "Marigold calls you to the table", Importance = ImportanceLevel.Urgent, IsFleeting = true, DisplayTime = 30 });
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Wait(4);
        Assert.True(IsThere);
        table.WaitsForPlayer = true;
        Wait(1);
        Assert.Equal(hasRoom, IsThere);
        table.WaitsForPlayer = false;
        Wait(1);
        Assert.True(IsThere);
    }

    private bool IsThere => Stage.Root.Find<NotificationToast>().Any();

    private sealed class Table : ITableOnScreen
    {
        public string GameId => "1";
        public bool IsTutorial => false;
        public bool IsCashGame => true;
        public bool IsStarted => true;
        public long ChipsWon => 0;
        public bool WaitsForPlayer { get; set; }
        public void Leave() { }
    }
}
