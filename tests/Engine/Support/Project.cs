namespace Quillfern.Engine.Tests.Support;

internal static class Project
{
    /// <summary>The project's folder, with its drawings and sounds.</summary>
    public static string Folder { get; } = Find(AppContext.BaseDirectory);

    private static string Find(string? folder)
    {
        while (!File.Exists(Path.Combine(folder ?? throw new DirectoryNotFoundException("The project's folder is not above the tests."), "Quillfern.slnx")))
            folder = Path.GetDirectoryName(folder);
        return folder;
    }
}
