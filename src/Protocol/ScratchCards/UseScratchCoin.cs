using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.ScratchCards;

/// <summary>Uses coins to scratch as many cards.</summary>
public sealed class UseScratchCoin : HttpRequest<ScratchCoinUsed>
{
    public int ItemId;
    public int AmountToOpen = 1;

    public override string Path => "item/use-scratch-coin";

    protected override void Fields(JsonKeys keys) => (ItemId, AmountToOpen) = (keys.Int("itemId", ItemId), keys.Int("amountToOpen", AmountToOpen));
}

/// <summary>A lucky sign on a card, or one of its fields.</summary>
public sealed class ScratchNumber : HttpRecord
{
    /// <summary>The number of the sign. A field wins if its sign is one of the lucky ones.</summary>
    public int Id;

    /// <summary>For a lucky sign, the sum of all fields with it; null if there are none. For a field, the amount shown on it.</summary>
    public Prize? Prize;

    /// <summary>For a field, how many base prizes it brings. 0 without a match.</summary>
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

    /// <summary>The highest prize of such a card.</summary>
    public Prize? Jackpot;

    /// <summary>The numbers of base prizes from which on a win counts as big, mega and grand.</summary>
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
