using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Build;
using Quillfern.Game.Boardwalk.Editions;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Boardwalk;

/// <summary>Manages the player's board and sends their requests. The server decides and pays; the game only shows the result.</summary>
public sealed class BoardwalkManager : PlayerManager<BoardwalkManager>
{
    private const string JACKPOT = "boardJackpot";

    private readonly Busy m_Building = new();

    /// <summary>The player's board. Null until the server has sent it, and for players without a board.</summary>
    public BoardwalkData? BoardwalkData { get; private set; }

    /// <summary>Seconds until the next free roll; 0 or less when it is possible.</summary>
    public double TimeUntilClaim => (BoardwalkData is { } board ? RollingParty.Instance.NextThrow(board) : 0) - TimeManager.Instance.GetServerTimeSeconds();

    /// <summary>Whether a roll has been requested or is being shown.</summary>
    public bool DoingDiceRoll { get; private set; }

    /// <summary>Whether the player has asked for a house or the next board, and the server hasn't answered yet.</summary>
    public bool IsUpgradingBoardwalkTile => m_Building.IsOn;

    /// <summary>Ends when the server has answered that request.</summary>
    public Task Built => m_Building.End;

    public bool CanRollDice => BoardwalkData is not null && !DoingDiceRoll && TimeUntilClaim <= 0;

    /// <summary>The streets for whose next house the player has enough cards.</summary>
    public IEnumerable<BoardwalkTileData> StreetsWithCards =>
        (BoardwalkData?.Streets ?? []).Where(static street => street is { IsMaxLevel: false, Current: { } price }
        && InventoryManager.Instance.GetInventoryAmount(street.ItemID) >= price.CardsRequired);

    /// <summary>The first street for whose next house the player has enough cards and money. Null if there is none.</summary>
    public BoardwalkTileData? UpgradableStreet =>
        StreetsWithCards.FirstOrDefault(static street => UserManager.Instance.Information.HalvestraMoney >= street.Current!.UpgradePrice);

    /// <summary>
    /// The chest that the player has won with a series of free rolls. Null after they have decided whether to open or keep the chest, and
    /// if it is no longer in the inventory. Stored on the device, since they may quit the game before they decide.
    /// </summary>
    public ItemData? JackpotReward
    {
        get => ItemManager.Instance.GetItemData(SaveAndLoadProxy.Instance.LoadInt(JACKPOT)) is { } chest
            && InventoryManager.Instance.GetInventoryAmount(chest.ItemId) > 0 ? chest : null;
        internal set => SaveAndLoadProxy.Instance.SaveInt(JACKPOT, value?.ItemId ?? 0);
    }

    /// <summary>The picture of the player's piece. Players who have never chosen one have a piece from the server.</summary>
    public Picture Token => PictureOf(BoardwalkData?.TokenID ?? 0);

    /// <summary>Returns the picture of a piece. Unknown pieces look like the boot.</summary>
    public static Picture PictureOf(int token) => Stage.Current.Host.Pictures[ItemManager.Instance.GetItemData(token)?.Drawing ?? "tokens/boot"];

    /// <summary>
    /// Rolls the free dice. The board is locked until the roll has been shown or has failed. Does nothing while the player waits for a house
    /// or the next board, since both would be shown at the same time.
    /// </summary>
    public async Task DoDiceRoll()
    {
        if (!CanRollDice || IsUpgradingBoardwalkTile) return;
        Lock(true);
        var isPlayed = false;
        try
        {
            isPlayed = await Throw();
        }
        finally
        {
            if (!isPlayed && !IsDestroyed) EndRoll();
        }
    }

    /// <summary>
    /// Requests a free roll. Returns whether a view shows the result. In that case, the view calls <see cref="EndRoll"/> afterwards.
    /// </summary>
    private async Task<bool> Throw()
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new ThrowDice());
        if (IsDestroyed) return false;
        if (reply.IsResult(out var thrown))
        {
            Log.Debug($"Roll Dice Complete! roll number: {thrown.RollNumber}");
            BoardwalkData!.UpdateDataAfterRoll(thrown);
        }
        var actions = thrown?.Rolls.SelectMany(static roll => roll.Actions) ?? [];
        // The board has offered an earlier chest before this roll. If that chest is still stored, the player has opened it elsewhere.
        JackpotReward = actions.FirstOrDefault(static action => action.Action == ThrowDiceAction.JackpotRoll) is { } jackpot
            ? ItemManager.Instance.GetItemData(jackpot.Value) : null;
        if (thrown is { Success: true, Rolls.Count: > 0 } && BoardwalkEvents.OnStartDiceRoll.IsHeard)
        {
            BoardwalkEvents.OnStartDiceRoll.Raise(thrown);
            return true;
        }
        // A successful roll that no view shows needs no message, except for the gift that comes with the player's very first roll.
        ShowOffBoard(actions.SelectMany(static action => action.RewardList).Select(static prize => Reward.Of(prize, Text.Key("BW_FIRST_ROLL"))));
        // The player already knows the reason of all other failures.
        if (reply.Kind is ReplyKind.Empty || thrown is { Success: false })
            Regret("DICE_ROLL_FAILED", Text.Key("DICE_ROLL_FAILED_TEXT"));
        return false;
    }

    /// <summary>
    /// Builds the next house of a street. If cards or money are missing, the player is told so, and nothing is sent to the server.
    /// </summary>
    public async Task UpgradeTile(BoardwalkTileData street)
    {
        if (IsUpgradingBoardwalkTile || street is not { IsMaxLevel: false, Current: { } price }) return;
        if (InventoryManager.Instance.GetInventoryAmount(street.ItemID) < price.CardsRequired) NotEnoughCards.Show();
        else if (UserManager.Instance.Information.HalvestraMoney >= price.UpgradePrice) await Ask(street);
        // Packs are offered only to players who have already built something on this board. All others are told the price first.
        else if (BoardwalkData is not { UpgradeProgress: > 0 }
            || !ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.HalvestraMoney, price.UpgradePrice)))
            RegretPrice(price.UpgradePrice);
    }

    /// <summary>Changes the player's piece.</summary>
    public async Task ChooseToken(ItemData token)
    {
        if (!await InventoryManager.Instance.UseItem(token) || IsDestroyed || BoardwalkData is not { } board) return;
        board.TokenID = token.ItemId;
        BoardwalkEvents.OnDataProcessed.Raise();
    }

    /// <summary>Moves the board to another place or language. If that fails, the board stays as it is.</summary>
    public async Task SetLocalization(BoardEdition edition)
    {
        if (BoardwalkData is not { } board || edition == board.Edition) return;
        var reply = await ExternalCommunicationManager.Instance.Ask(new ChooseLocalization
        {
            LocalizationID = edition.Place.LocalizationID,
            LanguageID = edition.Language.LanguageID,
        });
        if (IsDestroyed || !reply.IsResult(out var chosen) || !chosen.Success) return;
        board.Edition = edition;
        BoardwalkEvents.OnDataProcessed.Raise();
    }

    /// <summary>Begins the player's next board.</summary>
    public async Task PrestigeBoard()
    {
        if (IsUpgradingBoardwalkTile || BoardwalkData is not { } board) return;
        if (!board.CanPrestige)
        {
            Regret("PRESTIGE_FAILED", Text.Key("PRESTIGE_FAILED_NOT_FULLY_UPGRADED"));
            return;
        }
        var reply = await m_Building.During(() => ExternalCommunicationManager.Instance.Ask(new UpgradeBoard()));
        if (IsDestroyed) return;
        if (reply.IsResult(out var rise) && rise.Success)
        {
            board.ApplyPrestigeData(rise);
            Reward[] rewards = [.. rise.Rewards.Select(static prize => RewardOf(prize, Text.Key("PRESTIGE_REWARD")))];
            if (BoardwalkEvents.OnPrestigeBoard.IsHeard) BoardwalkEvents.OnPrestigeBoard.Raise(rewards);
            else ShowOffBoard(rewards);
        }
        else if (reply.Kind == ReplyKind.Result) Regret("PRESTIGE_FAILED", Text.Key("PRESTIGE_FAILED_NOT_FULLY_UPGRADED"));
        else if (reply.Kind == ReplyKind.Empty) OfferRestart();
    }

    private async Task Ask(BoardwalkTileData street)
    {
        var reply = await m_Building.During(() => ExternalCommunicationManager.Instance.Ask(new UpgradeTile { TileId = street.ID }));
        if (IsDestroyed) return;
        if (reply.IsResult(out var built) && built.Success)
        {
            // A new reward makes the board redraw its streets, so the house is added afterwards. Otherwise it would be visible before it falls.
            Reward[] rewards = [.. built.Rewards.Select(static prize => RewardOf(prize, default))];
            street.SetLevel(built.TileLevel);
            if (BoardwalkEvents.OnTileUpgraded.IsHeard) BoardwalkEvents.OnTileUpgraded.Raise(street, rewards);
            else ShowOffBoard(rewards.Select(static reward => reward with { Title = Text.Key("RECEIVED") }));
            if (BoardwalkData is { IsFinished: true, CanPrestige: false }) MissionCollectionManager.Instance.ReplaceHouseMissions();
        }
        else if (reply.Kind == ReplyKind.Empty) OfferRestart();
        else if (reply.Kind == ReplyKind.Result)
            Regret("TILE_UPGRADE_FAILED", built?.Message?.MessageCode switch
            {
                BoardRefusal.TOO_FEW_CARDS => Text.Key("TILE_UPGRADED_FAILED_NOT_ENOUGH_CARDS"),
                BoardRefusal.TOP_LEVEL => Text.Key("TILE_UPGRADED_FAILED_MAX_LEVEL"),
                BoardRefusal.TOO_LITTLE_MONEY => Text.Key("TILE_UPGRADED_FAILED_NOT_ENOUGH_HM"),
                _ => default,
            });
    }

    /// <summary>Some servers pay money as a pack of it, as the merchant sells them. The player gets what is in the pack, and never the pack.</summary>
    private static Reward RewardOf(Prize prize, Text title) =>
        Reward.Of(prize.Type == Prize.ITEM && ItemManager.Instance.GetItemData(prize.Value) is { Type: ItemTypes.CURRENCY_PACK } pack
            ? new Prize(pack.CurrencyType, pack.Amount) : prize, title);

    /// <summary>
    /// Offers a restart when the server's answer can't be read. The server may have done what was asked, and a restart shows the board as
    /// it really is.
    /// </summary>
    private static void OfferRestart() => PopupManager.Instance.ShowSomethingWentWrong(Text.Key("RESTART"), ApplicationManager.Instance.RestartGame);

    /// <summary>Shows the rewards to a player who left the board before the answer arrived.</summary>
    private static void ShowOffBoard(IEnumerable<Reward> rewards)
    {
        foreach (var reward in rewards) PopupManager.Instance.Show(reward with { IsAtTable = true });
    }

    /// <summary>Unlocks the board after a roll has been shown or has failed.</summary>
    public void EndRoll()
    {
        if (DoingDiceRoll) Lock(false);
    }

    internal void Apply(BoardwalkData? data)
    {
        BoardwalkData = data;
        BoardwalkEvents.OnDataProcessed.Raise();
    }

    protected override void OnCreate() => Hear(LoadEvents.OnGameDataRead, Load);

    private void Load(GameData data) => Apply(BoardwalkData.In(HttpRecord.Read<BoardData>(data.All)));

    /// <summary>Tells a player with too little board money what a house costs, with a button that leads to the merchant.</summary>
    private static void RegretPrice(long price)
    {
        if (ShopManager.Instance.PaymentBlocked) Regret("NOT_ENOUGH_HMONEY_TITLE", Text.Key("THIS_COSTS_X", ("AMOUNT", Amounts.Written(price))));
        else ShopManager.LeadToMerchant(ShopProductCurrencyType.HalvestraMoney, price);
    }

    private static void Regret(string title, Text message) => PopupManager.Instance.ShowMessage(Text.Key(title), message);

    internal void Lock(bool isLocked)
    {
        DoingDiceRoll = isLocked;
        BoardwalkEvents.OnLockBoardStateChanged.Raise(isLocked);
    }
}
