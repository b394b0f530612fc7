using Quillfern.Protocol.Missions;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Missions;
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
        var news = from kind in services.Get<NewsFeature>()?.Events ?? []
                   from one in services.Schedule.Of(kind.Kind)
                   select (one.Start, one.End, Title: $"NEWS_{kind.Key}");
        var manias = from one in services.Schedule.Of(MissionTypes.MANIA)
                     select (one.Start, one.End, Title: $"MANIA_{EventPlans.ManiaOf(one.Number).Game!.Title}");
        var events = from one in news.Concat(manias)
                     orderby one.Start
                     select $"<h2>{words[one.Title]}</h2><p>{words.WithTime("PAGE_FROM", one.Start)}<br>{words.WithTime("PAGE_UNTIL", one.End)}</p>";
        return words.Page("PAGE_WEEK", string.Concat(events) is { Length: > 0 } list ? list : $"<p>{words["PAGE_QUIET"]}</p>");
    });
}
