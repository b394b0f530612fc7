/*
 * Stacks a mascot, a title, a wrapped hint and a button, all built once in the constructor;
 * pressing the button opens the friend list through LetterRack.ChooseFriend, the same method that
 * the rack's own button for new letters calls.
 */
using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Chat;

/// <summary>Shown when there is no letter to read.</summary>
internal sealed class NoLetters : Frame
{
    public NoLetters() : base("ui/frame_sheet")
    {
        Add(new Mascot("robin", new Vector2(240, 375)) { Y = -20, Scale = new Vector2(0.8f) });
        Add(new Label(Text.Key("NO_LETTERS"), TextLook.DarkBold, 38) { Y = -90, MaxWidth = 640 });
        Add(new Label(Text.Key("NO_LETTERS_HINT"), TextLook.Faint, 26) { Y = -158, Size = new Vector2(560, 84), Wraps = true });
        Add(new Button("ui/btn_orange", Text.Key("CHOOSE_FRIEND"), LetterRack.ChooseFriend, 38)
        { Name = "ChooseFriendButton", Size = new Vector2(420, 108), Y = -274 });
    }
}
