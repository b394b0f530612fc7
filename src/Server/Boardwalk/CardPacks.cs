using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Accounts;
using Quillfern.Server.Http;
using Quillfern.Server.Items;
using static Quillfern.Protocol.Boardwalk.BoardwalkStreetColor;

namespace Quillfern.Server.Boardwalk;

/// <summary>Opens packs of street cards. Cards that the player still needs are more likely.</summary>
internal sealed class CardPacks(Services services, ItemsFeature items, Func<int, Board> boardOf)
{
    private const int NEEDED_WEIGHT = 3;

    /// <summary>
    /// On the last board, players get chips for cards that no street needs. This many of these cards bring one prize unit.
    /// </summary>
    private const int SPARES_FOR_UNIT = 2;

    /// <param name="Cards">The number of cards in the pack.</param>
    /// <param name="Sure">
    /// How many of the cards have one of the pack's colours, as long as the player hasn't finished the streets of these colours.
    /// </param>
    /// <param name="Likely">
    /// The chance in percent that another card is drawn from the pack's colours only, and not from all colours.
    /// </param>
    private sealed record Kind(int Cards, int Sure, int Likely, params BoardwalkStreetColor[] Colors);

    private static readonly Kind m_Classic = new(4, 0, 60, Brown, LightBlue, Pink);
    private static readonly Kind m_Golden = new(5, 2, 0, Orange, Red, Yellow);
    private static readonly Kind m_Diamond = new(6, 3, 0, Green, DarkBlue);

    private readonly Luck m_Luck = new(Random.Shared);

    public static IEnumerable<ItemData> Catalogue =>
        BoardPlan.Lay(1).Where(static tile => tile.Type == BoardwalkTileType.Street).Select(static street => new ItemData
        {
            ItemId = street.ItemID,
            Type = ItemTypes.CARD,
            LanguageKeyName = street.LanguageKey,
            ImageUrl = "art/board/street_" + BoardwalkConverter.WordOf(street.Color),
        });

    /// <summary>Adds to each pack in the catalogue the list of cards that may be in it.</summary>
    public static void Label(ItemCatalogue catalogue)
    {
        var streets = BoardPlan.Lay(1).Where(static tile => tile.Type == BoardwalkTileType.Street).ToArray();
        foreach (var pack in catalogue.All.Where(static item => item.Type == ItemTypes.CARD_PACK))
            pack.CardPackRewards = [.. streets.Select(street => new PackCard { Value = street.ItemID, IsLikely = KindOf(pack).Colors.Contains(street.Color) })];
    }

    public CardPackOpened Open(CommandCall call, OpenCardPack request)
    {
        var player = call.Player.Id;
        // Some clients ask for as many packs as the player has of the kind, although several items can belong to it.
        var count = (int)Math.Min(items.AmountOf(player, request.ItemId), Math.Min(request.AmountToOpen, OpenCardPack.MOST));
        if (count < 1 || items.Catalogue.Find(request.ItemId) is not { Type: ItemTypes.CARD_PACK } pack
            || !services.Purse.TryTake(player, Prize.Item(pack.ItemId, count))) return new();
        var board = boardOf(player);
        var streets = board.Streets.ToArray();
        var owned = streets.ToDictionary(static street => street.ItemID, street => items.AmountOf(player, street.ItemID));
        var (cards, spares) = (new List<int>(), new List<int>());
        for (var i = 0; i < count; i++)
            foreach (var card in Draw(pack, streets, owned, board.IsLast))
            {
                var isSpare = board.IsLast && IsComplete(streets.First(street => street.ItemID == card), owned);
                (isSpare ? spares : cards).Add(card);
                if (!isSpare) owned[card]++;
            }
        var chips = PrizeUnit.For(call.Player) / SPARES_FOR_UNIT;
        var opened = new CardPackOpened
        {
            Success = true,
            AmountOpened = count,
            Rewards = Count(cards),
            Spares = Count(spares),
            ChipsForSpare = spares.Count > 0 ? chips : 0,
        };
        services.Purse.Give(player, [.. opened.Rewards, Prize.Chips(chips * spares.Count)]);
        return opened;
    }

    private static Prize[] Count(IEnumerable<int> cards) => [.. cards.GroupBy(static card => card).Select(static same => Prize.Item(same.Key, same.Count()))];

    /// <param name="isLast">Whether the player is on the last board, so that they needn't collect cards for the next board.</param>
    private IEnumerable<int> Draw(ItemData pack, BoardwalkTileData[] streets, Dictionary<int, long> owned, bool isLast)
    {
        var kind = KindOf(pack);
        for (var i = 0; i < kind.Cards; i++)
        {
            BoardwalkTileData[] from = [.. streets.Where(street => isLast ? !IsComplete(street, owned) : !street.IsMaxLevel)];
            // The packs from the very first roll contain a card with which the player can immediately build a house.
            if (i == 0 && pack.HasTag(ItemTags.RIGGED_CARD_PACK)) from = Prefer(from, street => Lacks(street, owned) == 1);
            else if (i < kind.Sure || m_Luck.Hits(kind.Likely)) from = Prefer(from, street => kind.Colors.Contains(street.Color));
            // A player who has finished all streets collects cards for the next board, or gets chips for them on the last one.
            yield return m_Luck.Draw(from.Length > 0 ? from : streets, street => Lacks(street, owned) > 0 ? NEEDED_WEIGHT : 1).ItemID;
        }
    }

    private static Kind KindOf(ItemData pack) =>
        pack.PackKind switch { ItemTags.DIAMOND_CARD_PACK => m_Diamond, ItemTags.GOLDEN_CARD_PACK => m_Golden, _ => m_Classic };

    /// <summary>Whether the player owns all cards that they need to finish the street.</summary>
    private static bool IsComplete(BoardwalkTileData street, Dictionary<int, long> owned) =>
        street.Levels.Skip(street.Level).SkipLast(1).Sum(static level => level.CardsRequired) <= owned[street.ItemID];

    private static long Lacks(BoardwalkTileData street, Dictionary<int, long> owned) => street.Current!.CardsRequired - owned[street.ItemID];

    private static BoardwalkTileData[] Prefer(BoardwalkTileData[] streets, Func<BoardwalkTileData, bool> isPreferred) =>
        streets.Where(isPreferred).ToArray() is { Length: > 0 } preferred ? preferred : streets;
}
