using Quillfern.Engine;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk;

public static class BoardwalkEvents
{
    /// <summary>
    /// Raised when the player's board has been loaded, when its piece, place or language has changed, when a rolling party has begun or
    /// ended, and when the player has claimed their first deluxe dice.
    /// </summary>
    public static readonly Event OnDataProcessed = new();

    /// <summary>
    /// Raised when the server has rolled the free dice. The view that shows the roll calls <see cref="BoardwalkManager.EndRoll"/> when the
    /// show is over.
    /// </summary>
    public static readonly Event<BoardwalkThrowDiceResultData> OnStartDiceRoll = new();

    /// <summary>Raised when a house has been built, with its street and the rewards for building it.</summary>
    public static readonly Event<BoardwalkTileData, IReadOnlyList<Reward>> OnTileUpgraded = new();

    /// <summary>Raised when the player has moved on to the next board, with the rewards for the finished board.</summary>
    public static readonly Event<IReadOnlyList<Reward>> OnPrestigeBoard = new();

    /// <summary>Raised with true when a roll is requested, and with false when the roll has been shown or has failed.</summary>
    public static readonly Event<bool> OnLockBoardStateChanged = new();

    /// <summary>Raised with the item number of the dice that the player wants to roll.</summary>
    public static readonly Event<int> OnDiceChosen = new();

    /// <summary>Raised when the player wants to see a street.</summary>
    public static readonly Event<BoardwalkTileData> OnStreetChosen = new();
}
