using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.ScratchCards;

/// <summary>Scratches one or several cards. Each card uses up a coin.</summary>
public sealed class UseScratchCoin : HttpRequest<ScratchCoinUsed>
{
    /// <summary>The item number of the coin.</summary>
    public int ItemId;

    /// <summary>The number of cards, from 1 to 5.</summary>
    public int AmountToOpen = 1;

    public override string Path => "item/use-scratch-coin";

    protected override void Fields(JsonKeys keys) => (ItemId, AmountToOpen) = (keys.Int("itemId", ItemId), keys.Int("amountToOpen", AmountToOpen));
}

/// <summary>A prize on a scratch card. Its value is sent as text, since the highest prize can also be described in words.</summary>
public sealed class ScratchCardValue : HttpRecord
{
    /// <summary>The type of a highest prize whose value is the key of a text.</summary>
    public const string CUSTOM = "custom";

    public string Type = "", Value = "";
    public int Amount = 1;

    /// <summary>The prize; null if it isn't an amount or an item.</summary>
    public Prize? Prize => Type != CUSTOM && long.TryParse(Value, CultureInfo.InvariantCulture, out var value) && value >= 0 ? new(Type, value, Amount) : null;

    [return: NotNullIfNotNull(nameof(prize))]
    public static implicit operator ScratchCardValue?(Prize? prize) =>
        prize is null ? null : new() { Type = prize.Type, Value = prize.Value.ToString(CultureInfo.InvariantCulture), Amount = prize.Amount };

    protected override void Fields(JsonKeys keys) =>
        (Type, Value, Amount) = (keys.Text("type", Type), keys.Text("value", Value), keys.Int("amount", Amount));
}

/// <summary>One of a card's lucky signs, or one of its fields.</summary>
public sealed class ScratchNumber : HttpRecord
{
    /// <summary>The number of the sign, from 0 to 9. A field wins if its sign is one of the card's lucky signs.</summary>
    public int Id;

    /// <summary>For a lucky sign, the sum of all fields with this sign, which are all of one type; null if no field has it.</summary>
    public Prize? Reward;

    /// <summary>For a field, the prize that it shows.</summary>
    public Prize? Field;

    /// <summary>
    /// For a field, its win as a multiple of the card's base prize; 0 if it doesn't win. A lucky sign of 0 isn't celebrated, even if fields have
    /// the same sign.
    /// </summary>
    public int WinWeightValue;

    /// <summary>How some clients celebrate the sign: "big", "mega" or "ultra"; empty for the usual way.</summary>
    public string EffectsType = "";

    protected override void Fields(JsonKeys keys)
    {
        Id = keys.Int("id", Id);
        Reward = keys.Record<ScratchCardValue>("reward", Reward)?.Prize;
        Field = keys.Record<ScratchCardValue>("field", Field)?.Prize;
        WinWeightValue = keys.Int("winWeightValue", WinWeightValue);
        EffectsType = keys.Text("effectsType", EffectsType, unless: "");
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

    /// <summary>The number of cards that were scratched.</summary>
    public int AmountOpened;

    /// <summary>The addresses of two pictures: the card, and the cover over its signs. Other clients wait for both before they show a card.</summary>
    public string BackgroundGraphic = "", ScratchTexture = "";

    /// <summary>The highest prize that a card of this kind can win.</summary>
    public ScratchCardValue? Jackpot;

    /// <summary>The lowest wins that are called big, mega and grand, as multiples of the base prize.</summary>
    public IReadOnlyList<int> WinThresholds = [];
    public IReadOnlyList<ScratchedCard> ScratchedCards = [];

    public override string Name => "UseScratchCoin";

    protected override void Fields(JsonKeys keys)
    {
        Success = keys.Success("success", Success);
        AmountOpened = keys.Int("amountOpened", AmountOpened);
        keys.Inside("scratchResult", result =>
        {
            BackgroundGraphic = result.Text("backgroundGraphic", BackgroundGraphic);
            ScratchTexture = result.Text("scratchTexture", ScratchTexture);
            Jackpot = result.Record("jackpot", Jackpot);
            WinThresholds = result.Ints("winThresholds", WinThresholds);
            ScratchedCards = result.List("scratchedCards", ScratchedCards);
        });
    }
}
