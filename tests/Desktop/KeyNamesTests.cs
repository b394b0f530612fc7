using Quillfern.Desktop.Window;
using Quillfern.Engine.Input;

namespace Quillfern.Desktop.Tests;

public sealed class KeyNamesTests
{
    [Theory]
    [InlineData('v', 25, Key.V)]
    [InlineData('м', 25, Key.V)]
    [InlineData('ω', 25, Key.V)]
    [InlineData('a', 20, Key.A)]
    [InlineData('q', 4, Key.None)]
    [InlineData('ö', 51, Key.None)]
    public void Shortcuts_follow_the_letters_of_the_keyboard_layout(int code, int place, Key key) =>
        Assert.Equal(key, KeyNames.Of(code, place));
}
