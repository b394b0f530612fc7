/*
 * Compares what the game's managers hold in memory with a ledger in JSON. Shown reads the
 * managers' singletons into one object with the ledger's keys, and FaultsIn lists the entries
 * whose values differ. Order and Numbers bring lists and amounts into a fixed form, so that the
 * order in which the game keeps them doesn't count as a difference. The managers must already hold
 * their data, as only a few of the values may be null.
 */
using System.Text.Json.Nodes;
using Quillfern.Game.Chat;
using Quillfern.Game.Community;
using Quillfern.Game.Friends;
using Quillfern.Game.GiftCalendar;
using Quillfern.Game.Items;
using Quillfern.Game.Leagues;
using Quillfern.Game.Leagues.Challenge;
using Quillfern.Game.Missions;
using Quillfern.Game.Notices;
using Quillfern.Game.Rings;
using Quillfern.Game.Vault;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Missions;

namespace Quillfern.Shared;

/// <summary>Describes the player's state as the game shows it, in the form of the server's ledger.</summary>
public static class OnScreen
{
    /// <summary>Returns where the game differs from the ledger; empty if both agree.</summary>
    public static string FaultsIn(JsonObject ledger)
    {
        var shown = Shown();
        // Only keys on both sides are compared, so a ledger may hold just a part of the state, and
        // a key that Shown lacks goes unreported. A difference reads like "chips 900 for 1000".
        return string.Join("; ", shown.Where(entry => ledger.ContainsKey(entry.Key) && !JsonNode.DeepEquals(entry.Value, ledger[entry.Key]))
            .Select(entry => $"{entry.Key} {entry.Value} for {ledger[entry.Key]}"));
    }

    private static JsonObject Shown()
    {
        var user = UserManager.Instance.Information;
        var (league, vault) = (LeagueManager.Instance.Data, VaultManager.Instance.VaultData);
        // The rank joins two indices in one number: leagueIndex 2 and rankIndex 1 give 7. Seats
        // stay in the order of Games, and arrays are compared in order. A chat ban that is no
        // longer in force counts as 0, whatever its end. Distinct matters for rings, because
        // tournaments can share an achievement and a JsonObject refuses the same key twice.
        var shown = new JsonObject
        {
            ["chips"] = user.Chips,
            ["gold"] = user.HalvestraMoney,
            ["level"] = user.Level,
            ["xp"] = user.GetExperience(),
            ["seats"] = new JsonArray([.. GamesController.Instance.Games.Select(static game => (JsonNode)long.Parse(game.GameId))]),
            ["league"] = new JsonObject
            {
                ["rank"] = 3 * league.UserLeague.leagueIndex + league.UserLeague.rankIndex,
                ["points"] = league.UserLeague.points,
                ["isUnranked"] = league.UnrankedData.isUnranked,
                ["hands"] = league.UnrankedData.handsPlayed,
            },
            ["chatBan"] = MessagingManager.Instance.ChatBannedUntil is var until && MessagingManager.Instance.ChatBanned ? until : 0,
            ["vault"] = vault?.CurrentValue ?? 0,
            ["items"] = Numbers(InventoryManager.Instance.InventoryList.Select(
                static item => (item.ItemId, InventoryManager.Instance.GetInventoryAmount(item.ItemId)))),
            ["missions"] = Numbers(MissionCollectionManager.Instance.Controllers.SelectMany(static list => list.Missions)
                .Select(static mission => (mission.MissionId, mission.Progress))),
            ["calendar"] =
                Numbers((EventCalendarManager.Instance.EventCalendarData?.Events ?? []).Select(static day => (day.GiftCalendarEventId, day.Progress))),
            ["rings"] = Numbers(TournamentManager.Instance.Tournaments.Select(TournamentAchievementManager.Instance.GetProgressByTournament)
                .OfType<AchievementData>().Distinct().Select(static way => (way.AchievementId, way.Progress))),
        };
        var club = CommunityManager.Instance;
        shown["club"] = club.CommunityID;
        // Without a club the list is null, which Order turns into an empty array.
        shown["clubMates"] = Order(club.UserCommunity?.Members.Select(static member => member.UserId));
        // A negative id counts as no application, so -1 becomes 0.
        shown["askedClub"] = Math.Max(0, club.AppliedCommunityId);
        shown["friends"] = Order(FriendsManager.Instance.GetFriendList().Select(static friend => friend.UserId));
        shown["letters"] = Order(ServerNotices.Instance.All.Select(static letter => letter.Id));
        shown["muted"] = Order(MuteList.Instance.MutedPlayers.Select(static player => player.UserId));
        // Without a challenge the key is left out, and FaultsIn then ignores the ledger's
        // leagueChest.
        if (LeagueChallenge.Instance.Data.HasChallenge) shown["leagueChest"] = (long)LeagueChallenge.Instance.Data.pointsAchieved;
        return shown;
    }

    /// <summary>
    /// Sorts ascending, so the ledger's lists must be ascending, too: 12, 5 becomes 5, 12.
    /// Duplicates stay and show up as a difference.
    /// </summary>
    private static JsonArray Order(IEnumerable<int>? numbers) => new([.. (numbers ?? []).Order().Select(static number => (JsonNode)number)]);

    /// <summary>Returns the amounts that aren't 0.</summary>
    private static JsonObject Numbers(IEnumerable<(int Id, long Amount)> all) =>
        new(all.Where(static one => one.Amount > 0).OrderBy(static one => one.Id)
            .Select(static one => KeyValuePair.Create($"{one.Id}", (JsonNode?)one.Amount)));
}
