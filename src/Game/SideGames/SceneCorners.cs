using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.SideGames;

/// <summary>The buttons for help and for closing, in the upper corners of a small game that fills the window.</summary>
public sealed class SceneCorners : Node
{
    /// <param name="game">The game's name, which becomes part of the buttons' names.</param>
    public SceneCorners(string game, Action explain, Action close)
    {
        Stretch = 0;
        Add(new RoundButton("ui/btn_round_blue", "icons/help", explain) { Name = game + "Help", Anchor = Anchors.TopLeft, Position = new Vector2(24, -16) });
        Add(new CloseButton(close, 104) { Name = "Close" + game, Anchor = Anchors.TopRight, Position = new Vector2(-24, -16) });
    }
}
