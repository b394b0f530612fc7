using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk;

public static class BoardwalkEvents
{
    /// <summary>The player's board is known, or has another state than before.</summary>
    public static Action? OnDataProcessed;

    /// <summary>A free throw has come and is booked. Whoever plays it calls <see cref="BoardwalkManager.EndRoll"/> when he has.</summary>
    public static Action<BoardwalkThrowDiceResultData>? OnStartDiceRoll;

    /// <summary>From the request on until everything has been played.</summary>
    public static Action<bool>? OnLockBoardStateChanged;
}
