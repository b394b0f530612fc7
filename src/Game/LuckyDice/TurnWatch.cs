using Quillfern.Engine;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Tables;

namespace Quillfern.Game.LuckyDice;

/// <summary>Watches all poker tables of the player, also those that aren't on the screen.</summary>
/// <param name="called">Called when the player's turn begins at one of them.</param>
internal sealed class TurnWatch(Action called) : Node, IUpdate
{
    private readonly HashSet<BaseGame> m_Waiting = [.. GamesController.Instance.Games.Where(IsWaiting)];

    public void Update()
    {
        var (games, hasBegun) = (GamesController.Instance.Games, false);
        for (var i = 0; i < games.Count; i++)
        {
            if (!IsWaiting(games[i])) m_Waiting.Remove(games[i]);
            else if (m_Waiting.Add(games[i])) hasBegun = true;
        }
        if (hasBegun) called();
    }

    private static bool IsWaiting(BaseGame game) => game is PokerGame { Table.IsUserToAct: true };
}
