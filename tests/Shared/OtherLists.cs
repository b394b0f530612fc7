using System.Collections.Concurrent;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.LuckyDice;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Shared;

/// <summary>
/// Makes lists longer or shorter than this server's own, as another server may send them. Only the answers change: what they have added is
/// visible, but the server refuses to sell or open it.
/// </summary>
public sealed class OtherLists
{
    private const string ANY = "*", TABLES = "GetRegionData/regionList/*/areas/*/areaLocations", NUMBERS = "uid saloonId worldTemplateId displayIndex";

    /// <summary>A list that changes its length.</summary>
    /// <param name="Path">The name of the answer, and the keys that lead to the list.</param>
    /// <param name="Counted">The members that go on counting in additional elements. All others are those of the last element.</param>
    /// <param name="Of">A regular expression for the text of those elements that count. All others stay as they are.</param>
    private sealed record Length(string Path, int Longer, int Shorter, string Counted = "", string Of = "");

    /// <summary>A member that has another value, as JSON. Null leaves it as it is.</summary>
    private sealed record Value(string Path, string? Longer, string? Shorter = null);

    private static readonly Length[] m_Lengths =
    [
        new(TABLES, 15, 1, $"{NUMBERS} smallBlind bigBlind minBuyInValue maxBuyInValue", "\"saloonId\":100[1-9]"),
        new(TABLES, 6, 1, NUMBERS, "\"saloonId\":400"),
        new(TABLES, 9, 1, NUMBERS, "\"saloonId\":200"),
        new($"{TABLES}/*/template/blackjackLevels", 7, 1, "value"),
        new($"{TABLES}/*/template/spinAndPlaySubConfig", 7, 1, "buyin"),
        new("GetTeamChallengeInfo/challenge/levels", 8, 1, "level target"),
        new("GetTeamChallengeInfo/challenge/tiers/*/achievementData/levels", 8, 1, "level target previousLevelTarget"),
        new("GetTeamChallengeInfo/challenge/tiers", 8, 1, "target achievementId"),
        new("DailyMissionGetList/missions", 14, 1, "missionId displayOrder"),
        new("DailyMissionGetList/achievements/*/levels", 5, 1, "level target previousLevelTarget"),
        new("WeeklyMissionGetList/missions", 12, 1, "missionId displayOrder"),
        new("WeeklyMissionGetList/achievements/*/levels", 5, 1, "level target previousLevelTarget"),
        new("MissionGetList/missions", 15, 1, "missionId displayOrder"),
        new("GetGameEvents/gameEvents/blitzEvent/*/missions", 14, 1, "missionId displayOrder"),
        new("GetGameEvents/gameEvents/blitzEvent/*/achievement/levels", 6, 1, "level target previousLevelTarget"),
        new("GetGameData/packageList", 13, 1, "packageId sku", "chipspack"),
        new("GetGameData/packageList", 13, 1, "packageId sku", "halvestramoney"),
        new("GetGameData/packageList", 8, 3, "packageId sku", "paidroll220"),
        new("GetGameData/boardwalkPaidRollShop", 8, 1, "packageId", "\"packageId\":220"),
        new("GetGameData/boardwalkLocalisations", 6, 1, "localisationId"),
        new("GetGameData/scratchCardShop/shopItems", 8, 1, "orderIndex"),
        new("GetGameData/levelList/*/rewardList", 4, 1),
        new("PaidRollConfigList/configList/*/tileMultiplierValues", 4, 1),
        new("GetBonusSpinInfo/spinningWheel/config/slices", 16, 4, "index"),
        new("GetSpinningWheelConfigs/configList/*/slices", 16, 4, "index"),
        new("GiftCalendarInfo/calendar/events", 28, 5, "giftCalendarEventId startTime endTime"),
        new("GiftCalendarInfo/calendar/rewards", 6, 1),
        new("GetCurrentPromotions/promotions/*/rollingOfferTiles", 14, 1, "id index"),
        new("GetCurrentPromotions/promotions/*/bonusMeter/bonusMeterTargets", 4, 1, "bonusMeterTargetId index target"),
        new("GetList/data", 20, 1, "announcementId"),
        new("GetNotifications/notifications", 20, 1, "notificationId"),
        new("GetFriendList/friendList", 30, 1, "userId"),
        new("GetBadgeParts/patterns", 20, 1, "badgePartId"),
        new("GetBadgeParts/tokens", 30, 1, "badgePartId"),
        new("TeamGetConfig/locations", 20, 1, "team_location_id"),
        new("TeamSearch/teams", 30, 1, "teamId"),
        new("GetConfig/config/bettingOptions", 12, 1),
        new("GetConfig/config/difficulties", 5, 1, "towerGameDifficultyId difficultyIndex"),
        new($"{BlackjackCommands.ON_ASK_BET}/bets", 7, 1),
        new($"{LuckyDiceCommands.INIT}/betOptions", 9, 1),
        new($"{LuckyDiceCommands.INIT}/autoplayOptions", 7, 1),
    ];

    private static readonly Value[] m_Values =
    [
        new($"{TABLES}/*/template/prizeDistribution", "[25000000,15000000,12500000]"),
        // The week's club has the seventh of eight sizes.
        new("GetTeamChallengeInfo/challenge/progress", "90000"),
        new("DailyMissionGetList/missions/*/rewards", """[{"type":"chips","value":5000,"amount":1},{"type":"activity_points","value":20,"amount":1}]"""),
        // All chests of the day and the week are earned. Both answers contain those of the week.
        new("DailyMissionGetList/achievements/*/progress", "2000"),
        new("WeeklyMissionGetList/achievements/*/progress", "2000"),
        new("WeeklyMissionGetList/missions/*/rewards", """[{"type":"chips","value":50000,"amount":1},{"type":"activity_points","value":40,"amount":1}]"""),
        new("GetGameEvents/gameEvents/blitzEvent/*/missions/*/templateIds", "[505,506,507,508]", "[501]"),
        new("PaidRollConfigList/configList/*/tileMultiplierValues/*/multiplier", "12500", "1"),
        new("GetGameData/boardwalkConfig/jackpotRollNum", "10", "4"),
        new("GetGameData/boardwalkPrestigeRewardsConfig/*/levels", Checkpoints(5, 15, 25, 35, 45, 55, 65, 75, 90), Checkpoints(60)),
        new("GetCurrentPromotions/promotions/*/rollingOfferTiles/*/rewards", Prizes(5)),
        new("GetItems/itemList/*/chestRewards", Prizes(6), Prizes(1)),
        new("GetConfig/config/difficulties/*/tilesPerRow", "6", "2"),
        new("GetConfig/config/difficulties/*/safeTilesPerRow", null, "1"),
        new("GetConfig/config/difficulties/*/totalRows", "14", "3"),
        new("GetConfig/config/difficulties/*/multipliers", "[1.2,1.5,2,2.5,3,4,5,7,10,15,25,50,100,250]", "[1.5,2,3]"),
    ];

    private readonly bool m_IsLonger;
    private readonly ConcurrentDictionary<string, bool> m_Sent = [];

    /// <summary>Changes all answers that the server sends from now on. Call it before the log-in.</summary>
    /// <param name="isLonger">Whether the lists are longer than usual, or shorter.</param>
    public OtherLists(ServerInProcess server, bool isLonger)
    {
        m_IsLonger = isLonger;
        server.Faults.EditResult = answer => Change(answer, (string)answer["cmd"]!);
        server.Faults.EditMessage = Change;
        if (!isLonger) return;
        foreach (var (table, seats) in new[] { (4001, 6), (4002, 7) }) server.Switch($$"""{"switch":"table","saloonId":{{table}},"seatCount":{{seats}}}""");
        foreach (var game in (string[])["CASH_GAME", "SIT_N_GO", "BLACKJACK"])
            foreach (var kind in (string[])["blitzEvent", "mania"])
                server.Switch($$"""{"switch":"event","kind":"{{kind}}","startsIn":0,"seconds":360000,"themeColor":"pink","game":"{{game}}","beside":true}""");
    }

    /// <summary>The paths of all lists and values that the server hasn't sent yet. If one of them stays here, its path is wrong.</summary>
    public IEnumerable<string> Missing => m_Lengths.Select(static list => list.Path).Concat(m_Values.Select(static value => value.Path)).Except(m_Sent.Keys);

    /// <summary>Changes the lists of a message over sockets, which hold whole numbers. The message itself may go to others, too.</summary>
    private SocketObject Change(string command, SocketObject payload)
    {
        var changed = new SocketObject();
        foreach (var (key, value) in payload) changed[key] = value;
        foreach (var list in m_Lengths.Where(list => IsIn(list.Path, command)))
        {
            var key = list.Path[(command.Length + 1)..];
            var usual = payload[key].Get<SocketArray>();
            var isLong = usual.Any(static one => one.Type == WireType.Long);
            JsonArray numbers = [.. usual.Select(one => JsonValue.Create(isLong ? one.Get<long>() : one.Get<int>()))];
            Resize(numbers, list);
            m_Sent[list.Path] = true;
            changed[key] = SocketArray.Of(numbers, one => isLong ? (long)one! : (int)(long)one!);
        }
        return changed;
    }

    private void Change(JsonObject answer, string name)
    {
        foreach (var list in m_Lengths.Where(list => IsIn(list.Path, name)))
            foreach (var found in Find(answer, list.Path.Split('/')[1..]).OfType<JsonArray>().ToArray())
            {
                Resize(found, list);
                m_Sent[list.Path] = true;
            }
        foreach (var value in m_Values.Where(value => IsIn(value.Path, name)))
        {
            var steps = value.Path.Split('/');
            foreach (var holder in Find(answer, steps[1..^1]).OfType<JsonObject>())
            {
                if (holder[steps[^1]] is null or JsonArray { Count: 0 }) continue;
                m_Sent[value.Path] = true;
                if ((m_IsLonger ? value.Longer : value.Shorter) is { } other) holder[steps[^1]] = JsonNode.Parse(other);
            }
        }
    }

    private void Resize(JsonArray list, Length length)
    {
        var counted = length.Counted.Split(' ');
        var own = list.Where(one => one is not null && Regex.IsMatch(one.ToJsonString(), length.Of)).Select(static one => one!).ToList();
        if (own.Count == 0) return;
        if (!m_IsLonger)
            foreach (var one in own.Skip(length.Shorter)) list.Remove(one);
        else
            while (own.Count < length.Longer)
            {
                var (before, last) = (own.Count > 1 ? own[^2] : null, own[^1]);
                var next = last is JsonValue ? Count(last, before) : last.DeepClone();
                GoOn(next, before, counted);
                list.Insert(list.IndexOf(last) + 1, next);
                own.Add(next);
            }
    }

    /// <summary>Lets the counted members of a copy go on, also those of the records in it.</summary>
    private static void GoOn(JsonNode? copy, JsonNode? before, string[] counted)
    {
        if (copy is JsonArray list)
            for (var i = 0; i < list.Count; i++) GoOn(list[i], (before as JsonArray)?.ElementAtOrDefault(i), counted);
        else if (copy is JsonObject record)
            foreach (var (key, value) in record.ToArray())
                if (value is JsonValue && counted.Contains(key)) record[key] = Count(value, before?[key]);
                else GoOn(value, before?[key], counted);
    }

    /// <summary>Returns the value that follows in a series. Texts end in a number that goes on.</summary>
    private static JsonNode Count(JsonNode last, JsonNode? before)
    {
        if (last.GetValueKind() == JsonValueKind.Number) return (long)last + Math.Max(1, (long)last - (before is null ? 0 : (long)before));
        var text = (string)last!;
        var word = text.TrimEnd([.. "0123456789"]);
        return word + (long.Parse(text[word.Length..]) + 1).ToString(new string('0', text.Length - word.Length));
    }

    private static IEnumerable<JsonNode> Find(JsonNode? node, ReadOnlySpan<string> steps)
    {
        if (node is null) return [];
        if (steps.IsEmpty) return [node];
        if (steps[0] != ANY) return Find(node is JsonObject record ? record[steps[0]] : null, steps[1..]);
        var found = new List<JsonNode>();
        foreach (var one in node.AsArray()) found.AddRange(Find(one, steps[1..]));
        return found;
    }

    private static bool IsIn(string path, string name) => path.StartsWith($"{name}/", StringComparison.Ordinal);

    private static string Checkpoints(params int[] levels) => new JsonObject(levels.Select(static level => KeyValuePair.Create($"{level}",
        JsonNode.Parse($$"""{"boardwalkPrestigeConfigId":{{900 + level}},"rewards":[{"type":"item","value":3002,"amount":1}]}""")))).ToJsonString();

    /// <summary>Returns so many kinds of goods.</summary>
    private static string Prizes(int kinds) => $"[{string.Join(',', new[] { ("chips", 20000), ("gold", 20), ("item", 3301), ("item", 3002), ("item", 3101), ("item", 3201) }
        .Take(kinds).Select(static prize => $$"""{"type":"{{prize.Item1}}","value":{{prize.Item2}},"amount":1}"""))}]";
}
