using Quillfern.Engine.Gallery;

namespace Quillfern.Game.Lessons;

public static class LessonsExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } = [];
}
