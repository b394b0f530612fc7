namespace Quillfern.Protocol.Lessons;

/// <summary>Names of the server's settings for lessons.</summary>
public static class LessonSettings
{
    /// <summary>Whether new players are offered the lessons.</summary>
    public const string OFFERED_TO_NEWCOMERS = "SHOW_TUTORIAL_INTRO";
}
