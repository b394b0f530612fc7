using System.Text.RegularExpressions;
using Quillfern.Engine.Tests.Support;

namespace Quillfern.Engine.Tests.Core;

public sealed partial class RaisingTests
{
    /// <summary>With <c>Changed?.Invoke()</c> instead of <c>Changed.Raise()</c>, a failing listener would stop those after it.</summary>
    [Theory]
    [InlineData("Engine")]
    [InlineData("GameBase")]
    [InlineData("Game")]
    [InlineData("Desktop")]
    public void Every_event_is_raised_by_the_method_that_protects_its_listeners(string project)
    {
        var files = Directory.GetFiles(Path.Combine(Project.Folder, "src", project), "*.cs", SearchOption.AllDirectories);
        // An event can only be raised in its own class, whose parts are in files such as Node.cs and Node.Look.cs.
        var events = files.GroupBy(static file => file[..file.IndexOf('.', file.LastIndexOf(Path.DirectorySeparatorChar))], File.ReadAllText)
            .Select(static parts => (File: parts.Key, Code: string.Concat(parts)))
            .SelectMany(static one => Events().Matches(one.Code), static (one, found) => (one.File, one.Code, Name: found.Groups[1].Value)).ToArray();
        Assert.NotEmpty(events);
        Assert.Equal([], events.Where(static one => Regex.IsMatch(one.Code, $@"(?<![\w.]){one.Name}\?\.Invoke\(")).Select(static one => (one.File, one.Name)));
    }

    [GeneratedRegex(@"\bevent Action.* (\w+);")]
    private static partial Regex Events();
}
