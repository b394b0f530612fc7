// Measures frames without a display, always beside MonoGame alone in the same run:
//   dotnet run --project bench/Frames -c Release
using Quillfern.Desktop.Window;
using Quillfern.Frames;

Sdl.DrawOffscreen();
switch (args)
{
    case ["empty"]: FirstFrame.OfEmptyWindow(); break;
    case ["game", var data]: FirstFrame.OfGame(data); break;
    default:
        Sprites.Measure();
        FirstFrame.Compare();
        break;
}
