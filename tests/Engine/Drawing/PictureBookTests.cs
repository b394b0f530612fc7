using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;

namespace Quillfern.Engine.Tests.Drawing;

public sealed class PictureBookTests
{
    [Theory]
    [InlineData("whole", 0)]
    [InlineData("torn", 1)]
    [InlineData("missing", 1)]
    public void A_placeholder_stands_in_for_a_missing_or_damaged_drawing(string name, int faults)
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-art-");
        File.WriteAllText(Path.Combine(folder.FullName, "whole.svg"), """<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30.5">""");
        File.WriteAllText(Path.Combine(folder.FullName, "torn.svg"), """<svg xmlns="http://www.w3.org/2000/svg" wid""");
        var errors = 0;
        void Count(LogLine line) => errors += line.Level == LogLevel.Error ? 1 : 0;
        Log.Written.Add(Count);

        var book = new PictureBook(folder.FullName);
        var picture = book[name];

        Assert.Same(picture, book[name]);
        Log.Written.Remove(Count);
        Assert.Equal((faults > 0, faults), (picture.IsMissing, errors));
        if (faults == 0) Assert.Equal(new Vector2(40, 30.5f), picture.Size);
        folder.Delete(recursive: true);
    }
}
