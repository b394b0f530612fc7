using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Lobby.Hub;

/// <summary>Shown in the lobby while there are neither cash tables nor cups.</summary>
public sealed class ClosedNotice : Node
{
    private const float TEXT_LEFT = 20;

    public ClosedNotice()
    {
        Size = new Vector2(1240, 560);
        Add(new Frame("ui/frame_popup") { Stretch = 0 });
        Add(new Image("states/tables_closed", 540) { X = -284 });
        Add(Written("TABLES_CLOSED_TITLE", TextLook.DarkBold, 46, 188, 440));
        Add(Written("TABLES_CLOSED_MESSAGE", TextLook.Read, 28, 42, 530));
        var lookAgain = LookAgain(44);
        (lookAgain.Size, lookAgain.Position) = (new Vector2(400, 116), new Vector2(220, -160));
        Add(lookAgain);
        Add(new Mascot("robin", new Vector2(240, 375)) { Anchor = Anchors.TopRight, Position = new Vector2(-210, -14), Scale = new Vector2(-0.58f, 0.58f) });
    }

    /// <summary>Makes a button that restarts the game, which asks the server for its tables again.</summary>
    public static Button LookAgain(float type) =>
        new("ui/btn_orange", Text.Key("LOOK_AGAIN"), ApplicationManager.Instance.RestartGame, type) { Name = "LookAgainButton" };

    private static Label Written(string key, TextLook look, float type, float top, float width) =>
        new(Text.Key(key), look, type) { Pivot = Anchors.TopLeft, Position = new Vector2(TEXT_LEFT, top), MaxWidth = width, Wraps = true };
}
