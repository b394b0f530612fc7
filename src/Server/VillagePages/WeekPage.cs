using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.News;

namespace Quillfern.Server.VillagePages;

/// <summary>Lists the events that are taking place or begin within seven days.</summary>
internal sealed class WeekPage(Services services) : IPage
{
    public const string PATH = "/week.html";
    public string Path => PATH;

    public Task<PageAnswer> Answer(GameLoop loop, PageCall call) => loop.Run(() =>
    {
        var words = call.Words;
        var events = from kind in services.Get<NewsFeature>()?.Events ?? []
                     from one in services.Schedule.Of(kind.Kind)
                     orderby one.Start
                     select $"<h2>{words[$"NEWS_{kind.Key}"]}</h2><p>{words.WithTime("PAGE_FROM", one.Start)}<br>{words.WithTime("PAGE_UNTIL", one.End)}</p>";
        return words.Page("PAGE_WEEK", string.Concat(events) is { Length: > 0 } list ? list : $"<p>{words["PAGE_QUIET"]}</p>");
    });
}
