using System.Globalization;
using System.Net;
using System.Text;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Server.Community;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Leaderboards;

namespace Quillfern.Server.VillagePages;

/// <summary>The ten players who have won the most chips, and the ten best clubs of the week.</summary>
internal sealed class BestPage(Services services) : IPage
{
    public const string PATH = "/best.html";
    private const int MOST = 10;
    public string Path => PATH;

    public Task<PageAnswer> Answer(GameLoop loop, PageCall call) => loop.Run(() =>
    {
        var page = new StringBuilder();
        if (services.Get<LeaderboardsFeature>() is { } boards) page.Append(List(call.Words["CHIPS_WON"], boards.BestPlayers));
        if (services.Get<CommunityFeature>() is { } clubs) page.Append(List(call.Words["CLUBS"], clubs.BestClubs(0)));
        return call.Words.Page("PAGE_BEST", $"{page}");
    });

    private static string List(string title, Leaderboard board) => $"<h2>{title}</h2><ol>{string.Concat(
        board.Players.Where(static row => row.Score > 0).Take(MOST)
            .Select(static row => $"<li>{WebUtility.HtmlEncode(row.Name)}: {row.Score.ToString("n0", CultureInfo.InvariantCulture)}</li>"))}</ol>";
}
