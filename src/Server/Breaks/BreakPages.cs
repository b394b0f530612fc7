using System.Text.Json;
using Quillfern.Protocol.Breaks;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;
using Quillfern.Server.Http;

namespace Quillfern.Server.Breaks;

/// <summary>Where a player begins a break. It opens with the token of his game only: nobody sends another one away.</summary>
internal sealed class BreakPage(BreaksFeature breaks) : IPage
{
    public const string PATH = "/break.html";

    private const long DAY = 24 * 60 * 60;

    private static readonly (string Name, string Key, long Seconds)[] m_Lengths =
        [("1 day", "PAGE_BREAK_DAY", DAY), ("1 week", "PAGE_BREAK_WEEK", 7 * DAY), ("1 month", "PAGE_BREAK_MONTH", 30 * DAY), ("6 months", "PAGE_BREAK_HALF_YEAR", 182 * DAY)];

    public string Path => PATH;

    public Task<PageAnswer> Answer(GameLoop loop, PageCall call) => loop.Run(() =>
    {
        var words = call.Words;
        if (breaks.PlayerOf(call["key"]) is not (> 0 and var player)) return words.Page("PAGE_BREAK", $"<p>{words["PAGE_BREAK_FROM_GAME"]}</p>");
        if (call.IsPost && m_Lengths.FirstOrDefault(length => length.Name == call["length"]) is { Seconds: > 0 } chosen) breaks.Begin(player, chosen.Seconds);
        if (breaks.EndOf(player) is > 0 and var end)
            return words.Page("PAGE_ASLEEP", words["PAGE_ASLEEP_TEXT"].Replace("{[TIME]}", $"{DateTimeOffset.FromUnixTimeSeconds(end):yyyy-MM-dd, HH:mm} UTC", StringComparison.Ordinal));
        var lengths = string.Concat(m_Lengths.Select(length => $"<label><input type=\"radio\" name=\"length\" value=\"{length.Name}\" required> {words[length.Key]}</label>"));
        return words.Page("PAGE_BREAK", $"""
            <p>{words["PAGE_BREAK_TEXT"]}</p>
            <form method="post"><input type="hidden" name="key" value="{call["key"]}"><input type="hidden" name="lang" value="{words.Code}">{lengths}<button>{words["PAGE_BREAK_BEGIN"]}</button></form>
            """);
    });
}

/// <summary>Tells games whether their player takes a break.</summary>
internal sealed class StatusPage(BreaksFeature breaks) : IPage
{
    public const string PATH = "/break/status";

    public string Path => PATH;

    public Task<PageAnswer> Answer(GameLoop loop, PageCall call) => loop.Run(() =>
    {
        if (breaks.PlayerOf(TokenIn(call.Body)) is not (> 0 and var player)) return new PageAnswer("", Status: StatusCodes.Status401Unauthorized);
        var end = breaks.EndOf(player);
        return new PageAnswer(JsonText.Print(new BreakStatus { Status = end > 0 ? BreakStatus.BANNED : "", Until = end }.ToJson()), "application/json");
    });

    private static string TokenIn(string body)
    {
        try
        {
            return JsonText.Parse(body).Text("userDataToken");
        }
        catch (JsonException)
        {
            return "";
        }
    }
}
