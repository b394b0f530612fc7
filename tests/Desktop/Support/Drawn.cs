using Quillfern.Engine;
using Quillfern.Engine.Drawing;

namespace Quillfern.Desktop.Tests.Support;

internal sealed class Drawn(Action<Painter> draw) : Node
{
    protected override void Draw(Painter painter) => draw(painter);
}
