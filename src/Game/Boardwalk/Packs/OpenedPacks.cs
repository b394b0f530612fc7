using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk.Packs;

/// <summary>Opened packs of one kind, with the cards that were in them. The player owns the cards already.</summary>
/// <param name="Spares">Chips paid for cards that no street needs. They fly when the popup closes.</param>
public sealed record OpenedPacks(ItemData Pack, int Count, IReadOnlyList<DrawnCard> Cards, Reward? Spares = null) : IPopupArguments<CardPackOpeningPopup>;

/// <summary>The cards of one street from the opened packs.</summary>
/// <param name="Amount">How many cards were drawn.</param>
/// <param name="Owned">How many cards of the street the player has now.</param>
/// <param name="Needed">How many cards the next level needs; 0 if nothing more can be built.</param>
/// <param name="Level">The street's level: 0 without a house, 1 to 4 for houses, 5 for the inn.</param>
public sealed record DrawnCard(ItemData Item, int Amount, BoardwalkStreetColor Color, long Owned, int Needed, int Level = 0)
{
    /// <summary>
    /// How many of the drawn cards the street can never use. These spare cards are shown last, and the player gets chips for them.
    /// </summary>
    public int Spares { get; init; }

    /// <summary>The chips paid for each spare card.</summary>
    public long Worth { get; init; }

    public bool CanBuild => CanBuildWith(Owned);

    /// <summary>Whether the card belongs to one of the dearest streets. Such cards shine before they turn over.</summary>
    public bool IsPrecious => Color is BoardwalkStreetColor.Green or BoardwalkStreetColor.DarkBlue;

    /// <summary>The street's name on the player's board.</summary>
    internal Text Name => BoardwalkManager.Instance.BoardwalkData?.Edition.NameOf(Item.LanguageKeyName) ?? Text.Key(Item.LanguageKeyName);

    internal string Picture => DrawingOf($"streets/{(Color == BoardwalkStreetColor.None ? "brown" : BoardwalkConverter.WordOf(Color))}");

    /// <summary>Returns the version of a drawing that belongs to the place of the player's board.</summary>
    internal static string DrawingOf(string picture) => BoardwalkManager.Instance.BoardwalkData?.Edition.PictureOf(picture) ?? picture;

    /// <summary>Returns how many cards of the street the player had after the given number of drawn cards.</summary>
    internal long OwnedAfter(int copies) => Owned - Math.Max(0, Amount - Spares - copies);

    /// <summary>Whether this many cards of the street are enough for its next level.</summary>
    internal bool CanBuildWith(long owned) => Needed > 0 && owned >= Needed;

    internal static DrawnCard Of(ItemData card, int amount)
    {
        var street = BoardwalkManager.Instance.BoardwalkData?.Streets.FirstOrDefault(street => street.ItemID == card.ItemId);
        return new(card, amount, street?.Color ?? BoardwalkStreetColor.None, InventoryManager.Instance.GetInventoryAmount(card),
            street is { IsMaxLevel: false, Current: { } price } ? price.CardsRequired : 0, street?.Level ?? 0);
    }
}
