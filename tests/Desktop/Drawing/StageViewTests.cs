using Quillfern.Desktop.Tests.Support;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;

namespace Quillfern.Desktop.Tests.Drawing;

public sealed class StageViewTests
{
    [DrawnFact]
    public void Films_show_only_what_has_been_arranged() => OneWindow.With((window, stage) =>
    {
        var view = window.Window.View;
        var sign = new Sign { Active = false };
        stage.Root.Add(sign);
        stage.Root.ActionOnEndOfFrames(() => sign.Active = true, 2);
        void Film() => view.TakePicture(stage).Dispose();
        view.FrameReady += Film;
        for (var frame = 0; frame < 5; frame++) view.Frame(stage, 1 / 60f, seen: false);
        view.FrameReady -= Film;
        Assert.Equal([true], sign.Drawn.Distinct());
    });

    private sealed class Sign : Node
    {
        private bool m_IsArranged;

        /// <summary>Whether the sign had been arranged, each time it was drawn.</summary>
        public List<bool> Drawn { get; } = [];

        protected override bool Arranges => true;
        protected override void Arrange() => m_IsArranged = true;
        protected override void Draw(Painter painter) => Drawn.Add(m_IsArranged);
    }
}
