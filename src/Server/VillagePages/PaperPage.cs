using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.News;

namespace Quillfern.Server.VillagePages;

/// <summary>The articles about today's events and, below them, the house rules.</summary>
internal sealed class PaperPage(Services services) : IPage
{
    public const string PATH = "/paper.html";
    public string Path => PATH;

    public Task<PageAnswer> Answer(GameLoop loop, PageCall call) => loop.Run(() =>
    {
        var words = call.Words;
        var events = services.Get<NewsFeature>()?.Events ?? [];
        var keys = events.Where(kind => services.Schedule.Now(kind.Kind) is not null).Select(static kind => kind.Key).Append("HOUSE_RULES");
        return words.Page("NEWS_PAPER", string.Concat(keys.Select(key => $"<h2>{words[$"NEWS_{key}_TITLE"]}</h2><p>{words[$"NEWS_{key}_BODY"]}</p>")));
    });
}
