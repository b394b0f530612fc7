using Quillfern.Protocol.Http;
using Quillfern.Protocol.Profiles;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Reports;

public sealed class ReportTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task Only_the_latest_report_about_a_player_is_kept_and_unknown_reasons_are_refused()
    {
        using var ada = await server.NewGuest();
        using var bo = await server.NewGuest();
        foreach (var reason in (string[])["SPAM", "HARASSMENT"]) await ada.Ask(new ReportUser { ReportedUserId = bo.Id, Reason = reason, GameId = "501" });
        Assert.NotEqual(0, (await ada.Ask(new ReportUser().Path, new() { ["reportedUserId"] = bo.Id, ["reason"] = "BORING", ["gameId"] = "" }))
            .Int("messageCode"));
        Assert.Equal(1, await Count($"SELECT count(*) FROM report WHERE account = {ada.Id}"));
        Assert.Equal(1, await Count($"SELECT count(*) FROM report WHERE account = {ada.Id} AND about = {bo.Id} AND reason = 'HARASSMENT' AND game = '501'"));

        Task<long> Count(FormattableString question) => server.Ask(game => game.Database.Number(question));
    }
}
