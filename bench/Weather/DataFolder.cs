using Quillfern.Shared.Play;

namespace Quillfern.Weather;

/// <summary>
/// Data folders for new players. They are deleted at the end of the program. If something has failed, they are kept, since their logs may
/// explain it.
/// </summary>
internal static class DataFolder
{
    private static readonly List<string> m_All = [];

    public static string New()
    {
        m_All.Add(Directory.CreateTempSubdirectory("quillfern-weather-").FullName);
        return m_All[^1];
    }

    /// <summary>Deletes the folders if nothing has failed. Must be called last, with the program's result.</summary>
    public static int Leave(int result)
    {
        foreach (var folder in m_All)
            if (result == 0) PlayedGame.DeleteFolder(folder);
            else Console.WriteLine($"Logs: {folder}");
        return result;
    }
}
