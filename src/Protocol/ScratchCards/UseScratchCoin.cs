using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.ScratchCards;

/// <summary>Spends a coin on a card.</summary>
public sealed class UseScratchCoin : HttpRequest<ScratchCoinUsed>
{
    public int ItemId;
    public int AmountToOpen = 1;

    public override string Path => "item/use-scratch-coin";

    protected override void Fields(JsonKeys keys) => (ItemId, AmountToOpen) = (keys.Int("itemId", ItemId), keys.Int("amountToOpen", AmountToOpen));
}

/// <summary>A sign on a card.</summary>
public sealed class ScratchNumber : HttpRecord
{
    /// <summary>Equal numbers match.</summary>
    public int Id;

    /// <summary>Of a lucky sign what all its matches have brought; null when there are none. Of a field what stands on it.</summary>
    public Prize? Prize;

    /// <summary>0 without a match; of a field how many base prizes it brings.</summary>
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
    /// <summary>False when there was no such coin: nothing was taken.</summary>
    public bool Success;

    /// <summary>The most that such a card can bring.</summary>
    public Prize? Jackpot;

    /// <summary>From so many base prizes on a win is big, mega, or the grand one.</summary>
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
