using Quillfern.Engine.Ui;
using Quillfern.Game.Cups;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tests.Cups;

public sealed class MerryWheelTests : StageTest
{
    [Fact]
    public void The_drawn_prize_comes_to_rest_under_the_flipper_and_alone_stays_bright()
    {
        ShowState(ShowExhibit("SpinAndPlaySpinnerPopup"), "SpinAndPlaySpinnerPopup", "Turning");
        Until(() => Stage.Root.Find("DrawnPrize") is { IsActiveInTree: true }, "the prize", 5);
        Wait(0.5f);
        var middle = Stage.Root.Find<PrizeSlice>().First().WorldPosition;
        var bright = Stage.Root.Find<PrizeSlice>().SelectMany(static slice => slice.Find<Label>()).Where(static label => label.Alpha == 1)
            .Select(label => (label.Text.Value, IsOnTop: Math.Abs(label.WorldPosition.X - middle.X) < 0.5f && label.WorldPosition.Y > middle.Y)).ToArray();
        // The popup must have closed before the test ends.
        Until(static () => !PopupManager.Instance.IsPopupOpen<SpinAndPlaySpinnerPopup>(), "the first hand", 5);
        Assert.Equal([("240K", true)], bright);
    }
}
