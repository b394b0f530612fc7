using System.Text.Json;
using Quillfern.Protocol.Breaks;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;
using Quillfern.Server.Http;

namespace Quillfern.Server.Breaks;

/// <summary>
/// The page where players begin a break. It needs a token from the player's own game, so that nobody can begin a break for somebody else.
/// </summary>
internal sealed class BreakPage(BreaksFeature breaks) : IPage
{
    public const string PATH = "/break.html";

    private const string SURE = "yes";

    private static readonly (string Name, string Key, long Seconds)[] m_Lengths =
    [
        ("1 day", "PAGE_BREAK_DAY", SecondsIn.DAY),
        ("1 week", "PAGE_BREAK_WEEK", 7 * SecondsIn.DAY),
        ("1 month", "PAGE_BREAK_MONTH", 30 * SecondsIn.DAY),
        ("6 months", "PAGE_BREAK_HALF_YEAR", 182 * SecondsIn.DAY),
    ];

    public string Path => PATH;

    public Task<PageAnswer> Answer(GameLoop loop, PageCall call) => loop.Run(() =>
    {
        var words = call.Words;
        if (breaks.PlayerOf(call["key"]) is not (> 0 and var player)) return words.Page("PAGE_BREAK", $"<p>{words["PAGE_BREAK_FROM_GAME"]}</p>");
        var chosen = m_Lengths.FirstOrDefault(length => call.IsPost && length.Name == call["length"]);
        if (chosen.Seconds > 0 && call["sure"] == SURE) breaks.Begin(player, chosen.Seconds);
        if (breaks.EndOf(player) is > 0 and var end) return words.Page("PAGE_ASLEEP", words.WithTime("PAGE_ASLEEP_TEXT", end));
        var known = $"<input type=\"hidden\" name=\"key\" value=\"{call["key"]}\"><input type=\"hidden\" name=\"lang\" value=\"{words.Code}\">";
        // The page asks a second time, so that nobody is locked out for months by a wrong click.
        if (chosen.Seconds > 0)
            return words.Page("PAGE_BREAK", $"""
                {words.WithTime("PAGE_BREAK_SURE", breaks.Now + chosen.Seconds)}
                <form method="post">{known}<input type="hidden" name="length" value="{chosen.Name}">
                <button name="sure" value="{SURE}">{words["PAGE_BREAK_BEGIN"]}</button></form>
                <form method="post">{known}<button>{words["PAGE_BREAK_OTHER"]}</button></form>
                """);
        var lengths = string.Concat(
            m_Lengths.Select(length => $"<label><input type=\"radio\" name=\"length\" value=\"{length.Name}\" required> {words[length.Key]}</label>"));
        return words.Page("PAGE_BREAK", $"""
            <p>{words["PAGE_BREAK_TEXT"]}</p>
            <form method="post">{known}{lengths}<button>{words["PAGE_BREAK_BEGIN"]}</button></form>
            """);
    });
}

/// <summary>Tells games whether their player is taking a break.</summary>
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
            return HttpRecord.Read<BreakQuestion>(JsonText.Parse(body)).Token;
        }
        catch (JsonException)
        {
            return "";
        }
    }
}
