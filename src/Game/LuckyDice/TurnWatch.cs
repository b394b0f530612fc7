using Quillfern.Engine;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Tables;

namespace Quillfern.Game.LuckyDice;

/// <summary>Watches all poker tables of the player, also those that aren't on the screen.</summary>
/// <param name="called">Called when the player's turn begins at one of them.</param>
internal sealed class TurnWatch(Action called) : Node, IUpdate
{
    /// <summary>The number of tables that wait for the player.</summary>
    private int m_Waiting = CountWaiting();

    public void Update()
    {
        var before = m_Waiting;
        m_Waiting = CountWaiting();
        if (m_Waiting > before) called();
    }

    private static int CountWaiting()
    {
        var (games, waiting) = (GamesController.Instance.Games, 0);
        for (var i = 0; i < games.Count; i++)
            if (games[i] is PokerGame { Table.IsUserToAct: true }) waiting++;
        return waiting;
    }
}
