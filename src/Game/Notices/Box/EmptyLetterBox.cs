using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Notices;

/// <summary>Shown in place of the letters when there are none.</summary>
internal sealed class EmptyLetterBox : Frame
{
    public EmptyLetterBox(Action close) : base("ui/frame_well")
    {
        Add(new Mascot("robin", new Vector2(240, 375)) { Y = -24, Scale = new Vector2(0.72f) });
        Add(new Label(Text.Key("NO_MESSAGES"), TextLook.DarkBold, 36) { Y = -84, MaxWidth = 700 });
        Add(new Label(Text.Key("NO_MESSAGES_HINT"), TextLook.Faint, 26) { Y = -158, Size = new Vector2(560, 84), Wraps = true, LineHeight = 1.3f });
        Add(new Button("ui/btn_orange", Text.Key("OK"), close, 40) { Name = "CloseBoxButton", Size = new Vector2(320, 104), Y = -268 });
    }
}
