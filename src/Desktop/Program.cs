using Quillfern.Desktop;
using Quillfern.Desktop.Gallery;
using Quillfern.Desktop.Window;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Gallery;

Log.Written += static line => Console.Error.WriteLine($"{line.Level}: {line.Text} {line.Fault}".TrimEnd());
try
{
    var options = Options.Parse(args);
    if (options.PictureFile is not null) return ExhibitPicture.Write(options, Exhibits.All);
    if (options.Offscreen) Sdl.DrawOffscreen();
    if (options.Gallery) return GalleryWindow.Run(options, Exhibits.All);
    using var window = new GameWindow(options);
    window.Run();
    return 0;
}
catch (FormatException fault)
{
    Console.Error.WriteLine(fault.Message);
    Console.Error.WriteLine(Options.USAGE);
    return 2;
}
