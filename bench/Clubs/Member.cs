using System.Collections.Concurrent;
using System.Diagnostics;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Tables;
using Quillfern.Shared.Players;

namespace Quillfern.Clubs;

/// <summary>A club member who sends and receives chat lines at the same time.</summary>
internal sealed class Member(SocialPlayer line, int number) : IDisposable
{
    /// <summary>The timestamp at which each chat line was sent, by the line's text.</summary>
    private static readonly ConcurrentDictionary<string, long> m_Said = [];

    public int Number => number;
    public List<string> Said { get; } = [];
    public List<string> Heard { get; } = [];

    /// <summary>Milliseconds that each chat line needed to reach this member.</summary>
    public List<double> Times { get; } = [];

    public static async Task<Member> Come(ServerProcess server, int number)
    {
        var player = server.NewPlayer();
        await player.LogIn();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":5,"gold":100}""");
        var line = new SocialPlayer(server.Address, player);
        await line.Join();
        return new(line, number);
    }

    public async Task<int> Found()
    {
        await line.Ask(CommunityCommands.CREATE,
            new CommunityPlan { Name = "Talkers", Description = "All at once.", MinimumLevel = 5, LocationId = 1, Badge = new(1, 21, 46, 61) });
        return (await line.Wait<CommunityCreateData>(CommunityCommands.CREATED)).CommunityId;
    }

    public async Task Join(int club)
    {
        await line.Ask(CommunityCommands.JOIN, new CommunityRequest { CommunityId = club });
        if (!(await line.Wait<CommunityBaseData>(CommunityCommands.JOINED)).IsDone) throw new InvalidOperationException("The club stays shut.");
    }

    public async Task Talk(int lines, TimeSpan time)
    {
        for (var i = 0; i < lines; i++)
        {
            await Task.Delay(time / lines * Random.Shared.NextDouble());
            var words = $"{number} says line {i}";
            Said.Add(words);
            m_Said[words] = Stopwatch.GetTimestamp();
            var rest = Task.Delay(time / lines / 2);
            await line.Ask(CommunityCommands.SAY, new SpokenMessage { Message = new(words, MessageType.Free) });
            await rest;
            // Members who are silent for long would be disconnected.
            await line.Ask(TableRequest.PING_PONG, new PingRequest());
        }
    }

    /// <summary>
    /// Waits until this member has received so many chat lines. The club's own messages, such as who has joined, don't count.
    /// </summary>
    public async Task Hear(int lines)
    {
        while (Heard.Count < lines)
        {
            if ((await line.Wait<ClubMessage>(CommunityCommands.SAID)).Message is not { Type: MessageType.Free } message) continue;
            Heard.Add(message.Value);
            Times.Add(Stopwatch.GetElapsedTime(m_Said[message.Value]).TotalMilliseconds);
        }
    }

    public async Task<IEnumerable<string>> Kept(int club)
    {
        await line.Ask(CommunityCommands.JOIN_ROOM, new CommunityRequest { CommunityId = club });
        return (await line.Wait<CommunityInitData>(CommunityCommands.INIT)).Messages.Select(static message => message.Value);
    }

    public void Dispose()
    {
        line.Player.Dispose();
        line.Dispose();
    }
}
