using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>Opens one or several packs of the same kind.</summary>
public sealed class OpenCardPack : HttpRequest<CardPackOpened>
{
    public const int MOST = 50;

    public int ItemId;
    public int AmountToOpen = 1;

    public override string Path => "item/open-card-pack";

    protected override void Fields(JsonKeys keys)
    {
        ItemId = keys.Int("itemId", ItemId);
        AmountToOpen = keys.Int("amountToOpen", AmountToOpen);
    }
}

public sealed class CardPackOpened : HttpResult
{
    public bool Success;

    /// <summary>How many packs were opened. Can be fewer than the client has asked for.</summary>
    public int AmountOpened;

    /// <summary>The cards that were in the packs. The player owns them already.</summary>
    public IReadOnlyList<Prize> Rewards = [];

    /// <summary>Cards from the packs that no street needs any more. The player has received chips for each of them instead.</summary>
    public IReadOnlyList<Prize> Spares = [];
    public long ChipsForSpare;

    public override string Name => "OpenCardPack";

    protected override void Fields(JsonKeys keys)
    {
        Success = keys.Success("success", Success);
        AmountOpened = keys.Int("amountOpened", AmountOpened);
        // Some servers name only the cards and their numbers.
        Rewards = keys.List("rewards", Rewards, static card => Prize.Item(card.Int("value"), Math.Max(1, card.Int("amount"))), static card => card.ToJson());
        Spares = keys.List("spares", Spares);
        ChipsForSpare = keys.Long("chipsForSpare", ChipsForSpare, unless: 0);
    }
}
