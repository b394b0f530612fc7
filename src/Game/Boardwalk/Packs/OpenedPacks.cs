using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk.Packs;

/// <summary>Packs of one kind with the cards that were in them, which are booked.</summary>
/// <param name="Spares">What has been paid for cards that no street needs. It flies when the popup closes.</param>
public sealed record OpenedPacks(ItemData Pack, int Count, IReadOnlyList<DrawnCard> Cards, Reward? Spares = null) : IPopupArguments<CardPackOpeningPopup>;

/// <summary>A street's cards.</summary>
/// <param name="Amount">How many were drawn.</param>
/// <param name="Owned">How many the player has, with those of these that were needed.</param>
/// <param name="Needed">For the next level; 0 when nothing more can be built there.</param>
/// <param name="Level">How far the street is built: houses first, and the inn at last.</param>
public sealed record DrawnCard(ItemData Item, int Amount, BoardwalkStreetColor Color, long Owned, int Needed, int Level = 0)
{
    /// <summary>How many of them the street never needs. They come last, and are paid in chips.</summary>
    public int Spares { get; init; }

    /// <summary>Chips for each spare one.</summary>
    public long Worth { get; init; }

    public bool CanBuild => Needed > 0 && Owned >= Needed;

    /// <summary>Of the dearest streets. They shine before they are turned over.</summary>
    public bool IsPrecious => Color is BoardwalkStreetColor.Green or BoardwalkStreetColor.DarkBlue;

    /// <summary>As the player's board names the street.</summary>
    internal Text Name => BoardwalkManager.Instance.BoardwalkData?.Edition.NameOf(Item.LanguageKeyName) ?? Text.Key(Item.LanguageKeyName);

    internal string Picture => DrawingOf($"streets/{(Color == BoardwalkStreetColor.None ? "brown" : BoardwalkConverter.WordOf(Color))}");

    /// <summary>As the player's board draws something.</summary>
    internal static string DrawingOf(string picture) => BoardwalkManager.Instance.BoardwalkData?.Edition.PictureOf(picture) ?? picture;

    /// <summary>How many the player had when so many of these had been turned over.</summary>
    internal long OwnedAfter(int copies) => Owned - Math.Max(0, Amount - Spares - copies);

    internal static DrawnCard Of(ItemData card, int amount)
    {
        var street = BoardwalkManager.Instance.BoardwalkData?.Streets.FirstOrDefault(street => street.ItemID == card.ItemId);
        return new(card, amount, street?.Color ?? BoardwalkStreetColor.None, InventoryManager.Instance.GetInventoryAmount(card),
            street is { IsMaxLevel: false, Current: { } price } ? price.CardsRequired : 0, street?.Level ?? 0);
    }
}
