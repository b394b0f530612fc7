using Quillfern.Weather.Tests.Play;

namespace Quillfern.Weather;

/// <summary>Folders of players who never were here before. They go with the process, unless something has failed that somebody may want to look into.</summary>
internal static class DataFolder
{
    private static readonly List<string> m_All = [];

    public static string New()
    {
        m_All.Add(Directory.CreateTempSubdirectory("quillfern-weather-").FullName);
        return m_All[^1];
    }

    /// <summary>To be called last, with the program's result.</summary>
    public static int Leave(int result)
    {
        foreach (var folder in m_All)
            if (result == 0) PlayedGame.DeleteFolder(folder);
            else Console.WriteLine($"Logs: {folder}");
        return result;
    }
}
