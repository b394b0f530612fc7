using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Community;

/// <summary>A row with a value that two buttons raise and lower in steps.</summary>
internal sealed class StepRow : Frame
{
    public StepRow(string icon, string name, Func<Text> value, Action<int> step) : base("ui/frame_sheet")
    {
        Size = new Vector2(688, 76);
        var shown = new Label(value(), TextLook.DarkBold, 27) { Name = "Value", X = 190, MaxWidth = 130 };
        Add(new Image(icon, 54) { X = -296 });
        Add(new Label(Text.Key(name), TextLook.DarkBold, 27) { Pivot = Anchors.Left, X = -252, MaxWidth = 300 });
        Add(shown);
        Add(new RoundButton("ui/btn_round_naked", "icons/minus", () => Move(-1), 76) { Name = "LessButton", X = 86 });
        Add(new RoundButton("ui/btn_round_naked", "icons/plus", () => Move(1), 76) { Name = "MoreButton", X = 298 });

        void Move(int direction)
        {
            step(direction);
            shown.Text = value();
        }
    }
}
