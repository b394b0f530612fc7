using System.Numerics;

namespace Quillfern.Engine.Ui;

/// <summary>A node that takes its width and its height from its content, unless they are set.</summary>
public abstract class Fitting : Node
{
    private Vector2 m_Fitted;

    protected internal override bool Arranges => true;

    protected bool FitsWidth => AnchorMin.X == AnchorMax.X && (Size.X == 0 || Size.X == m_Fitted.X);
    protected bool FitsHeight => AnchorMin.Y == AnchorMax.Y && (Size.Y == 0 || Size.Y == m_Fitted.Y);

    protected void FitTo(Vector2 wanted)
    {
        var size = new Vector2(FitsWidth ? wanted.X : Size.X, FitsHeight ? wanted.Y : Size.Y);
        if (FitsWidth) m_Fitted.X = wanted.X;
        if (FitsHeight) m_Fitted.Y = wanted.Y;
        Size = size;
    }
}
