/*
 * Connects the board game to the rest of the server. Begin fills the item catalogue, shop,
 * schedule, calendar and missions, and AddTo routes the game's commands to BoardGame, DeluxeDice
 * and CardPacks. These share one BoardStore, from which each request loads the player's board
 * afresh, while BoardGame and DeluxeDice also share the rolling party and the luck from LuckOf.
 * Results chosen by a test live only in memory, in m_Chosen. The items feature must be available
 * before Begin runs.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Calendar;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Items;
using Quillfern.Server.Missions;
using Quillfern.Server.Shop;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Boardwalk;

/// <summary>The boardwalk: a ring of streets on which players roll dice, move a piece, earn chips and build.</summary>
public sealed class BoardwalkFeature(Services services) : Feature
{
    private const int GIFT = 9001;
    /// <summary>
    /// The key under which GiveMoonstone records its gifts. With another key the recorded weeks
    /// would no longer be found, and players would get a second die in a running week.
    /// </summary>
    private const string MOONSTONE = "moonstone_dice";

    private readonly BoardStore m_Boards = new(services.Database);
    private readonly RollingParty m_Party = new(services.Schedule);

    /// <summary>
    /// A gift of the first deluxe dice for players whose level is high enough. Each die is a reward of its own, since the game counts the
    /// rewards.
    /// </summary>
    private readonly GiftMission m_Gift = new(services, GIFT, "boardwalk", [.. Enumerable.Repeat(Prize.Item(ItemIds.JADE_DICE), 3)])
    {
        Title = "MISSION_DELUXE_GIFT",
        Description = "MISSION_DELUXE_GIFT_INFO",
    };

    private BoardGame? m_Game;
    private DeluxeDice? m_Deluxe;

    /// <summary>By player, the results that a test has chosen for the next rolls and cards.</summary>
    private readonly Dictionary<int, Luck> m_Chosen = [];

    public override string Name => "board";

    public override IReadOnlyList<string> Storage => [.. BoardStore.Storage, DeluxeDice.STORAGE, .. GiftMission.StorageFor(GIFT, "board_gift")];

    /// <summary>
    /// Created on first use, since a field initializer can't refer to instance members such as
    /// Items and LuckOf.
    /// </summary>
    private BoardGame Game => m_Game ??= new BoardGame(services, Items, m_Boards, m_Party, LuckOf);

    /// <summary>
    /// DeluxeDice moves the piece on the board that it gets from Of and doesn't save that board.
    /// The position for ordinary rolls stays untouched only because Of returns a new Board at each
    /// call; a cache in the store would break this.
    /// </summary>
    private DeluxeDice Deluxe => m_Deluxe ??= new DeluxeDice(services, m_Boards.Of, LuckOf, m_Party.FactorOf);

    private ItemsFeature Items => services.Get<ItemsFeature>() ?? throw new InvalidOperationException("The board needs items.");

    public override void Begin()
    {
        Items.Catalogue.Add([.. CardPacks.Catalogue, .. BoardChests.All]);
        // Label goes through the packs that are in the catalogue at this moment, so a card pack
        // added later would have no list of its cards.
        CardPacks.Label(Items.Catalogue);
        // IsFor is a function, so the firefly week is looked up whenever the shop asks and not
        // once at the start. The other dice pass the first half of the condition and are for sale
        // at any time.
        foreach (var package in DicePacks.All)
            services.Get<ShopFeature>()?.Sell(new(package) { IsFor = _ => package.Items[0].ItemId != ItemIds.MOONSTONE_DICE || FireflyWeek is not null });
        // As with FireflyWeek, the extra seconds keep the package available for a while after the
        // sale, so that a payment already begun can still be completed.
        services.Get<ShopFeature>()?.Sell(new(DiceSale.Package)
        { IsFor = _ => services.Schedule.Now(GameEventKinds.DICE_SALE, Ware.SECONDS_TO_PAY) is not null });
        // Using a token makes it the player's piece. Change returns true, which becomes the result
        // of the use.
        Items.Uses[ItemTags.TOKEN] = (call, token) => Change(call.PlayerId, board => board.Token = token.ItemId);
        // The last function compares the colour that belongs to a number with the "streetColor" of
        // a wish, so that a party of a certain colour can be asked for.
        services.Schedule.Plan(
            GameEventKinds.ROLLING_PARTY,
            Rhythms.Weekly(DayOfWeek.Sunday),
            static (number, wish) => RollingParty.ColourOf(number) == wish.Text("streetColor"));
        services.Schedule.Plan(GameEventKinds.DICE_SALE, Rhythms.Weekly(DayOfWeek.Saturday, DayOfWeek.Sunday));
        services.Get<CalendarFeature>()?.Add(GameEventKinds.ROLLING_PARTY, RollingParty.Describe);
        services.Get<CalendarFeature>()?.Add(GameEventKinds.DICE_SALE, static _ => DiceSale.Describe());
        // Only a board that is both finished and the last rules out missions to upgrade streets.
        // With a finished board before the last, the player can still move on and build again.
        services.Get<MissionsFeature>()?.Abilities[MissionKeywords.UPGRADE_STREETS] = player => m_Boards.Of(player) is not { IsFinished: true, IsLast: true };
        m_Gift.Begin();
    }

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig) => dataPairs[BoardwalkSettings.HAS_DELUXE_DICE] = "true";

    public override void AddTo(Commands commands)
    {
        // Reading Items here throws if there is no items feature. The references to Deluxe's
        // methods below also create that object during registration, whereas the lambdas leave
        // Game until it is first used.
        var packs = new CardPacks(services, Items, m_Boards.Of);
        commands.On<GetPaidRollConfigs, PaidRollConfigsResult>(Deluxe.Describe);
        commands.On<ThrowPaidDice, BoardwalkPaidRollResponseData>(Deluxe.Throw);
        commands.On<ThrowDice, BoardwalkThrowDiceResultData>((call, _) => Game.Throw(call));
        commands.On<UpgradeTile, TileUpgraded>((call, request) => Game.Build(call, request.TileId));
        commands.On<UpgradeBoard, BoardUpgraded>((call, _) => Game.MoveOn(call.Player.Id));
        // Has comes first, so a choice with an unknown edition or language leaves the board
        // unchanged and is answered with Success = false.
        commands.On<ChooseLocalization, LocalizationChosen>((call, choice) => new()
        {
            Success = Editions.Has(choice) && Change(call.Player.Id, board => board.Edition = choice.LocalizationID),
        });
        commands.On<OpenCardPack, CardPackOpened>(packs.Open);
    }

    /// <summary>The current firefly week, also while players can still pay for what was sold in it. Null at other times.</summary>
    private Occasion? FireflyWeek => services.Schedule.Now(ItemsFeature.FIREFLIES, Ware.SECONDS_TO_PAY);

    public override void AddGameData(Account player, JsonObject gameData)
    {
        // Loading the game data counts as the log-in, so this method can change what the player
        // owns and isn't a mere read.
        GiveMoonstone(player);
        var board = m_Boards.Of(player.Id);
        new BoardData
        {
            // NumRolls carries Place, while Throws only decides whether the next roll is the
            // first. Tiles lists just the streets with houses; a street that is missing has level
            // 0.
            Own = new()
            {
                BoardwalkLevel = board.Number,
                PositionIndex = board.Position,
                NextDiceRoll = Game.NextThrow(board),
                DiceRollUsed = board.ThrownAt,
                NumRolls = board.Place,
                FirstRoll = board.Throws == 0,
                LocalisationId = board.Edition,
                LanguageId = 1,
                Tiles = [.. board.Streets.Where(static street => street.Level > 0)
                    .Select(static street => new BuiltTile { TileId = street.ID, Level = street.Level })],
            },
            Piece = PieceOf(player.Id, board),
            Tiles = board.Tiles,
            JackpotRollNumber = BoardGame.CHEST_PLACE,
            JackpotRollItemId = ItemIds.ROLL_CHEST,
            DeluxeGift = m_Gift.Of(player),
            Places = Editions.All,
            PaidRollPieces = Deluxe.PlacesOf(player.Id),
            PaidRollShop = [.. Deluxe.ShopOf(player.Id, services.Schedule.Of(ItemsFeature.FIREFLIES).FirstOrDefault())],
            Marks = Marks.OfAll(),
        }.AddTo(gameData);
    }

    /// <summary>Gives a moonstone die to each player who can roll deluxe dice, at their first log-in in each firefly week.</summary>
    private void GiveMoonstone(Account player)
    {
        // The start of the week identifies it: if 1000 is recorded, a second log-in in the week
        // that starts at 1000 gives nothing, but one in the week that starts at 2000 does. Now is
        // asked without extra seconds here, so the time left for payments brings no gift. Players
        // below the level aren't recorded and can still get the die later in the week.
        if (player.Level < GiftMission.LEVEL || services.Schedule.Now(ItemsFeature.FIREFLIES) is not { } week
            || services.Rations.LastOf(player.Id, MOONSTONE) == week.Start) return;
        // Recorded before the die is given, so that a failure in between can't lead to a second
        // one.
        services.Rations.Record(player.Id, MOONSTONE, week.Start);
        services.Purse.Give(player.Id, Prize.Item(ItemIds.MOONSTONE_DICE));
    }

    /// <summary>Adds the player's piece and how far they have built to their profile, which everybody may see.</summary>
    public override void Describe(int player, JsonObject profile)
    {
        // A villager's board is worked out from the villager and the clock, so the store isn't
        // asked for it.
        if (Villager.Find(player) is { } villager)
        {
            var built = VillagerBoard.Of(villager, services.Clock.Seconds);
            new PublicBoard { Number = built.Number, Houses = built.Houses, Piece = built.Piece }.AddTo(profile);
            // The pieces are added only if the profile already has its list of items; otherwise
            // they are silently left out. Whatever creates that list must therefore run before
            // this.
            foreach (var piece in built.Won) (profile[OwnedItem.LIST] as JsonArray)?.Add(new OwnedItem { ItemId = piece, Amount = 1 }.ToJson());
            return;
        }
        var board = m_Boards.Of(player);
        new PublicBoard { Number = board.Number, Houses = board.Upgrades, Piece = PieceOf(player, board) }.AddTo(profile);
    }

    /// <summary>Returns the player's piece. Players who have never chosen one have a piece that follows from their account number.</summary>
    private static int PieceOf(int player, Board board) =>
        board.Token is > 0 and var token ? token : ItemIds.TOKENS + player % ItemIds.FREE_TOKENS;

    /// <summary>Whether the player has all cards for the next level of some street, but too little board money.</summary>
    public bool LacksOnlyMoney(Account player) => m_Boards.Of(player.Id).Streets.Any(street =>
        street is { IsMaxLevel: false, Current: { } next } && next.UpgradePrice > player.Gold
            && Items.AmountOf(player.Id, street.ItemID) >= next.CardsRequired);

    public override void Audit(int player, JsonObject ledger)
    {
        var board = m_Boards.Of(player);
        ledger["board"] = new JsonObject
        {
            ["number"] = board.Number,
            ["position"] = board.Position,
            ["upgrades"] = board.Upgrades,
            ["throws"] = board.Throws,
            ["place"] = board.Place,
        };
    }

    /// <summary>
    /// Handles the test switches "dice", which chooses the next rolls and cards, and "board", which changes the state of a player's board.
    /// </summary>
    public override JsonObject? Turn(string name, JsonElement order)
    {
        var player = order.Int("userId");
        switch (name)
        {
            case "dice":
                // LuckOf hands out this same object for all later rolls until another "dice" order
                // replaces it. Rolls are lists of eyes such as [[3, 4], [6, 6]], and factors go by
                // tile index, with 0 for the start. Cards are pairs: ["move", 5] moves the piece,
                // and any other word, as in ["chips", 200], pays chips.
                m_Chosen[player] = new(Random.Shared)
                {
                    Rolls = new(order.Array("rolls").Select(static roll => roll.EnumerateArray().Select(static eyes => eyes.GetInt32()).ToArray())),
                    Factors = order.Member("factors") is { ValueKind: JsonValueKind.Object } factors
                        ? factors.EnumerateObject()
                            .ToDictionary(static tile => int.Parse(tile.Name, CultureInfo.InvariantCulture), static tile => tile.Value.GetInt32())
                        : [],
                    Cards = new(order.Array("cards").Select(static card =>
                        new BoardwalkThrowDiceActionData($"{card[0]}" == "move" ? ThrowDiceAction.Move : ThrowDiceAction.ReceiveChips, card[1].GetInt64()))),
                };
                return [];
            case "board":
                Set(player, order);
                return [];
            default:
                // Null says that the name isn't a switch of this feature, whereas the empty
                // objects above say that the order was carried out.
                return null;
        }
    }

    private Luck LuckOf(int player) => m_Chosen.GetValueOrDefault(player) ?? new Luck(Random.Shared);

    /// <summary>
    /// Loads, changes and saves in one step. The result is always true, which lets callers use the
    /// change as part of an expression.
    /// </summary>
    private bool Change(int player, Action<Board> change)
    {
        var board = m_Boards.Of(player);
        change(board);
        m_Boards.Save(player, board);
        return true;
    }

    private void Set(int player, JsonElement order)
    {
        var old = m_Boards.Of(player);
        // Starts from a new board, and what the order doesn't mention is taken from the old one. A
        // position off the board throws before anything is saved. Throws is at least 1, so the
        // next roll doesn't count as the player's first. For "nextDiceRoll" only its presence
        // matters: ThrownAt becomes 0 whatever the value.
        var board = new Board(order.Int("prestige", old.Number))
        {
            Position = order.Int("position", old.Position) is var position && position >= 0 && position < BoardPlan.Size
                ? position
                : throw new FormatException("There is no such tile."),
            Throws = Math.Max(1, old.Throws),
            Place = order.Int("numRolls", old.Place),
            ThrownAt = order.Has("nextDiceRoll") ? 0 : old.ThrownAt,
            Edition = old.Edition,
            Token = old.Token,
        };
        // A street's own entry in "levels" wins over "allLevels", and that over the old level.
        // With {"levels": {"2": 3}, "allLevels": 1}, the street with ID 2 gets 3 and the others
        // get 1, before the limits are applied.
        foreach (var street in board.Streets)
            street.SetLevel(
                Math.Clamp(order.Member("levels").Int($"{street.ID}", order.Int("allLevels", old.Tiles[street.Index].Level)), 0, BoardPlan.TOP_LEVEL));
        m_Boards.Save(player, board);
    }
}
