using Quillfern.Engine;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk;

public static class BoardwalkEvents
{
    /// <summary>The player's board is known, or has another state than before.</summary>
    public static readonly Event OnDataProcessed = new();

    /// <summary>A free throw has come and is booked. Whoever plays it calls <see cref="BoardwalkManager.EndRoll"/> when he has.</summary>
    public static readonly Event<BoardwalkThrowDiceResultData> OnStartDiceRoll = new();

    /// <summary>A street has another house, which is paid for. What that has brought beside it comes with it.</summary>
    public static readonly Event<BoardwalkTileData, IReadOnlyList<Reward>> OnTileUpgraded = new();

    /// <summary>The last house of the last board stands: nothing is left to build.</summary>
    public static readonly Event OnLastHouseBuilt = new();

    /// <summary>The next board lies there, and the chest of the last one is the player's.</summary>
    public static readonly Event<IReadOnlyList<Reward>> OnPrestigeBoard = new();

    /// <summary>From the request on until everything has been played.</summary>
    public static readonly Event<bool> OnLockBoardStateChanged = new();

    /// <summary>The player has dice of this kind, and wants to throw them.</summary>
    public static readonly Event<int> OnDiceChosen = new();

    /// <summary>The player wants to see this street.</summary>
    public static readonly Event<BoardwalkTileData> OnStreetChosen = new();
}
