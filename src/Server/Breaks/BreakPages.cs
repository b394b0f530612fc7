using System.Globalization;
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

    private static readonly (string Name, long Seconds)[] m_Lengths =
        [("1 day", DAY), ("1 week", 7 * DAY), ("1 month", 30 * DAY), ("6 months", 182 * DAY)];

    public string Path => PATH;

    public Task<PageAnswer> Answer(GameLoop loop, PageCall call) => loop.Run(() =>
    {
        if (breaks.PlayerOf(call["key"]) is not (> 0 and var player)) return PageAnswer.Page("Take a break", "<p>Please open this page from the settings of the game.</p>");
        if (call.IsPost && m_Lengths.FirstOrDefault(length => length.Name == call["length"]) is { Seconds: > 0 } chosen) breaks.Begin(player, chosen.Seconds);
        if (breaks.EndOf(player) is > 0 and var end)
            return PageAnswer.Page("Quillfern sleeps", $"""
                <p>Your break lasts until {DateTimeOffset.FromUnixTimeSeconds(end).ToString("d MMMM yyyy, HH:mm", CultureInfo.InvariantCulture)} UTC. Your chips, friends and club wait for you. Sleep well.</p>
                <p>Does playing weigh on you? Talk to somebody you trust, or to an advice centre near you: they have helped many others.</p>
                """);
        var lengths = string.Concat(m_Lengths.Select(static length => $"<label><input type=\"radio\" name=\"length\" value=\"{length.Name}\" required> {length.Name}</label>"));
        return PageAnswer.Page("Take a break", $"""
            <p>For how long shall the lamps stay out? While the break lasts you can't play, and nobody can shorten it.</p>
            <form method="post"><input type="hidden" name="key" value="{call["key"]}">{lengths}<button>Begin the break</button></form>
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
