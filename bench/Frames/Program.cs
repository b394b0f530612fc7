// Measures frames without a display, mostly compared with something else in the same run. Fails if a limit is exceeded. Needs a quiet
// machine:
//   dotnet run --project bench/Frames -c Release [sprites | tables | board | replies | first | evening]
using Quillfern.Desktop.Window;
using Quillfern.Frames;

Sdl.DrawOffscreen();
switch (args)
{
    case ["game", var data, var frames]: FirstFrame.OfGame(data, int.Parse(frames)); break;
    case ["evening"]: Evening.Measure(); break;
    case ["sprites"]: Sprites.Measure(); break;
    case ["tables"]: Tables.Measure(); break;
    case ["board"]: Board.Measure(); break;
    case ["replies"]: Replies.Measure(); break;
    case ["first"]: FirstFrame.Compare(); break;
    default:
        Sprites.Measure();
        Tables.Measure();
        Board.Measure();
        Replies.Measure();
        FirstFrame.Compare();
        Evening.Measure();
        break;
}
return Bars.Missed == 0 ? 0 : 1;
