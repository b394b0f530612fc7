using Quillfern.Game.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk;

public static class BoardwalkEvents
{
    /// <summary>The player's board is known, or has another state than before.</summary>
    public static Action? OnDataProcessed;

    /// <summary>A free throw has come and is booked. Whoever plays it calls <see cref="BoardwalkManager.EndRoll"/> when he has.</summary>
    public static Action<BoardwalkThrowDiceResultData>? OnStartDiceRoll;

    /// <summary>A street has another house, which is paid for. What that has brought beside it comes with it.</summary>
    public static Action<BoardwalkTileData, IReadOnlyList<Reward>>? OnTileUpgraded;

    /// <summary>The last house of the last board stands: nothing is left to build.</summary>
    public static Action? OnLastHouseBuilt;

    /// <summary>The next board lies there, and the chest of the last one is the player's.</summary>
    public static Action<IReadOnlyList<Reward>>? OnPrestigeBoard;

    /// <summary>From the request on until everything has been played.</summary>
    public static Action<bool>? OnLockBoardStateChanged;

    /// <summary>The player has dice of this kind, and wants to throw them.</summary>
    public static Action<int>? OnDiceChosen;

    /// <summary>The player wants to see this street.</summary>
    public static Action<BoardwalkTileData>? OnStreetChosen;
}
