/*
 * Has TwoWindows play three hands and dispose itself afterwards; a disagreement must surface as
 * its exception.
 */
using Quillfern.Shared.Play;

namespace Quillfern.Weather.Tests;

public sealed class TwoWindowsTests
{
    /// <c>bench/Evening windows</c> plays more hands.
    [DrawnFact]
    public async Task After_every_hand_two_windows_show_the_stacks_of_the_server()
    {
        using var windows = new TwoWindows();
        await windows.Play(hands: 3);
    }
}
