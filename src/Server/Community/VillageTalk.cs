using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Items;
using Quillfern.Server.Chat;
using Quillfern.Server.Core;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Community;

/// <summary>
/// What villagers write in their clubs: up to three lines a day, and greetings for new players. Times and contents are computed from the
/// day. So nothing has to run while nobody is connected, and players who come back find the lines that they have missed.
/// </summary>
internal sealed class VillageTalk(Services services, Clubs clubs, ClubTalk talk, Membership membership)
{
    public const string STORAGE = "CREATE TABLE club_heard (club INTEGER PRIMARY KEY, until INTEGER NOT NULL) STRICT";

    private const int LINES_A_DAY = 3;

    /// <summary>Villagers wish a good night only from the first of these hours to the second.</summary>
    private const int EVENING = 21, MORNING = 4;
    private const string GOOD_NIGHT = "SAY_GOOD_NIGHT";

    /// <summary>Each line has its own part of the day, which is this long in seconds. So two lines never come too close together.</summary>
    private const long PART = SecondsIn.DAY / LINES_A_DAY;

    /// <summary>Lines older than this, in seconds, are never added.</summary>
    private const long LONGEST = 4 * SecondsIn.DAY;

    /// <summary>The shortest time between two lines of the club's villagers, in seconds.</summary>
    private const int BETWEEN_LINES = 2 * 60;
    private static readonly TimeSpan m_Pause = TimeSpan.FromMinutes(2);

    /// <summary>When each club last greeted somebody, in server seconds.</summary>
    private readonly Dictionary<int, long> m_Greeted = [];

    public void Begin()
    {
        membership.Entered += (club, newcomer) =>
        {
            if (Villager.Find(newcomer) is null) GameLoop.Start(() => Greet(club, newcomer));
        };
        GameLoop.Every(services.Clock, m_Pause, () => services.Database.Atomically(() =>
        {
            var present = clubs.Social.Line.Players.Select(player => clubs.Store.MateOf(player)?.Club ?? 0);
            foreach (var club in present.Distinct().Where(static club => club > 0).ToArray()) CatchUp(club);
        }));
    }

    /// <summary>
    /// Lets a villager who is in the village greet the new member after 5 to 15 seconds. If another villager has just written something,
    /// the greeting comes a little later.
    /// </summary>
    private async Task Greet(int club, int newcomer)
    {
        var pause = Random.Shared.Next(5, 16);
        do await services.Clock.Wait(TimeSpan.FromSeconds(pause));
        while ((pause = SecondsOfNoise(club)) > 0);
        Villager[] here = [.. clubs.MembersOf(club).Select(Villager.Find).OfType<Villager>().Where(services.Floor.Village.IsHere)];
        if (here.Length == 0 || clubs.Store.MateOf(newcomer)?.Club != club
            || services.Get<ChatFeature>()?.Rules.SmallTalk(Random.Shared, static item => item.HasTag(ItemTags.HELLO)) is not { } hello) return;
        m_Greeted[club] = services.Clock.Seconds;
        (hello.Sender, hello.Timestamp) = (Random.Shared.GetItems(here, 1)[0].Id, services.Clock.Seconds);
        services.Database.Atomically(() => talk.Say(club, hello));
    }

    /// <summary>
    /// Returns for how many more seconds nobody may be greeted, since a villager has just written a line; 0 or less if the wait is over.
    /// </summary>
    private int SecondsOfNoise(int club)
    {
        var last = talk.Of(club).FindLast(static line =>
            line.Type is MessageType.ShortText or MessageType.Emoticon or MessageType.GoodHandWon && Villager.Find((int)line.Sender) is not null);
        return last is null ? 0 : (int)(services.Clock.Due(last.Timestamp, BETWEEN_LINES) - services.Clock.Seconds);
    }

    /// <summary>Adds the lines that villagers have written since the last call.</summary>
    public void CatchUp(int club)
    {
        var now = services.Clock.Seconds;
        var heard = services.Database.Number($"SELECT until FROM club_heard WHERE club = {club}");
        services.Database.Execute($"INSERT OR REPLACE INTO club_heard (club, until) VALUES ({club}, {now})");
        // The clock has been set back since the last call, so the lines up to the present time exist already.
        if (heard > now) return;
        var since = Math.Max(heard, now - LONGEST);
        Villager[] villagers = [.. clubs.MembersOf(club).Select(Villager.Find).OfType<Villager>()];
        if (villagers.Length == 0) return;
        var lines = new List<(long At, Random Chance)>();
        for (var day = since / SecondsIn.DAY; day <= now / SecondsIn.DAY; day++)
            for (var i = 0; i < LINES_A_DAY; i++)
            {
                var chance = new Random((int)(club * 7919 + day * LINES_A_DAY + i));
                lines.Add((day * SecondsIn.DAY + i * PART + chance.NextInt64(PART - BETWEEN_LINES), chance));
            }
        // If the clock was set back earlier, the lines of the next hours or days exist already, too.
        var known = talk.Of(club).Select(static line => line.Timestamp).ToHashSet();
        foreach (var (at, chance) in lines.Where(line => line.At > since && line.At <= now && !known.Contains(line.At)
            && Math.Abs(line.At - m_Greeted.GetValueOrDefault(club)) >= BETWEEN_LINES))
            Say(club, villagers[chance.Next(villagers.Length)], at, chance);
    }

    private void Say(int club, Villager who, long at, Random chance)
    {
        if (chance.Next(3) == 0)
        {
            string[] hands = ["fullhouse", "quads", "straightflush"];
            talk.Say(club, new("", MessageType.GoodHandWon)
            {
                Sender = who.Id,
                Timestamp = at,
                Args =
                {
                    [TalkArguments.SENDER] = who.Name,
                    [TalkArguments.HAND] = hands[Math.Min(2, (int)(chance.NextDouble() * chance.NextDouble() * 3.2))],
                    [TalkArguments.CHIPS] = $"{100L * who.Level * who.Level * chance.Next(20, 90):n0}",
                    [TalkArguments.TABLE] = services.Floor.Catalogue.Find(who.SaloonId)?.LanguageKey ?? "",
                },
            });
            return;
        }
        var isNight = IsNight(club, at);
        if (services.Get<ChatFeature>()?.Rules.SmallTalk(chance, item => isNight || item.LanguageKeyName != GOOD_NIGHT) is not { } said) return;
        (said.Sender, said.Timestamp) = (who.Id, at);
        talk.Say(club, said);
    }

    /// <summary>Whether it is late in the evening or at night for all players in the club.</summary>
    private bool IsNight(int club, long at) => clubs.MembersOf(club).Where(static member => Villager.Find(member) is null)
        .All(player => services.Days.HourAt(player, at) is >= EVENING or < MORNING);
}
