using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.SideGames;

/// <summary>The buttons for help and for closing, in the upper corners of a small game that fills the window.</summary>
public sealed class SceneCorners : Node
{
    private const float STEP = 96;

    private static readonly Vector2 m_FromCorner = new(76, -68);

    private readonly Node m_Left, m_Right;

    /// <param name="game">The game's name, which becomes part of the buttons' names.</param>
    /// <param name="beside">More buttons to the left of the one for closing, the nearest first.</param>
    public SceneCorners(string game, Action explain, Action close, params ReadOnlySpan<Node> beside)
    {
        Stretch = 0;
        Add(m_Left = new Node
        {
            Anchor = Anchors.TopLeft,
            Content = { new RoundButton("ui/btn_round_blue", "icons/help", explain) { Name = game + "Help", Position = m_FromCorner } },
        });
        var right = m_FromCorner with { X = -m_FromCorner.X };
        Add(m_Right = new Node { Anchor = Anchors.TopRight, Content = { new CloseButton(close, 104) { Name = "Close" + game, Position = right } } });
        foreach (var button in beside)
        {
            right.X -= STEP;
            button.Position = right;
            m_Right.Add(button);
        }
    }

    protected override bool Arranges => true;
    protected override void Arrange() => m_Left.Scale = m_Right.Scale = new Vector2(WindowShape.Grown);
}
