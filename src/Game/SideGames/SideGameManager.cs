using Quillfern.Game.Core;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Storage;

namespace Quillfern.Game.SideGames;

/// <summary>The base of managers whose game is played for stakes in a panel beside the tables.</summary>
/// <param name="shownKey">The key of <see cref="HasBeenShown"/> in the player's store.</param>
public abstract class SideGameManager<T>(string shownKey) : PlayerManager<T> where T : SideGameManager<T>, new()
{
    /// <summary>Whether the player has stood before the open game and knows its rules.</summary>
    public bool HasBeenShown
    {
        get => SaveAndLoadProxy.Instance.LoadBool(shownKey);
        set => SaveAndLoadProxy.Instance.SaveBool(shownKey, value);
    }

    /// <summary>Whether the player has yet to reach the game's level.</summary>
    public abstract bool IsLocked { get; }

    /// <summary>From the lowest on; empty until the server has told the rules.</summary>
    public abstract IReadOnlyList<long> Stakes { get; }

    /// <summary>The stake of the open game, which stays while the game is put away; 0 before that.</summary>
    public long Stake { get; set; }

    /// <summary>The part of the player's chips that a recommended stake may be at most: a hundredth for 100.</summary>
    protected abstract float BetFactor { get; }

    /// <summary>Returns the highest stake that is a small part of the player's chips, or the lowest there is.</summary>
    public long GetRecommendedBet()
    {
        if (Stakes is not [var lowest, ..]) return 0;
        var most = MathF.Round(Wallet.Instance.Chips / Math.Max(1, BetFactor), MidpointRounding.ToEven);
        return Stakes.LastOrDefault(stake => stake <= most, lowest);
    }
}
