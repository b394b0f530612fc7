using Quillfern.GameBase.Hud.Places;

namespace Quillfern.Game.Shop;

/// <summary>The chips that the house gives now and then to players who have lost theirs.</summary>
public interface IBailout
{
    /// <summary>Whether the player can claim the bailout now.</summary>
    bool IsBailoutOpen { get; }

    /// <summary>The bailout as free chips that another popup can offer.</summary>
    Handout Handout { get; }

    /// <summary>
    /// Offers the bailout to a player who can't pay for something. Returns false if they have too many chips for it, or would have to wait
    /// and can't.
    /// </summary>
    /// <param name="canWait">
    /// Whether the player can wait for the next bailout, and is shown when it comes. False if what they want, such as a seat, is gone by then.
    /// </param>
    bool HelpOut(bool canWait);
}
