using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase;

namespace Quillfern.Game.Accounts;

/// <summary>Lets another player of this computer log in. Appears below popups that keep the current player out of the game.</summary>
public sealed class OtherPlayerButton : Button
{
    public OtherPlayerButton() : base("ui/btn_naked_small", Text.Key("OTHER_PLAYER"), static () => Session.Instance.ChangePlayer(), 26)
    {
        (Name, Size) = ("OtherPlayerButton", new Vector2(520, 72));
        (Anchor, Pivot, Y) = (Anchors.Bottom, Anchors.Top, -14);
    }
}
