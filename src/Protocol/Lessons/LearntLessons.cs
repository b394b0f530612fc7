using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Lessons;

/// <summary>The lessons that the player has learnt, a part of the game data.</summary>
public sealed class LearntLessons : HttpRecord
{
    /// <summary>The numbers of the lessons.</summary>
    public IReadOnlyList<int> Lessons = [];

    protected override void Fields(JsonKeys keys) => Lessons = keys.Ints("finishedTutorials", Lessons);
}
