using System.Text.Json.Nodes;
using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Boardwalk.Packs;
using Quillfern.Game.Boardwalk.Prestige;
using Quillfern.Game.Boardwalk.Rolls;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.Boardwalk.View;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Items;
using Quillfern.Game.Lobby.Hub;
using Quillfern.Game.Shop;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Boardwalk;

public static class BoardwalkExhibits
{
    /// <summary>Kind, colour, name, what it pays and how far it is built.</summary>
    private static readonly (string Type, string Color, string Key, long Pays, int Level)[] m_Tiles =
    [
        ("go", "", "BW_GO", 3_750, 0), ("street", "brown", "BW_BROWN_1", 750, 4), ("treasure_chest", "", "BW_TREASURE_CHEST", 0, 0), ("street", "brown", "BW_BROWN_2", 750, 5),
        ("train_station", "", "BW_STATION_1", 4_500, 0), ("street", "light_blue", "BW_LIGHT_BLUE_1", 1_125, 2), ("chance", "", "BW_CHANCE", 0, 0), ("street", "light_blue", "BW_LIGHT_BLUE_2", 1_125, 1),
        ("power_plant", "", "BW_POWER_PLANT", 450, 0), ("roll_again", "", "BW_ROLL_AGAIN", 0, 0), ("street", "pink", "BW_PINK_1", 1_500, 3), ("street", "pink", "BW_PINK_2", 1_500, 1),
        ("street", "pink", "BW_PINK_3", 1_500, 2), ("train_station", "", "BW_STATION_2", 4_500, 0), ("street", "orange", "BW_ORANGE_1", 1_875, 4), ("treasure_chest", "", "BW_TREASURE_CHEST", 0, 0),
        ("street", "orange", "BW_ORANGE_2", 1_875, 1), ("street", "orange", "BW_ORANGE_3", 1_875, 0), ("roll_again", "", "BW_ROLL_AGAIN", 0, 0), ("street", "red", "BW_RED_1", 2_250, 5),
        ("chance", "", "BW_CHANCE", 0, 0), ("street", "red", "BW_RED_2", 2_250, 2), ("street", "red", "BW_RED_3", 2_250, 1), ("train_station", "", "BW_STATION_3", 4_500, 0),
        ("street", "yellow", "BW_YELLOW_1", 3_000, 3), ("street", "yellow", "BW_YELLOW_2", 3_000, 1), ("street", "yellow", "BW_YELLOW_3", 3_000, 0), ("pump_house", "", "BW_PUMP_HOUSE", 450, 0),
        ("street", "green", "BW_GREEN_1", 3_750, 2), ("treasure_chest", "", "BW_TREASURE_CHEST", 0, 0), ("street", "green", "BW_GREEN_2", 3_750, 0), ("train_station", "", "BW_STATION_4", 4_500, 0),
        ("chance", "", "BW_CHANCE", 0, 0), ("street", "dark_blue", "BW_DARK_BLUE_1", 5_250, 3), ("roll_again", "", "BW_ROLL_AGAIN", 0, 0), ("street", "dark_blue", "BW_DARK_BLUE_2", 5_250, 4),
    ];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("BoardwalkPopup", static () =>
            {
                Lay(3, 5, isReady: true);
                return new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer { Name = "Popups" } } };
            },
            State("Ready", 3, 5, isReady: true, static _ => { }),
            State("Finished", 10, 19, isReady: false, static _ => { }),
            State("Street", 3, 5, isReady: true, static popups => popups.Find<BoardView>().Single().Pressed?.Invoke(5)),
            State("Station", 3, 4, isReady: true, static popups => popups.Find<BoardView>().Single().Pressed?.Invoke(4)),
            State("Built", 3, 5, isReady: true, static _ => Build()),
            State("Boards", 3, 5, isReady: true, static popups => popups.Show<PrestigePopup>()),
            State("Seventh roll", 3, 5, isReady: false, static popups => popups.Show(new RollRow(5, 7, 0))),
            State("Chest won", 3, 5, isReady: false, static popups => popups.Show(new RollRow(7, 7, 0))),
            State("Deluxe", 3, 5, isReady: true, static popups =>
            {
                popups.Find<BoardScreen>().Single().Show(new BoardwalkPaidRollConfigData { DiceType = "jade", JackpotAmount = 756_000, Position = 34 });
                popups.Find<BoardView>().Single().Factors = [.. Enumerable.Range(0, 36).Select(static tile => 2 + tile % 3)];
            }),
            State("Thrown", 3, 32, isReady: true, static _ => Throw([4, 4], 4, new(ThrowDiceAction.ReceiveChips, 3_000))),
            State("Chance", 3, 4, isReady: true, static _ => Throw([1, 1], 6, new(ThrowDiceAction.ReceiveChips, 4_500)))),
        new("CardPackOpeningPopup", static () =>
            {
                Lay(3, 5, isReady: true);
                return new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer { Name = "Popups" } } };
            },
            Packs("One", 1, 4), Packs("Several", 3, 12)),
        ShopExhibits.Popup("DiceShopPopup", ("Jade", static popups => popups.Show(new DiceOffer(ItemManager.Instance.GetItemData(ItemIds.JADE_DICE)!, 756_000)))),
        new("BoardwalkHUDButton", static () =>
        {
            Lay(1, 0, isReady: true);
            return LobbyExhibits.With([new BoardwalkHUDButton { Place = HudPlace.Board }]);
        }),
    ];

    private static ExhibitState State(string name, int board, int position, bool isReady, Action<PopupLayer> show) => new(name, node => node.AddComponent(new OnceAlive(() =>
    {
        Lay(board, position, isReady);
        var popups = (PopupLayer)node.Children[1];
        popups.Show<BoardwalkPopup>();
        show(popups);
    })));

    private static void Lay(int board, int position, bool isReady)
    {
        UserManager.Instance.Information = new UserInformation { UserID = 0, Name = "Thistledown", Level = 27, Chips = 1_284_350, HalvestraMoney = 462 };
        var isFinished = board == 10;
        var data = new JsonObject
        {
            ["user"] = new JsonObject
            {
                [PlayerBoard.KEY] = new PlayerBoard
                {
                    BoardwalkLevel = board,
                    PositionIndex = position,
                    NextDiceRoll = isReady ? 0 : TimeManager.Instance.GetLongServerTimeSeconds() + 761,
                    Tiles = [.. m_Tiles.Select((tile, i) => new BuiltTile { TileId = i + 1, Level = tile.Type != "street" ? 0 : isFinished ? 5 : tile.Level })],
                }.ToJson(),
            },
            ["boardwalkPrestigeRewardsConfig"] = new JsonArray([.. Enumerable.Range(0, 10).Select(static _ => new JsonObject
            {
                ["levels"] = new JsonObject(new[] { 5, 15, 30, 50, 75, 100 }.Select(static mark =>
                    KeyValuePair.Create($"{mark}", (JsonNode?)new JsonObject { ["rewards"] = new JsonArray(Prize.Item(ItemIds.GOLDEN_CARD_PACK).ToJson()) }))),
            })]),
            ["boardwalkData"] = new JsonObject
            {
                ["tiles"] = new JsonArray([.. m_Tiles.Select(static (tile, i) => new BoardwalkTileData
                {
                    Index = i,
                    ID = i + 1,
                    ItemID = 1001 + i,
                    Type = BoardwalkConverter.ConvertTileType(tile.Type),
                    Color = BoardwalkConverter.ConvertTileColor(tile.Color),
                    LanguageKey = tile.Key,
                    Levels = [.. new[] { 1, 2, 4, 7, 12, 20 }.Take(tile.Type == "street" ? 6 : 1).Select((times, level) => new BoardwalkTileLevelData { Level = level, Reward = tile.Pays * times, CardsRequired = level + 1, UpgradePrice = 2 + 2 * level })],
                }.ToJson())]),
            },
        };
        BoardwalkManager.Instance.Take(BoardwalkData.Read(JsonText.Parse(data.ToJsonString())));
    }

    private static ExhibitState Packs(string name, int count, int streets) => new(name, node => node.AddComponent(new OnceAlive(() =>
    {
        var names = m_Tiles.Where(static tile => tile.Type == "street").Take(streets).ToArray();
        ((PopupLayer)node.Children[1]).Show(new OpenedPacks(
            new ItemData { Type = ItemTypes.CARD_PACK, ImageUrl = "art/items/pack_golden" },
            count,
            [.. names.Select(static (tile, i) => new DrawnCard(new ItemData { LanguageKeyName = tile.Key }, 1 + i % 2, BoardwalkConverter.ConvertTileColor(tile.Color), 1 + i % 4, i % 5))]));
    })));

    private static void Build()
    {
        var tile = BoardwalkManager.Instance.BoardwalkData!.Tiles[5];
        tile.SetLevel(tile.Level + 1);
        BoardwalkEvents.OnTileUpgraded.Raise(tile, []);
    }

    private static void Throw(int[] dice, int end, BoardwalkThrowDiceActionData action) =>
        BoardwalkEvents.OnStartDiceRoll.Raise(new BoardwalkThrowDiceResultData { Success = true, Rolls = [new() { RollResult = dice, TileIndex = end, Actions = [action], CanCountDoubleRoll = false }] });
}
