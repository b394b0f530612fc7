using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.SideGames;

/// <summary>
/// The stakes that the game proposes, since the player had them in their last rounds. A part of the game data; -1 if nothing is proposed.
/// </summary>
public sealed class LastStakes : HttpRecord
{
    public long Tower = -1;

    /// <summary>The highest chip of the player's last paid roll.</summary>
    public long LuckyDice = -1;

    protected override void Fields(JsonKeys keys) => keys.Inside("sideGamesConfig", games =>
    {
        Tower = games.Long("towerGamePreselectedBet", Tower, unless: -1);
        LuckyDice = games.Long("luckyDicePreselectedBet", LuckyDice, unless: -1);
    });
}
