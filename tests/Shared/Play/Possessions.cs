/*
 * Prepares a server in the test's process by sending it JSON orders through its Switch method.
 * StageEvents comes before the log-in, while Give needs the id of an existing player and shows its
 * effect after that player's next log-in. FindClub changes nothing and only queries the database
 * for the open club with the lowest min_chips.
 */
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Items;
using Quillfern.Server.Villagers;

namespace Quillfern.Shared.Play;

/// <summary>Gives a player something for every window, by the server's switches.</summary>
public static class Possessions
{
    /// <summary>Stages one event of each kind. Call it before the log-in.</summary>
    public static void StageEvents(ServerInProcess server)
    {
        // Every kind gets the same order, with the extra members that only some kinds may need.
        // 3600000 seconds are 1000 hours, so no event runs out during a test.
        foreach (var kind in (IEnumerable<string>)[.. GameEventKinds.All, "mania", "spinSale", "specialTrain", "starWheel", "fireflies"])
            server.Switch($$"""{"switch":"event","kind":"{{kind}}","startsIn":0,"seconds":3600000,"themeColor":"green","game":"CASH_GAME","streetColor":"red","day":"Sunday"}""");
    }

    /// <summary>The game shows all of it after the next log-in.</summary>
    public static void Give(ServerInProcess server, long player)
    {
        // USER stands for the player's id until the loop below fills it in. Strings with $$ insert
        // values in double braces, so the single braces of the JSON stay as they are.
        string[] orders =
        [
            """{"switch":"account","userId":USER,"level":12,"chips":3000000,"gold":3000}""",
            """{"switch":"calendar","userId":USER,"days":14,"startedDaysAgo":3,"progress":{"1":20}}""",
            """{"switch":"league","userId":USER,"leagueIndex":2,"rankIndex":1,"points":30,"chestPoints":20}""",
            """{"switch":"vault","userId":USER,"value":9000,"level":2}""",
            """{"switch":"notice","userId":USER,"notification":{"type":"custom_gift","request":{"rewardType":"chips","rewardValue":700,"rewardAmount":1}}}""",
            """{"switch":"notice","userId":USER,"notification":{"type":"team_declined","userParams":{"team_name":"Hedge Club"}}}""",
            $$"""{"switch":"friend","userId":USER,"friendId":{{Villager.All[3].Id}}}""",
            $$"""{"switch":"friend","userId":USER,"friendId":{{Villager.All[4].Id}}}""",
            $$"""{"switch":"say","from":{{Villager.All[3].Id}},"to":USER,"value":"Good evening"}""",
            .. new[]
            {
                ItemIds.JADE_DICE, ItemIds.SPIN_TOKEN, ItemIds.CLASSIC_CARD_PACK, ItemIds.DIAMOND_CHEST, ItemIds.XP_BOOSTER, ItemIds.CLASSIC_SCRATCH_COIN,
            }.Select(static item => $$"""{"switch":"give","userId":USER,"itemId":{{item}},"amount":2}"""),
        ];
        // Replace is case-sensitive, so for player 57 "userId":USER becomes "userId":57, and
        // userId itself stays.
        foreach (var order in orders) server.Switch(order.Replace("USER", $"{player}"));
    }

    /// <summary>Returns the number of a club that the player can join at once.</summary>
    public static int FindClub(ServerInProcess server) =>
        server.Ask(static game => (int)game.Database.Number($"SELECT id FROM club WHERE type = {(int)CommunityType.Open} ORDER BY min_chips LIMIT 1"));
}
