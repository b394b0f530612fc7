using Quillfern.Server.Storage;

namespace Quillfern.Server.Lessons;

/// <summary>Stores which players are new, and which lessons each player has learnt.</summary>
internal static class LessonStore
{
    public static IReadOnlyList<string> Storage { get; } =
    [
        "CREATE TABLE newcomer (account INTEGER PRIMARY KEY) STRICT",
        "CREATE TABLE lesson_learnt (account INTEGER NOT NULL, lesson INTEGER NOT NULL, PRIMARY KEY (account, lesson)) STRICT, WITHOUT ROWID",
    ];

    public static void Learn(Database database, int player, int lesson) =>
        database.Execute($"INSERT INTO lesson_learnt (account, lesson) VALUES ({player}, {lesson}) ON CONFLICT DO NOTHING");

    public static IReadOnlyList<int> LearntBy(Database database, int player) =>
        database.Query($"SELECT lesson FROM lesson_learnt WHERE account = {player} ORDER BY lesson", static row => row.GetInt32(0));
}
