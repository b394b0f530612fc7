using Quillfern.Desktop.Window;
using Quillfern.Engine.Input;

namespace Quillfern.Desktop.Tests;

public sealed class KeyNamesTests
{
    private const int LEFT_CTRL = 0x0040, RIGHT_CTRL = 0x0080, RIGHT_ALT = 0x0200, NUM_LOCK = 0x1000;

    [Theory]
    [InlineData('v', 25, Key.V)]
    [InlineData('м', 25, Key.V)]
    [InlineData('ω', 25, Key.V)]
    [InlineData('a', 20, Key.A)]
    [InlineData('q', 4, Key.None)]
    [InlineData('ö', 51, Key.None)]
    public void Shortcuts_follow_the_letters_of_the_keyboard_layout(int code, int place, Key key) =>
        Assert.Equal(key, KeyNames.Of(code, place));

    /// <summary>
    /// On many keyboards, AltGr and A write "á". Taken for Ctrl+A, they would first select the whole text, which the letter then replaces.
    /// </summary>
    [Theory]
    [InlineData(LEFT_CTRL, true)]
    [InlineData(RIGHT_CTRL | NUM_LOCK, true)]
    [InlineData(LEFT_CTRL | RIGHT_ALT, false)]
    [InlineData(RIGHT_ALT, false)]
    public void AltGr_writes_letters_and_makes_no_shortcuts(int held, bool isShortcut) => Assert.Equal(isShortcut, Sdl.IsShortcut(held));
}
