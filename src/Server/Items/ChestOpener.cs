using Quillfern.Protocol.Community;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Notices;

namespace Quillfern.Server.Items;

/// <summary>Opens chests. Players get exactly what the catalogue has shown them, except that surprises are drawn at random.</summary>
internal sealed class ChestOpener(Services services, ItemsFeature items)
{
    /// <summary>
    /// Stores each player's prize unit at their last log-in. The game shows the contents of chests in this unit, so they are paid in it, too.
    /// </summary>
    public const string STORAGE = "CREATE TABLE chest_unit (account INTEGER PRIMARY KEY REFERENCES account (id), unit INTEGER NOT NULL) STRICT";

    /// <summary>The contents that a test has chosen for the next chest; null for none.</summary>
    public IReadOnlyList<Prize>? Next { get; set; }

    /// <summary>Sets how many chips the player's chests hold until the next log-in, however often the catalogue is fetched meanwhile.</summary>
    public void SetUnit(Account player) =>
        services.Database.Execute($"INSERT OR REPLACE INTO chest_unit (account, unit) VALUES ({player.Id}, {PrizeUnit.For(player)})");

    public ChestOpened Open(CommandCall call, OpenChest request)
    {
        var player = call.Player.Id;
        if (items.Catalogue.Find(request.ItemId) is not { Type: ItemTypes.CHEST } chest || !services.Purse.TryTake(player, Prize.Item(chest.ItemId)))
            return new();
        // A letter may still say that this chest is in the inventory.
        if (!items.Owns(player, chest.ItemId))
            services.Get<NoticesFeature>()?.WithdrawAbout(player, chest.ItemId, MissionNotices.OVER, LeagueNotices.CHEST_KEPT, ClubNotices.CHEST_KEPT);
        return new() { Rewards = Unpack(player, chest) };
    }

    /// <summary>
    /// Returns the catalogue. Chests and packs of chips have the contents that this player would get, and the items of firefly weeks have the
    /// times of the current or next week.
    /// </summary>
    public IReadOnlyList<ItemData> DescribeItems(int player)
    {
        // If no week is near, times in the past hide its items.
        var week = services.Schedule.Of(ItemsFeature.FIREFLIES).FirstOrDefault() ?? new(0, 1, 1);
        var level = services.Accounts.Get(player).Level;
        return [.. items.Catalogue.All.Select(item =>
            item.ChestRewards.Count > 0 ? item.Holding(ContentsFor(player, item))
            : item.LevelCeilings.Count > 0 ? item.At(level)
            : item.HasTag(ItemTags.FIREFLY_WEEK) ? item.Between(week.Start, week.End)
            : item)];
    }

    /// <summary>Gives the player the contents of a chest, and returns them. The player needn't own the chest.</summary>
    public IReadOnlyList<Prize> Unpack(int player, ItemData chest)
    {
        var rewards = new List<Prize>();
        var surprises = chest.PrizePools.SelectMany(static pool => pool).ToList();
        foreach (var prize in Next ?? ContentsFor(player, chest))
        {
            var reward = prize.Type == Prize.RANDOM ? Draw(player, surprises) : prize;
            services.Purse.Give(player, reward);
            rewards.Add(reward);
        }
        Next = null;
        return rewards;
    }

    /// <summary>Draws a prize that the player can use, and removes it, so that the chest's next surprise is a different one.</summary>
    private Prize Draw(int player, List<Prize> surprises)
    {
        surprises.RemoveAll(prize => IsUseless(player, prize));
        var drawn = surprises.Count == 0 ? Chests.Consolation : surprises[Random.Shared.Next(surprises.Count)];
        surprises.Remove(drawn);
        return PrizeUnit.Raise(drawn, UnitOf(player));
    }

    /// <summary>
    /// Returns what is in a chest, without things that the player owns and can own only once. If all surprises are such things, chips replace
    /// them.
    /// </summary>
    private IReadOnlyList<Prize> ContentsFor(int player, ItemData chest)
    {
        var (unit, hasSurprise) = (UnitOf(player), chest.PrizePools.Any(pool => !pool.All(prize => IsUseless(player, prize))));
        return [.. chest.ChestRewards.Where(prize => !IsUseless(player, prize))
            .Select(prize => PrizeUnit.Raise(prize.Type == Prize.RANDOM && !hasSurprise ? Chests.Consolation : prize, unit))];
    }

    private long UnitOf(int player) =>
        services.Database.Number($"SELECT unit FROM chest_unit WHERE account = {player}") is > 0 and var stored
            ? stored : PrizeUnit.For(services.Accounts.Get(player));

    private bool IsUseless(int player, Prize prize) =>
        prize.Type == Prize.ITEM && items.Catalogue.Find(prize.Value)?.HasTag(ItemTags.NON_CONSUMABLE) == true && items.Owns(player, (int)prize.Value);
}
