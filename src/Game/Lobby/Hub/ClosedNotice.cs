using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Lifecycle;

namespace Quillfern.Game.Lobby.Hub;

/// <summary>Stands in the lobby while there is no table to sit down at, and offers to ask again.</summary>
public sealed class ClosedNotice : Node
{
    public ClosedNotice()
    {
        Size = new Vector2(1240, 560);
        Add(new Frame("ui/frame_popup") { Stretch = 0 });
        Add(new Image("states/tables_closed", 540) { X = -284 });
        Add(new Label(Text.Key("TABLES_CLOSED_TITLE"), TextLook.DarkBold, 46)
        {
            Pivot = Anchors.TopLeft,
            Position = new Vector2(20, 190),
            MaxWidth = 530,
            Wraps = true,
        });
        Add(new Label(Text.Key("TABLES_CLOSED_MESSAGE"), TextLook.Read, 28)
        {
            Pivot = Anchors.TopLeft,
            Position = new Vector2(20, 50),
            MaxWidth = 530,
            Wraps = true,
        });
        Add(new Button("ui/btn_orange", Text.Key("LOOK_AGAIN"), ApplicationManager.Instance.RestartGame, 44)
        {
            Name = "LookAgainButton",
            Size = new Vector2(400, 116),
            Position = new Vector2(220, -160),
        });
    }
}
