using Quillfern.Desktop;
using Quillfern.Desktop.Gallery;
using Quillfern.Desktop.Hosting;
using Quillfern.Desktop.Window;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Gallery;

Log.Written.Add(static line =>
{
    if (line.Level >= LogLevel.Warning) Console.Error.WriteLine($"{line.Level}: {line}");
});
// Exceptions that no code has caught are logged, even if they end the program.
AppDomain.CurrentDomain.UnhandledException += static (_, end) => Log.Error("The game has crashed.", end.ExceptionObject as Exception);
TaskScheduler.UnobservedTaskException += static (_, task) => Log.Error("A background task has failed.", task.Exception);
try
{
    var options = Options.Parse(args);
    Sdl.DrawEveryPixel();
    if (options.Offscreen) Sdl.DrawOffscreen();
    if (options.PictureFile is not null) ExhibitPicture.Write(options, Exhibits.All);
    else if (options.Gallery) GalleryWindow.Open(options, Exhibits.All);
    else GameStart.Play(options);
    return 0;
}
catch (StartFault fault)
{
    Console.Error.WriteLine(fault.Message);
    // Players who start the game by its icon see no terminal, so they get a message box.
    if (Console.IsErrorRedirected && !args.Contains("--offscreen")) Sdl.ShowMessage("Quillfern", fault.Message);
    return 2;
}
