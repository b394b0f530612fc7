using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Core.Loading.View;

/// <summary>A loading bar on which a pawn walks home. The part of the path behind the pawn shows how much has been loaded.</summary>
public sealed class LoadingBar : Node
{
    private const float MOVE_SECONDS = 0.2f;
    private const float LEAST = 54 / 369f;
    private const int FIELDS = 12;
    private const float PAWN_HEIGHT = 56;

    private static readonly Colour m_Walked = "#8C2F0C50";
    private static readonly Colour m_Ahead = "#9CC0EE50";

    private readonly Picture m_Panel = Stage.Current.Host.Pictures["ui/frame_panel"];
    private readonly Picture m_Track = Stage.Current.Host.Pictures["ui/slider_track"];
    private readonly Picture m_Fill = Stage.Current.Host.Pictures["ui/progress_fill_ember"];
    private readonly Label m_Percentage = new("", TextLook.Button, 28)
    { Name = "Percentage", Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 62 };

    private readonly Image m_Pawn = new("board/pawn_ember", 84) { Anchor = Anchors.Left, Pivot = Anchors.Centre, Y = PAWN_HEIGHT };
    private float m_Part;

    public LoadingBar()
    {
        Size = new Vector2(720, 44);
        Add(m_Percentage);
        Add(new Image("board/house_red", 128) { Anchor = Anchors.Right, Pivot = Anchors.Centre, Position = new Vector2(6, 44) });
        Add(m_Pawn);
        Part = LEAST;
    }

    /// <summary>
    /// The share of the path that the pawn has walked, up to 1. It is never 0, so that the pawn has something to stand on.
    /// </summary>
    public float Part
    {
        get => m_Part;
        private set
        {
            m_Part = value;
            m_Pawn.X = 6 + (Size.X - 12) * value;
            m_Percentage.Text = Amounts.Percent((long)MathF.Ceiling(value * 100 - 0.01f));
        }
    }

    public void Reset()
    {
        Tween.Kill(this);
        Tween.Kill(m_Pawn);
        m_Pawn.Y = PAWN_HEIGHT;
        Part = LEAST;
    }

    /// <summary>Moves the pawn forward, to the share of the data that has been loaded. The pawn never moves back.</summary>
    public void MoveTo(float part, float seconds = MOVE_SECONDS)
    {
        Tween.Complete(this);
        part = Math.Max(LEAST, part);
        if (part <= Part) return;
        Tween.To(this, static bar => bar.Part, static (bar, value) => bar.Part = value, part, seconds);
        Tween.Kill(m_Pawn);
        m_Pawn.Y = PAWN_HEIGHT;
        m_Pawn.TweenY(PAWN_HEIGHT + 22, seconds / 2).OnComplete(() => m_Pawn.TweenY(PAWN_HEIGHT, seconds, Ease.OutBounce));
    }

    protected override void Draw(Painter painter)
    {
        var box = Box;
        painter.DrawNine(m_Panel, box.Grown(20), Colour.White);
        painter.DrawNine(m_Track, box, Colour.White);
        painter.DrawNine(m_Fill, new Box(box.Left + 6, box.Bottom + 6, (box.Width - 12) * Part, box.Height - 12), Colour.White);
        for (var i = 1; i < FIELDS; i++)
        {
            var at = (float)i / FIELDS;
            var colour = at < Part ? m_Walked : m_Ahead;
            painter.Fill(new Box(box.Left + box.Width * at - 1.5f, box.Bottom + 8, 3, 28), colour, colour);
        }
    }
}
