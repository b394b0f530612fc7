using Quillfern.Game.Missions;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Tests.Missions;

public sealed class MissionNoteTests : StageTest
{
    [Theory]
    [InlineData(1366, 768, true)]
    [InlineData(1024, 768, false)]
    public void A_note_gives_way_to_the_buttons_for_bets_where_they_reach_up_to_it(int width, int height, bool stays)
    {
        Stage.Resize(width, height);
        _ = (SceneLoadManager.Instance, MissionNotes.Instance);
        var table = new TableInSight();
        PopupManager.Instance.TableOnScreen = table;
        Stage.Root.Add(new TablePlaces([], static () => false));
        MissionEvents.OnMissionProgressUpdated.Raise(new Mission { Progress = 5, Target = 15 }, 4);
        Wait(1);
        Assert.NotNull(Stage.Root.Find("MissionNote"));
        (table.WaitsForPlayer, table.IsChoosingAmount) = (true, true);
        Wait(0.5f);
        Assert.Equal(stays, Stage.Root.Find("MissionNote") is not null);
    }
}
