using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>The part of the game data about the boardwalk.</summary>
public sealed class BoardData : HttpRecord
{
    /// <summary>The state of the player's board. Null for players without a board.</summary>
    public PlayerBoard? Own;

    /// <summary>The item number of the player's piece.</summary>
    public int Piece;
    public IReadOnlyList<BoardwalkTileData> Tiles = [];

    /// <summary>
    /// A series of free rolls ends with a chest. These are the length of the series and the chest's item number; -1 if there is no such chest.
    /// </summary>
    public int JackpotRollNumber = -1, JackpotRollItemId = -1;

    /// <summary>The mission that gives the player their first deluxe dice. Null if there is none.</summary>
    public Mission? DeluxeGift;
    public IReadOnlyList<BoardwalkLocalizationData> Places = [];
    public IReadOnlyList<BoardwalkPaidRollBoardInfoData> PaidRollPieces = [];
    public IReadOnlyList<BoardwalkPaidRollShopItemData> PaidRollShop = [];

    /// <summary>The rewards of all boards that can be played one after the other.</summary>
    public IReadOnlyList<BoardMarks> Marks = [];

    protected override void Fields(JsonKeys keys)
    {
        keys.Inside(OwnPlayer.KEY, user =>
        {
            Own = user.Record("boardwalk", Own);
            user.Inside("looks", looks => Piece = looks.Int("tokenId", Piece));
        });
        keys.Inside("boardwalkData", board => Tiles = board.List("tiles", Tiles));
        keys.Inside("boardwalkConfig", config =>
        {
            JackpotRollNumber = config.Int("jackpotRollNum", JackpotRollNumber);
            JackpotRollItemId = config.Int("jackpotRollItemId", JackpotRollItemId);
            DeluxeGift = config.Record("boardwalkMission", DeluxeGift);
        });
        Places = keys.List("boardwalkLocalisations", Places);
        PaidRollPieces = keys.List("boardwalkPaidDiceRollStatus", PaidRollPieces);
        PaidRollShop = keys.List("boardwalkPaidRollShop", PaidRollShop);
        Marks = keys.List("boardwalkPrestigeRewardsConfig", Marks, BoardMarks.Read, static board => board.ToJson());
    }
}

/// <summary>The part of a profile about the player's board.</summary>
public sealed class PublicBoard : HttpRecord
{
    /// <summary>The number of the board on which the player is now, from 1 on.</summary>
    public int Number = 1;

    /// <summary>How many houses the player has built on this board.</summary>
    public int Houses;

    /// <inheritdoc cref="BoardData.Piece"/>
    public int Piece;

    protected override void Fields(JsonKeys keys) => keys.Inside(OwnPlayer.KEY, user =>
    {
        user.Inside("looks", looks => Piece = looks.Int("tokenId", Piece));
        user.Inside("boardwalk", board => (Number, Houses) = (board.Int("boardwalkLevel", Number), board.Int("numOfHouses", Houses)));
    });
}
