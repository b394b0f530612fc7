/*
 * Checks which top prize an item shows at a player's level, for both forms in which it may be
 * sent. In a list of jackpots, the entry with the highest levelFrom not above the level counts, so
 * level 12 takes the one from 11. In a list of ceilings, the first level not below the player's
 * counts, so 12 falls under 20 and pays 300. Above the last ceiling, the item's own amount of 900
 * is used.
 */
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;

namespace Quillfern.Protocol.Tests.Items;

public class JackpotTests
{
    /// <summary>Servers describe the highest prize of a scratch card in two ways.</summary>
    [Theory]
    [InlineData("""{"jackpots":[{"levelFrom":1,"jackpotType":"chips","jackpotValue":100},{"levelFrom":11,"jackpotType":"gold","jackpotValue":20}]}""", 12, "gold", 20L)]
    [InlineData("""{"amount":900,"levelCeiling":[{"level":"10","payout":100},{"level":"20","payout":300}]}""", 12, "chips", 300L)]
    [InlineData("""{"amount":900,"levelCeiling":[{"level":"10","payout":100}]}""", 12, "chips", 900L)]
    [InlineData("{}", 12, null, null)]
    public void The_highest_prize_of_a_card_depends_on_the_players_level(string coin, int level, string? type, long? value)
    {
        var prize = HttpRecord.Read<ItemData>(JsonText.Parse(coin)).JackpotAt(level);
        // Without either list there is no prize at all, and both members compare as null.
        Assert.Equal((type, value), (prize?.Type, prize?.Value));
    }
}
