using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Community;

/// <summary>A row with a value that two buttons raise and lower in steps.</summary>
internal sealed class StepRow : Frame
{
    public StepRow(string icon, string name, Func<Text> value, Action<int> step, float width = 688) : base("ui/frame_sheet")
    {
        Size = new Vector2(width, 76);
        var (left, right) = (-width / 2, width / 2);
        var shown = new Label(value(), TextLook.DarkBold, 27) { Name = "Value", X = right - 154, MaxWidth = 130 };
        Add(new Image(icon, 54) { X = left + 48 });
        Add(new Label(Text.Key(name), TextLook.DarkBold, 27) { Pivot = Anchors.Left, X = left + 92, MaxWidth = width - 388 });
        Add(shown);
        Add(new RoundButton("ui/btn_round_naked", "icons/minus", () => Move(-1), 76) { Name = "LessButton", X = right - 258 });
        Add(new RoundButton("ui/btn_round_naked", "icons/plus", () => Move(1), 76) { Name = "MoreButton", X = right - 46 });

        void Move(int direction)
        {
            step(direction);
            shown.Text = value();
        }
    }
}
