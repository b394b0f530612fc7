namespace Quillfern.Protocol.Promotions;

/// <summary>How a promotion is shown.</summary>
public enum PanelType
{
    /// <summary>One package for a price.</summary>
    DIRECT_PURCHASE,

    /// <summary>A message with a button.</summary>
    MESSAGE_PROMO,

    /// <summary>Shown like the first.</summary>
    BOTH,

    /// <summary>A train of gifts.</summary>
    ROLLING_OFFER,

    /// <summary>Three packages beside each other, or all of them for less.</summary>
    BUY_1_OR_BUY_ALL,

    /// <summary>One package of which there are only so many.</summary>
    LIMITED_AMOUNT,
}
