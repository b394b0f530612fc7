using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.SideGames;

namespace Quillfern.Game.SideGames;

/// <summary>The base of managers for games that are played for stakes in a panel beside the tables.</summary>
/// <param name="shownKey">The key under which <see cref="HasBeenShown"/> is stored for the player.</param>
/// <param name="lastStake">Picks this game from the stakes of the last games.</param>
public abstract class SideGameManager<T>(string shownKey, Func<LastStakes, long> lastStake) : PlayerManager<T> where T : SideGameManager<T>, new()
{
    /// <summary>The stake of the player's last game before this start; -1 if the server doesn't propose it again.</summary>
    private long m_LastBet = -1;

    /// <summary>Whether the player has seen the rules of the game.</summary>
    public bool HasBeenShown
    {
        get => SaveAndLoadProxy.Instance.LoadBool(shownKey);
        set => SaveAndLoadProxy.Instance.SaveBool(shownKey, value);
    }

    /// <summary>Whether the player's level is still too low for the game.</summary>
    public abstract bool IsLocked { get; }

    /// <summary>The stakes in ascending order. Empty until the server has sent the rules.</summary>
    public abstract IReadOnlyList<long> Stakes { get; }

    /// <summary>
    /// The stake that the player has chosen, even after the panel has closed. 0 until the panel is opened for the first time.
    /// </summary>
    public long Stake { get; set; }

    /// <summary>
    /// The recommended stake is at most the player's chips divided by this number, unless even the lowest stake is higher.
    /// </summary>
    protected abstract float BetFactor { get; }

    /// <summary>
    /// Returns the stake of the player's last game. If the server doesn't propose it, returns the highest stake that the player can easily
    /// afford (see <see cref="BetFactor"/>), or the lowest stake if there is none.
    /// </summary>
    public long GetRecommendedBet()
    {
        if (Stakes is not [var lowest, ..]) return 0;
        if (Stakes.Contains(m_LastBet)) return m_LastBet;
        var most = MathF.Round(Wallet.Instance.Chips / Math.Max(1, BetFactor), MidpointRounding.ToEven);
        return Stakes.LastOrDefault(stake => stake <= most, lowest);
    }

    protected override void OnCreate() => Hear(LoadEvents.OnGameDataRead, data => m_LastBet = lastStake(HttpRecord.Read<LastStakes>(data.All)));
}
