namespace Quillfern.Protocol.Promotions;

/// <summary>The way in which a promotion is shown.</summary>
public enum PanelType
{
    /// <summary>A single package.</summary>
    DIRECT_PURCHASE,

    /// <summary>A message with a button.</summary>
    MESSAGE_PROMO,

    /// <summary>Shown like <see cref="DIRECT_PURCHASE"/>.</summary>
    BOTH,

    /// <summary>A train of gifts.</summary>
    ROLLING_OFFER,

    /// <summary>Three packages beside each other. Players can buy one of them, or all three at a lower price.</summary>
    BUY_1_OR_BUY_ALL,

    /// <summary>A package that is sold only a limited number of times.</summary>
    LIMITED_AMOUNT,
}
