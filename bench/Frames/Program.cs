// Measures frames without a display, always beside MonoGame alone in the same run:
//   dotnet run --project bench/Frames -c Release [sprites | tables | replies | first]
using Quillfern.Desktop.Window;
using Quillfern.Frames;

Sdl.DrawOffscreen();
switch (args)
{
    case ["game", var data, var frames]: FirstFrame.OfGame(data, int.Parse(frames)); break;
    case ["sprites"]: Sprites.Measure(); break;
    case ["tables"]: Tables.Measure(); break;
    case ["replies"]: Replies.Measure(); break;
    case ["first"]: FirstFrame.Compare(); break;
    default:
        Sprites.Measure();
        Tables.Measure();
        Replies.Measure();
        FirstFrame.Compare();
        break;
}
