using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.ScratchCards;

/// <summary>Scratches one or several cards. Each card uses up a coin.</summary>
public sealed class UseScratchCoin : HttpRequest<ScratchCoinUsed>
{
    public int ItemId;
    public int AmountToOpen = 1;

    public override string Path => "item/use-scratch-coin";

    protected override void Fields(JsonKeys keys) => (ItemId, AmountToOpen) = (keys.Int("itemId", ItemId), keys.Int("amountToOpen", AmountToOpen));
}

/// <summary>One of a card's lucky signs, or one of its fields.</summary>
public sealed class ScratchNumber : HttpRecord
{
    /// <summary>The number of the sign. A field wins if its sign is one of the card's lucky signs.</summary>
    public int Id;

    /// <summary>
    /// For a lucky sign, the sum of all fields with this sign; null if no field has it. For a field, the amount that it shows.
    /// </summary>
    public Prize? Prize;

    /// <summary>For a field, its win as a multiple of the card's base prize; 0 if it doesn't win.</summary>
    public int WinWeightValue;

    protected override void Fields(JsonKeys keys)
    {
        Id = keys.Int("id", Id);
        Prize = keys.Record("reward", Prize);
        WinWeightValue = keys.Int("winWeightValue", WinWeightValue);
    }
}

public sealed class ScratchedCard : HttpRecord
{
    public IReadOnlyList<ScratchNumber> LuckyNumbers = [];
    public IReadOnlyList<ScratchNumber> Numbers = [];

    protected override void Fields(JsonKeys keys) => (LuckyNumbers, Numbers) = (keys.List("luckyNumbers", LuckyNumbers), keys.List("numbers", Numbers));
}

public sealed class ScratchCoinUsed : HttpResult
{
    /// <summary>False if the player has no such coin. Nothing was taken then.</summary>
    public bool Success;

    /// <summary>The highest prize that a card of this kind can win.</summary>
    public Prize? Jackpot;

    /// <summary>The lowest wins that are called big, mega and grand, as multiples of the base prize.</summary>
    public IReadOnlyList<int> WinThresholds = [];
    public IReadOnlyList<ScratchedCard> ScratchedCards = [];

    public override string Name => "UseScratchCoin";

    protected override void Fields(JsonKeys keys)
    {
        Success = keys.Bool("success", Success);
        Jackpot = keys.Record("jackpot", Jackpot);
        WinThresholds = keys.Ints("winThresholds", WinThresholds);
        ScratchedCards = keys.List("scratchedCards", ScratchedCards);
    }
}
