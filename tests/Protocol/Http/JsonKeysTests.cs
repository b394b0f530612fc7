/*
 * Checks how HTTP records cope with lists whose elements have the wrong type or come in groups of
 * different shapes. Each test parses a literal message, reads it into a record and compares the
 * resulting list.
 */
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Protocol.Tower;

namespace Quillfern.Protocol.Tests.Http;

public sealed class JsonKeysTests
{
    [Fact]
    public void Wrong_values_in_a_list_of_numbers_become_0_and_the_others_stay()
    {
        // Seven elements go in and seven come out, so a wrong value doesn't move its neighbours.
        // 4.0 counts as the whole number 4, while 1e30 fits no integer and becomes 0.
        var thing = HttpRecord.Read<ItemData>(JsonText.Parse("""{"itemId":7,"tags":[3,"x",null,{},4.0,1e30,5]}"""));
        Assert.Equal((7, "3 0 0 0 4 0 5"), (thing.ItemId, string.Join(' ', thing.Tags)));
        var tower = HttpRecord.Read<TowerConfiguration>(JsonText.Parse("""
            {"minLevel":9,"bettingOptions":["x",5000000000],"difficulties":[{"multipliers":[1.5,"x"]}]}
            """));
        // 5000000000 is too large for an int, so the options have to be read as longs.
        Assert.Equal((9, "0 5000000000"), (tower.MinimumRequiredLevel, string.Join(' ', tower.BetOptions)));
        Assert.Equal([1.5, 0], tower.Difficulties[0].Multipliers);
    }

    [Fact]
    public void Leaderboards_are_read_from_groups_of_all_kinds()
    {
        var sent = JsonText.Parse("""
            {"leaderBoard":[{"teamLeaderboards":[{"leaderboardId":1}],"leaderboards":[{"leaderboardId":9}]},{"leaderboards":[{"leaderboardId":2}]},
             [{"leaderboardId":3}]]}
            """);
        // The first group has both keys and only its team boards count, so 9 is left out. The last
        // group is a bare array.
        Assert.Equal([1, 2, 3], HttpRecord.Read<LeaderboardsResult>(sent).Leaderboards.Select(static board => board.ID));
    }
}
