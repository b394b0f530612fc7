namespace Quillfern.Protocol.Tests;

/// <summary>The documents that describe the messages, whose examples the tests compare with what is really sent.</summary>
internal static class ContractDocuments
{
    public static IReadOnlyList<string> Files { get; } = [.. Directory.EnumerateFiles(FindDocs(), "*.md", SearchOption.AllDirectories)];

    /// <summary>The text of all documents.</summary>
    public static string Text { get; } = string.Join('\n', Files.Select(File.ReadAllText));

    private static string FindDocs()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Quillfern.slnx"))) folder = Path.GetDirectoryName(folder)!;
        return Path.Combine(folder, "docs");
    }
}
