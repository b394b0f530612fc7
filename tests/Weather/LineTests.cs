/*
 * Checks how a signed-in game sends requests and copes with odd replies, by comparing what the
 * relay recorded, what was logged and what the game then holds or shows. The constructor starts
 * the game and signs in before each test. A test then usually sets the server's behaviour with
 * Server.Switch, sends requests through Client or lets the game send its own, and waits with Until
 * or Answer. Pauses are measured in Stage.Time.Real, whereas WorstFrame takes the stopwatch,
 * because it judges the cost of the work itself.
 */
using System.Diagnostics;
using System.Text;
using System.Text.Json.Nodes;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.News;
using Quillfern.Protocol.Promotions;
using Quillfern.Shared.Storms;

namespace Quillfern.Weather.Tests;

/// <summary>Tests how commands are sent, as a listener on the connection sees them.</summary>
public sealed class LineTests : RelayedGame
{
    private const string HEARTBEAT = "heartbeat/heartbeat";

    /// <summary>Requests that wait for no others, at least at the start.</summary>
    private static readonly string[] m_Overtaking = [HEARTBEAT, new CatchUp().Path, new GetAnnouncements().Path, new GetCurrentPromotions().Path];

    public LineTests()
    {
        StartGame();
        SignIn();
    }

    /// <summary>
    /// Looked up at each use, so no test holds on to an instance from before a restart.
    /// </summary>
    private static ExternalCommunicationManager Client => ExternalCommunicationManager.Instance;

    [Fact]
    public void Ten_quick_requests_are_sent_one_after_the_other_with_consecutive_numbers()
    {
        // Quotes, a backslash, a double space and characters beyond ASCII make the checksum below
        // depend on exact escaping and encoding.
        var replies = Enumerable.Range(0, 10)
            .Select(static _ => Client.Call("user/get-friend-list", new JsonObject { ["nickname"] = "Jörg  \"the\" \\ Bär 🦔" }));
        // ToArray runs the lazy query, so all ten calls are made before the first wait.
        Assert.All(Answer(Task.WhenAll(replies.ToArray())), static reply => Assert.Equal(ReplyKind.Result, reply.Kind));

        // Purchases use another path.
        var posts = Relay.Posts.Where(static post => post.Path.StartsWith("/api/", StringComparison.Ordinal)).ToArray();
        Assert.All(posts, static post => Assert.True(Checksum.Holds(post.Data), post.Data));
        // Requests from the sign-in count too, hence the range starts at 1. Numbers are sorted
        // first because overtaking requests may arrive out of turn; 1, 2, 4 or 1, 2, 2 would still
        // fail.
        Assert.Equal(Enumerable.Range(1, posts.Length), posts.Select(static post => JsonText.Parse(post.Data).Int("cmdId")).Order());
        var ordinary = posts.Where(static post => !m_Overtaking.Any(post.Path.Contains)).OrderBy(static post => post.Sent).ToArray();
        // Pairs each request with its successor, which may leave at the earliest when the one
        // before it is answered.
        Assert.All(ordinary.Zip(ordinary.Skip(1)), static pair => Assert.True(pair.First.Answered <= pair.Second.Sent, pair.Second.Path));
    }

    [Fact]
    public void A_broken_result_between_two_good_ones_harms_neither_them_nor_the_next_request()
    {
        // One reply carries all three results, and only the first request gets it. The middle one
        // has arrays where a code and a number of chips belong.
        Server.Switch("""
            {"switch":"answer","path":"user/get-friend-list","times":1,
             "results":[{"cmd":"One","bank":{"chips":11,"number":1001}},{"cmd":"Error","messageCode":[],"bank":{"chips":[]}},{"cmd":"Three","bank":{"chips":33,"number":1002}}]}
            """);
        var balances = new List<long>();
        UserEvents.OnChipsChanged.Add(balances.Add);
        // The handler throws as well, so the third result must survive both bad data and a failing
        // listener.
        ExternalCommunicationEvents.OnErrorReceived.Add(Break);
        var reply = Client.Call("user/get-friend-list");
        var next = Client.Call("user/get-friend-list");
        Assert.Equal((ReplyKind.Refused, ReplyKind.Result), (Answer(reply).Kind, Answer(next).Kind));
        ExternalCommunicationEvents.OnErrorReceived.Remove(Break);
        UserEvents.OnChipsChanged.Remove(balances.Add);
        Assert.Equal([11, 33], balances);
        Expect(errors: 1);

        static void Break(ErrorMessageObject error) => throw new InvalidOperationException("This one is broken.");
    }

    /// <summary>
    /// The limit is the seconds one attempt may take, and the pauses are those expected between
    /// attempts. With pauses 3 and 5 there are three requests and three misses before the restart
    /// is offered.
    /// </summary>
    [Theory]
    [InlineData("""{"switch":"hold","path":"item/get-items"}""", 2, 3, 5)]
    [InlineData("""{"switch":"break","path":"item/get-items","how":"json"}""", 60, 2, 7, 9, 11, 13)]
    public void A_request_without_an_answer_is_repeated_after_growing_pauses_until_a_restart_is_offered(string fault, int limit, params int[] pauses)
    {
        const string ITEMS = "item/get-items";
        var before = Relay.Posts.Count;
        var (asked, missed) = (new List<double>(), new List<double>());
        Server.Switch(fault);
        Client.Call(ITEMS, [], static result => result.Text("cmd"), limit: TimeSpan.FromSeconds(limit));
        Until(IsOffered, "the restart", 60);
        Assert.Equal((pauses.Length + 1, pauses.Length + 1), (asked.Count, missed.Count));
        // A request may be due between two frames.
        Assert.All(pauses.Select((pause, i) => asked[i + 1] - missed[i] - pause), static more => Assert.InRange(more, 0, 0.05));

        // The fault has to end before the click, or the restarted game would meet it again.
        Server.Switch("""{"switch":"reset"}""");
        Click("RestartButton");
        UntilLobby();

        // Besides answering Until, each call notes the time of a new request or miss. It adds at
        // most one of each, so the times are only as exact as the polling is frequent.
        bool IsOffered()
        {
            if (Relay.Posts.Skip(before).Count(static post => post.Path.Contains(ITEMS)) > asked.Count) asked.Add(Stage.Time.Real);
            if (Said.Count(static line => line.Contains($"{ITEMS} brought no valid reply")) > missed.Count) missed.Add(Stage.Time.Real);
            return Reachable("RestartButton") is not null;
        }
    }

    [Fact]
    public void Empty_heartbeats_are_reported_after_four_seconds_and_restart_the_game_after_ten()
    {
        Server.Switch($$"""{"switch":"answer","path":"{{HEARTBEAT}}","results":[]}""");
        Until(static () => Client.IsTokenExpired, "a heartbeat", 240);
        // Both spans below count from here, so the ten seconds include the first four.
        var asked = Stage.Time.Real;
        Until(static () => PopupManager.Instance.IsPopupOpen<ReconnectingPopup>(), "the news", 20);
        Assert.InRange(Stage.Time.Real - asked, 4, 4.1);
        Until(static () => User.UserID < 0, "the restart", 60);
        Assert.InRange(Stage.Time.Real - asked, 10, 10.1);
        UntilLobby();
    }

    [Fact]
    public void A_large_reply_costs_no_frame_more_than_four_milliseconds()
    {
        var friends = string.Join(',', Enumerable.Range(0, 8600).Select(static i => $$$"""
            {"userId":{{{i}}},"nickname":"Friend {{{i}}}","isOnline":false,"chips":{{{i * 1000}}},"level":{{{i}}}}
            """));
        Server.Switch($$$"""{"switch":"answer","path":"user/get-friend-list","set":{"/friendList":[{{{friends}}}]}}""");
        // Makes sure that the whole list arrives before its cost is measured.
        Assert.Equal(8600, Answer(Client.Ask(new GetFriendList())).Value?.FriendsList.Count);
        // Other programs may hold up a frame now and then, but not every time.
        Assert.Contains(Enumerable.Range(0, 20), _ => WorstFrame(Client.Ask(new GetFriendList())) <= 4);
    }

    [Fact]
    public void More_chips_than_a_double_can_hold_arrive_to_the_last_one()
    {
        // This is 2^53 + 1, which a double would round to an even neighbour, so a detour through
        // one would change the last digit.
        Server.Switch("""{"switch":"account","userId":1001,"chips":9007199254740993}""");
        StartGame();
        UntilLobby();
        Assert.Equal(9_007_199_254_740_993, Wallet.Instance.Chips);
        // The counter cuts off instead of rounding, as 9007.199 would otherwise become 9007.2.
        Until(() => Shows("9007.1t"), "as much as the counter has room for", 5);
    }

    [Fact]
    public void Game_and_server_write_no_secret_to_disk_or_log()
    {
        Client.Call("nobody/knows-this");
        Until(() => Relay.Posts.Last().Path.Contains("nobody"), "the request", 5);
        var sent = Relay.Posts.Select(static post => JsonText.Parse(post.Data)).ToArray();
        string[] secrets = [.. sent.Select(static data => data.Text("token")).Concat(sent.Select(static data => data.Text("providerToken")))
            .Where(static text => text.Length > 0).Distinct()];
        // Without this count, a renamed field would leave nothing to search for and the test would
        // pass.
        Assert.Equal(2, secrets.Length);
        // Sounds may still be in the making.
        var written = Directory.GetFiles(Host.DataFolder, "*", SearchOption.AllDirectories).Concat(Directory.GetFiles(Server.Folder))
            .Where(static file => !file.EndsWith("identity.json", StringComparison.Ordinal) && !file.Contains("/sounds/", StringComparison.Ordinal))
            .Select(ReadShared).Append(string.Join('\n', Said));
        Assert.All(written, text => Assert.DoesNotContain(secrets, text.Contains));

        static string ReadShared(string file)
        {
            // Sharing for writing lets files be read that are still open elsewhere, and Latin1
            // turns every byte into a character, so binary files can be searched too.
            using var text = new StreamReader(new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite), Encoding.Latin1);
            return text.ReadToEnd();
        }
    }

    private T Answer<T>(Task<T> asked)
    {
        // Result is read only after completion, since blocking on it earlier would keep this
        // thread from moving the game on.
        Until(() => asked.IsCompleted, "an answer", 10);
        return asked.Result;
    }

    private double WorstFrame(Task reply)
    {
        var worst = 0.0;
        while (!reply.IsCompleted)
        {
            // Waiting for other threads happens here, before the stopwatch starts, so only the
            // step itself counts.
            Clock.PassFrame();
            var began = Stopwatch.GetTimestamp();
            Stage.Step();
            worst = Math.Max(worst, Stopwatch.GetElapsedTime(began).TotalMilliseconds);
        }
        return worst;
    }
}
