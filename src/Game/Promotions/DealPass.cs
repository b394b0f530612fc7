namespace Quillfern.Game.Promotions;

/// <summary>Why deals are shown, which decides what is shown and in which order.</summary>
public enum DealPass
{
    /// <summary>
    /// The lobby has appeared after a log-in. Shows the best deal of each special kind, all messages, the boards, and then each offer.
    /// </summary>
    Start,

    /// <summary>The player wants to see the deals. Shows all messages, the boards, and then each offer.</summary>
    Asked,

    /// <summary>
    /// The player has bought or used up something, and there may be new deals. Shows the same as <see cref="Asked"/>, but the boards only if one
    /// of them is new.
    /// </summary>
    Update,

    /// <summary>An article has led the player to the deals. Shows all messages and the boards.</summary>
    Article,

    /// <summary>The merchant has a new offer for the player. Shows only the offers.</summary>
    Offers,
}
