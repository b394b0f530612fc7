using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Boardwalk.View;

/// <summary>
/// The scenery behind the street in three layers, which sway when the street moves. The village on the shore grows with the first boards.
/// </summary>
internal sealed class BoardBackdrop : Node
{
    private const float WIDTH = 2080, MOST_SWAY = 80;
    private const int LAST_SHORE = 5;

    /// <summary>How far each layer moves to either side, in canvas units.</summary>
    private static readonly float[] m_Sway = [20, 50, MOST_SWAY];

    private static readonly Colour m_Moonlight = "#3A4678";

    private readonly BoardwalkData m_Board;
    private readonly Image[] m_Layers = [.. Enumerable.Range(0, 3).Select(static _ => new Image { Size = new Vector2(WIDTH, 0), Anchor = Anchors.Top })];
    private float m_Night;

    /// <summary>The names of the pictures behind the player's board. Empty if they have none.</summary>
    public static IEnumerable<string> Pictures => BoardwalkManager.Instance.BoardwalkData is { } board ? PicturesOf(board) : [];

    public BoardBackdrop(BoardwalkData board)
    {
        // In wide windows the scenery grows around this point, so that the shore stays behind the far side of the street.
        (Pivot, Stretch, m_Board) = (new Vector2(0.5f, 0.66f), 0, board);
        Add(m_Layers);
        Lay();
    }

    /// <summary>Shows the scenery of the player's current board and place.</summary>
    public void Lay()
    {
        foreach (var (layer, name) in m_Layers.Zip(PicturesOf(m_Board))) layer.Show(name);
    }

    private static IEnumerable<string> PicturesOf(BoardwalkData board) =>
        ((string[])["sky", $"shore_{Math.Clamp(board.BoardwalkLevel, 1, LAST_SHORE)}", "green"]).Select(board.Edition.SceneOf);

    /// <param name="turn">How far the street has turned; 1 is once around.</param>
    public void Turn(float turn)
    {
        // The layers move to and fro, so that nothing jumps after a full turn.
        var way = MathF.Sin(turn * MathF.Tau);
        for (var i = 0; i < m_Layers.Length; i++) m_Layers[i].X = -way * m_Sway[i];
    }

    /// <param name="night">1 for the night in which deluxe dice are rolled, 0 for the usual evening light.</param>
    public void FadeTo(float night, float seconds)
    {
        Tween.Kill(m_Layers[0]);
        Tween.Between(m_Night, night, seconds, Light, Ease.Linear).Of(m_Layers[0]);
    }

    /// <summary>Shows the scenery enlarged, and shrinks it to its usual size while the camera comes down.</summary>
    public void Open()
    {
        Scale = Rest * 1.3f;
        this.TweenScale(Rest, 1, Ease.OutExpo).OnComplete(() => Scale = Rest);
    }

    /// <summary>Enlarges the scenery in windows that are wider than its drawings.</summary>
    public void Fill()
    {
        if (!Tween.Runs(this)) Scale = Rest;
    }

    private static Vector2 Rest => new(Math.Max(1, Stage.Current.Screen.Canvas.X / (WIDTH - 2 * MOST_SWAY)));

    private void Light(float night)
    {
        m_Night = night;
        foreach (var layer in m_Layers) layer.Tint = Colour.Mix(Colour.White, m_Moonlight, night);
    }
}
