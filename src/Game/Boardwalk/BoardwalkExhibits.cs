using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Collection;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Boardwalk.Editions;
using Quillfern.Game.Boardwalk.Packs;
using Quillfern.Game.Boardwalk.Prestige;
using Quillfern.Game.Boardwalk.Rolls;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.Boardwalk.View;
using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Boardwalk;

public static class BoardwalkExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("BoardwalkPopup", static () =>
            {
                BoardwalkSamples.Lay(3, 5, isReady: true);
                return new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer { Name = "Popups" } } };
            },
            State("Ready", 3, 5, isReady: true, static _ => { }),
            State("Finished", 10, 19, isReady: false, static _ => { }),
            State("Street", 3, 5, isReady: true, static popups => popups.Find<BoardView>().Single().Pressed?.Invoke(5)),
            State("Station", 3, 4, isReady: true, static popups => popups.Find<BoardView>().Single().Pressed?.Invoke(4)),
            State("Built", 3, 5, isReady: true, static _ => Build()),
            State("Help", 3, 5, isReady: true, static popups => ((RoundButton)popups.Find("BoardHelp")!).Press()),
            State("Boards", 3, 5, isReady: true, static popups => popups.Show<PrestigePopup>()),
            State("Party", 3, 5, isReady: true, static _ => Celebrate("street", "red")),
            State("Party of stations", 3, 5, isReady: true, static _ => Celebrate("train_station", "")),
            State("Seventh roll", 3, 5, isReady: false, static popups => popups.Show(new RollRow(5, 7, 0))),
            State("Chest won", 3, 5, isReady: false, static popups => popups.Show(new RollRow(7, 7, 0) { IsWon = true })),
            State("Chest claimed", 3, 5, isReady: false, static popups => popups.Show(new RollRow(7, 7, 0))),
            State("Deluxe", 3, 5, isReady: true, static popups => ShowDeluxe(popups, 34)),
            State("Deluxe win", 3, 5, isReady: true, static popups =>
            {
                ShowDeluxe(popups, 1);
                // A real roll hides the jackpot to make room for the win, so the exhibit does the same.
                popups.Find("Jackpot")!.Parent!.Active = false;
                var windows = popups.Find<BoardView>().Single().Factors!;
                windows.Stop(0, 6, 0);
                windows.ReachStart(isPassing: true);
                windows.Pay(0);
                popups.Find<JackpotBoard>().Single().Show(false);
                var reward = Reward.Preview(Prize.Chips(1_090_000)) with { Title = Text.Key("BW_PASSED_X", ("NAME", Text.Key("BW_GO"))) };
                var win = new DeluxeWin(reward, 155_000, WinSize.Ultra, 1, isFirst: true);
                popups.Find<BoardScreen>().Single().Add(win);
                win.Run(win.Play());
            }),
            State("Thrown", 3, 32, isReady: true, static _ => Throw([4, 4], 4, new(ThrowDiceAction.ReceiveChips, 3_000))),
            State("Chance", 3, 4, isReady: true, static _ => Throw([1, 1], 6, new(ThrowDiceAction.ReceiveChips, 4_500))),
            State("Chance, move", 3, 30, isReady: true, static _ => Throw([1, 1], 35, new(ThrowDiceAction.Move, 3))),
            State("Mountains", 3, 5, isReady: true, static _ => { }, "snowpeak"),
            State("Mountains, street", 3, 5, isReady: true, static popups => popups.Find<BoardView>().Single().Pressed?.Invoke(5), "snowpeak"),
            State("Mountains, treasure", 5, 13, isReady: true, static _ => Throw([1, 1], 15, new(ThrowDiceAction.ReceiveChips, 4_500)), "snowpeak")),
        new("PaidDiceRollIntroductionPopup", static () => new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer { Name = "Popups" } } },
            new ExhibitState("Shown", static node =>
                node.AddComponent(new RunOnStart(() => ((PopupLayer)node.Children[1]).Show<PaidDiceRollIntroductionPopup>())))),
        new("CardPackOpeningPopup", static () =>
            {
                BoardwalkSamples.Lay(3, 5, isReady: true);
                return new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer { Name = "Popups" } } };
            },
            Packs("One", 1, 4), Packs("Several", 3, 12), Packs("Mountains", 3, 22, "snowpeak")),
        ShopExhibits.Popup(
            "DiceShopPopup", ("Jade", static popups => ShowDice(popups, isCheaper: false)), ("Sale", static popups => ShowDice(popups, isCheaper: true))),
        new("CollectionPopup", static () => new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer { Name = "Popups" } } },
            Shelves("Pieces", AppearanceTypes.TOKEN), Shelves("Emoticons", AppearanceTypes.EMOTICON), Shelves("Stickers", ItemTags.CHAT_STICKER),
            Shelves("Limited", ItemTags.CHAT_STICKER, "STICKER_FLUTTER")),
        new("BoardwalkHUDButton", static () =>
        {
            BoardwalkSamples.Lay(1, 0, isReady: true);
            return LobbyExhibits.With([new BoardwalkHUDButton { Place = HudPlace.Board }]);
        }, new ExhibitState("Dice in hand", static _ => BoardwalkSamples.Lay(1, 0, isReady: false)), new ExhibitState("Sale", static _ =>
        {
            ShopExhibits.FillShelves();
            Sell(isCheaper: true);
        })),
    ];

    /// <param name="place">The tile where the piece of the jade dice stands.</param>
    private static void ShowDeluxe(PopupLayer popups, int place)
    {
        BoardwalkManager.Instance.BoardwalkData!.PaidRollPlaces[1] = place;
        popups.Find<BoardScreen>().Single().Show(ItemIds.JADE_DICE, new BoardwalkPaidRollConfigData
        {
            ConfigId = 1,
            DiceType = "jade",
            JackpotAmount = 756_000,
            TileMultiplierValues = [.. new[] { 2, 3, 4, 6 }.Select(static factor => new BoardwalkTileMultiplierGraphicData { Multiplier = factor })],
        });
    }

    private static void ShowDice(PopupLayer popups, bool isCheaper)
    {
        Sell(isCheaper);
        BoardwalkSamples.Lay(3, 5, isReady: true);
        popups.Show(new DiceOffer(ItemManager.Instance.GetItemData(ItemIds.JADE_DICE)!));
    }

    private static void Sell(bool isCheaper)
    {
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        var data = new GameEventsResult();
        if (isCheaper) data.Events[GameEventKinds.DICE_SALE] = [new() { StartDate = now - 60, EndDate = now + 560_000, Original = 2202, Replacement = 2241 }];
        GameEventsManager.Instance.Apply(data);
    }

    private static void Celebrate(string tiles, string colour)
    {
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        GameEventsManager.Instance.Apply(new()
        {
            Events =
            {
                [GameEventKinds.ROLLING_PARTY] = [new()
                {
                    StartDate = now - 60,
                    EndDate = now + 40_000,
                    TileType = tiles,
                    StreetColor = colour,
                    ChipsMultiplier = 2,
                    CooldownSeconds = 300,
                }],
            },
        });
    }

    private static ExhibitState State(string name, int board, int position, bool isReady, Action<PopupLayer> show, string place = "harbour") =>
        new(name, node => node.AddComponent(new RunOnStart(() =>
    {
        ShopExhibits.FillShelves();
        BoardwalkSamples.Lay(board, position, isReady);
        BoardwalkManager.Instance.BoardwalkData!.Edition = EditionOf(place);
        var popups = (PopupLayer)node.Children[1];
        popups.Show<BoardwalkPopup>();
        show(popups);
    })));

    private static BoardEdition EditionOf(string place) => new(new() { LanguageKey = "BOARD_" + place.ToUpperInvariant() }, new()
    {
        LanguageLabel = place,
        Translations =
        [
            .. BoardwalkSamples.Tiles
                .Select(tile => new BoardText { Key = tile.Key, Text = tile.Key.Replace("BW", place.ToUpperInvariant(), StringComparison.Ordinal) })
                .Where(static name => LanguageManager.Instance.Knows(name.Text)),
        ],
    });

    /// <param name="picked">The item that is selected; null for the first one.</param>
    private static ExhibitState Shelves(string name, string kind, string? picked = null) => new(name, node => node.AddComponent(new RunOnStart(() =>
    {
        BoardwalkSamples.Lay(3, 5, isReady: true);
        var popups = (PopupLayer)node.Children[1];
        popups.Show(new CollectionToSee(kind));
        if (picked is not null) ((Pressable)popups.Find(picked)!).Press();
    })));

    private static ExhibitState Packs(string name, int count, int streets, string place = "harbour") => new(name, node => node.AddComponent(new RunOnStart(() =>
    {
        BoardwalkManager.Instance.BoardwalkData!.Edition = EditionOf(place);
        var names = BoardwalkSamples.Tiles.Where(static tile => tile.Type == "street").Take(streets).ToArray();
        ((PopupLayer)node.Children[1]).Show(new OpenedPacks(
            new ItemData { Type = ItemTypes.CARD_PACK, ImageUrl = "art/items/pack_golden" },
            count,
            [
                .. names.Select(static (tile, i) =>
                {
                    var (item, colour) = (new ItemData { LanguageKeyName = tile.Key }, BoardwalkConverter.ConvertTileColor(tile.Color));
                    return new DrawnCard(item, 1 + i % 2, colour, 1 + i % 4, i % 5) { Spares = i % 5 == 0 ? 1 + i % 2 : 0, Worth = 10_000 };
                }),
            ]));
    })));

    private static void Build()
    {
        var tile = BoardwalkManager.Instance.BoardwalkData!.Tiles[5];
        tile.SetLevel(tile.Level + 1);
        BoardwalkEvents.OnTileUpgraded.Raise(tile, []);
    }

    private static void Throw(int[] dice, int end, BoardwalkThrowDiceActionData action)
    {
        BoardwalkManager.Instance.Lock(true);
        BoardwalkEvents.OnStartDiceRoll.Raise(new BoardwalkThrowDiceResultData
        {
            Success = true,
            Rolls = [new() { RollResult = dice, TileIndex = end, Actions = [action], CanCountDoubleRoll = dice[0] == dice[1] }],
        });
    }
}
