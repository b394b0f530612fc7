using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.SideGames;

/// <summary>A list of choices that unfolds over a game. A press beside the list, or Escape, closes it.</summary>
internal sealed class FoldOutList<T> : Node
{
    private const float EDGE = 24, FOLD_SECONDS = 0.33f;

    private readonly Frame m_Sheet;
    private IDisposable? m_Escape;

    /// <param name="line">The width of the list and the height of each line.</param>
    /// <param name="make">Creates a line for a choice. The line must call the given action when it is pressed.</param>
    public FoldOutList(IReadOnlyList<T> all, Vector2 line, Func<T, Action, Node> make, Action<T> choose)
    {
        Anchor = Anchors.Bottom;
        m_Sheet = new Frame("ui/frame_sheet") { Pivot = Anchors.Bottom, Size = new Vector2(line.X, all.Count * line.Y + EDGE), Scale = new Vector2(1, 0.2f) };
        Add(new Node { Size = new Vector2(9_000), With = { new PointerEvents { Clicked = _ => FoldUp() } } });
        Add(m_Sheet);
        foreach (var (i, one) in all.Index())
        {
            var made = make(one, () =>
            {
                Destroy();
                choose(one);
            });
            made.Y = ((all.Count - 1) / 2f - i) * line.Y;
            m_Sheet.Add(made);
        }
        m_Sheet.TweenScale(1, 0.2f, Ease.OutBack);
    }

    protected override void OnEnable() => m_Escape = Stage.Current.Keyboard.OnEscape(FoldUp);
    protected override void OnDisable() => m_Escape?.Dispose();

    /// <summary>Closes the list without a choice.</summary>
    private void FoldUp()
    {
        m_Escape?.Dispose();
        Interactable = false;
        m_Sheet.TweenScale(new Vector2(1, 0), FOLD_SECONDS, Ease.InBack).Replacing().OnComplete(Destroy);
    }
}
