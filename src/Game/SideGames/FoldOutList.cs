using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.SideGames;

/// <summary>
/// A list of choices that unfolds over a game. Escape closes it, and so does a press on any other control, which still does what it is for.
/// </summary>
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
        Add(m_Sheet);
        m_Sheet.Add(new Blocker());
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

    /// <summary>Unfolds the list over a game, unless the press on its button has just closed it.</summary>
    public void Unfold(Node game)
    {
        if (!game.Find<FoldOutList<T>>().Any()) game.Add(this);
    }

    protected override void OnEnable()
    {
        m_Escape = Stage.Current.Keyboard.OnEscape(FoldUp);
        Hear(Pressable.AnyPressed, pressed =>
        {
            if (!Find<Pressable>().Contains(pressed)) FoldUp();
        });
    }

    protected override void OnDisable() => m_Escape?.Dispose();

    /// <summary>Closes the list without a choice.</summary>
    private void FoldUp()
    {
        m_Escape?.Dispose();
        Interactable = false;
        m_Sheet.TweenScale(new Vector2(1, 0), FOLD_SECONDS, Ease.InBack).Replacing().OnComplete(Destroy);
    }
}
