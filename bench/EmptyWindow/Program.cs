// Opens an empty window with MonoGame. bench/Frames compares the game's first frame with it.
using System.Diagnostics;
using System.Globalization;
using Microsoft.Xna.Framework;

using var window = new EmptyWindow();
window.Run();

internal sealed class EmptyWindow : Game
{
    /// <summary>
    /// The manager registers itself with the game that it is given, so the new object needn't be
    /// kept.
    /// </summary>
    public EmptyWindow() => _ = new GraphicsDeviceManager(this) { PreferredBackBufferWidth = 1920, PreferredBackBufferHeight = 1080 };

    protected override void Draw(GameTime time) => GraphicsDevice.Clear(Color.Black);

    protected override void EndDraw()
    {
        // The base method presents the frame, so the clock is read after it.
        base.EndDraw();
        var milliseconds = (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds;
        // FirstFrame.Run looks for the word "first" and parses the number in the invariant
        // culture.
        Console.WriteLine($"first {milliseconds.ToString(CultureInfo.InvariantCulture)}");
        Exit();
    }
}
