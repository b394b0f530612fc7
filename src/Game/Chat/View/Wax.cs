using System.Globalization;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Chat;

/// <summary>The seal on a letter with the number of unread messages. Invisible if there are none.</summary>
internal sealed class Wax : Node
{
    public Wax(int unread, float size)
    {
        Active = unread > 0;
        Add(new Image("people/wax", size));
        Add(new Label(unread.ToString(CultureInfo.InvariantCulture), TextLook.Plain, size * 0.37f) { Y = 1, MaxWidth = size * 0.6f });
    }
}
