/*
 * Plays three hands through TwoWindows and asserts nothing itself, so only an exception from there
 * fails the test.
 */
using Quillfern.Desktop.Tests.Support;

namespace Quillfern.Weather.Tests.Hands;

public sealed class TwoWindowsTests
{
    /// <summary><c>bench/Evening windows</c> plays more of them.</summary>
    [DrawnFact]
    public async Task After_every_hand_two_windows_show_the_stacks_of_the_server()
    {
        using var windows = new TwoWindows();
        await windows.Play(hands: 3);
    }
}
