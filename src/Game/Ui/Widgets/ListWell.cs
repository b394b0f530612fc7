using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Ui;

public static class ListWell
{
    /// <summary>Lays a list into a recessed field that is as high as the list, and scrolls where that would be too much.</summary>
    public static Node Around(Column list, float width, float mostHeight)
    {
        var height = list.PreferredSize.Y;
        if (height > mostHeight)
        {
            list.Anchor = Anchors.TopLeft;
            return new ScrollWell { Size = new Vector2(width, mostHeight), Content = { list } };
        }
        list.Anchor = Anchors.Centre;
        return new Frame("ui/frame_well") { Size = new Vector2(width, height), Content = { list } };
    }

    /// <summary>Scrolls to a line of the list, where it scrolls at all.</summary>
    public static void BringIntoSight(Node line)
    {
        for (var around = line.Parent; around is not null; around = around.Parent)
            if (around is ScrollView view)
            {
                view.JumpTo(line, 0.5f);
                return;
            }
    }
}
