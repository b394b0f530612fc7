using Quillfern.Protocol.Profiles;
using Quillfern.Server.Http;

namespace Quillfern.Server.Reports;

/// <summary>
/// Stores what players report about others, so that the people who run the game can read it. If a player reports somebody again, the new
/// report replaces the old one.
/// </summary>
public sealed class ReportsFeature(Services services) : Feature
{
    private const int MOST_LETTERS = 20;

    public override string Name => "reports";

    public override IReadOnlyList<string> Storage =>
    [
        """
        CREATE TABLE report (
            account INTEGER NOT NULL REFERENCES account (id), about INTEGER NOT NULL, reason TEXT NOT NULL, game TEXT NOT NULL, at INTEGER NOT NULL,
            PRIMARY KEY (account, about)) STRICT, WITHOUT ROWID
        """,
    ];

    public override void AddTo(Commands commands) => commands.On<ReportUser, UserReported>(Save);

    private UserReported Save(CommandCall call, ReportUser report)
    {
        if (!ReportUser.Reasons.Contains(report.Reason) || report.GameId.Length > MOST_LETTERS) throw Refusal.Unreadable("The report can't be read.");
        services.Database.Execute($"""
            INSERT OR REPLACE INTO report (account, about, reason, game, at)
            VALUES ({call.Player.Id}, {report.ReportedUserId}, {report.Reason}, {report.GameId}, {services.Clock.Seconds})
            """);
        return new();
    }
}
