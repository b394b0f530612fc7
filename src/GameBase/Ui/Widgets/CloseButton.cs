using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>The red cross that closes a window.</summary>
public sealed class CloseButton(Action close, float size = 112) : RoundButton("ui/btn_round_red", "icons/close", close, size), IFocus
{
    /// <summary>With the keyboard, the cross is reached last, so that the first Tab leads to the window's content.</summary>
    bool IFocus.ComesLast => true;
}
