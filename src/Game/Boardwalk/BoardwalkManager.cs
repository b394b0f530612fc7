using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Build;
using Quillfern.Game.Boardwalk.Editions;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Shop;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk;

/// <summary>The player's board, and what he asks of it. The server decides and pays; what is seen of that only follows.</summary>
public sealed class BoardwalkManager : PlayerManager<BoardwalkManager>
{
    private readonly Busy m_Building = new();

    /// <summary>The player's board; null until the server has told of it, and when there is none.</summary>
    public BoardwalkData? BoardwalkData { get; private set; }

    /// <summary>Seconds until the next free throw, by the server's clock.</summary>
    public double TimeUntilClaim => (BoardwalkData is { } board ? RollingParty.Instance.NextThrow(board) : 0) - TimeManager.Instance.GetServerTimeSeconds();

    /// <summary>A throw is on its way, or being played.</summary>
    public bool DoingDiceRoll { get; private set; }

    /// <summary>A house has been asked for.</summary>
    public bool IsUpgradingBoardwalkTile => m_Building.IsOn;

    public bool CanRollDice => BoardwalkData is not null && !DoingDiceRoll && TimeUntilClaim <= 0;

    /// <summary>The streets for whose next house the player has all cards.</summary>
    public IEnumerable<BoardwalkTileData> StreetsWithCards =>
        (BoardwalkData?.Streets ?? []).Where(static street => street is { IsMaxLevel: false, Current: { } price }
        && InventoryManager.Instance.GetInventoryAmount(street.ItemID) >= price.CardsRequired);

    /// <summary>The first street for whose next house the player has everything.</summary>
    public BoardwalkTileData? UpgradableStreet =>
        StreetsWithCards.FirstOrDefault(static street => UserManager.Instance.Information.HalvestraMoney >= street.Current!.UpgradePrice);

    /// <summary>The chest of the seventh roll, until the player has said whether he opens it now. It is his already, so it may be gone by then.</summary>
    public ItemData? JackpotReward
    {
        get => field is not null && InventoryManager.Instance.GetInventoryAmount(field.ItemId) > 0 ? field : null;
        internal set;
    }

    /// <summary>The player's piece, also when he has never chosen one.</summary>
    public Picture Token => PictureOf(BoardwalkData?.TokenID ?? 0);

    /// <summary>A piece that isn't known is shown as the one with which everybody begins.</summary>
    public static Picture PictureOf(int token) => Stage.Current.Host.Pictures[ItemManager.Instance.GetItemData(token)?.Drawing ?? "tokens/boot"];

    /// <summary>Throws the free dice. However the request ends, the board is free again in the end.</summary>
    public async Task DoDiceRoll()
    {
        if (!CanRollDice) return;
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

    /// <summary>True when somebody shows the throw, who ends it then.</summary>
    private async Task<bool> Throw()
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new ThrowDice());
        if (IsDestroyed) return false;
        if (reply.IsResult(out var thrown)) BoardwalkData!.UpdateDataAfterRoll(thrown);
        if (thrown?.Rolls.SelectMany(static roll => roll.Actions).FirstOrDefault(static action => action.Action == ThrowDiceAction.JackpotRoll) is { } jackpot)
            JackpotReward = ItemManager.Instance.GetItemData(jackpot.Value);
        if (thrown is { Success: true, Rolls.Count: > 0 } && BoardwalkEvents.OnStartDiceRoll.IsHeard)
        {
            BoardwalkEvents.OnStartDiceRoll.Raise(thrown);
            return true;
        }
        // A refusal and a lost line have their own words; without a view nobody misses the dice.
        if (reply.Kind is ReplyKind.Empty || thrown is { Success: false })
            Regret("DICE_ROLL_FAILED", Text.Key("DICE_ROLL_FAILED_TEXT"));
        return false;
    }

    /// <summary>Builds the next house of a street. What is missing is told before anybody is asked.</summary>
    public async Task UpgradeTile(BoardwalkTileData street)
    {
        if (IsUpgradingBoardwalkTile || street is not { IsMaxLevel: false, Current: { } price }) return;
        if (InventoryManager.Instance.GetInventoryAmount(street.ItemID) < price.CardsRequired) NotEnoughCards.Show();
        else if (ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.HalvestraMoney, price.UpgradePrice))) return;
        else if (UserManager.Instance.Information.HalvestraMoney < price.UpgradePrice)
            Regret("NOT_ENOUGH_HMONEY_TITLE", Text.Key("NOT_ENOUGH_HMONEY_MESSAGE", ("AMOUNT", Amounts.Written(price.UpgradePrice))));
        else await Ask(street);
    }

    /// <summary>Lets another piece walk from now on. False when nothing came of it.</summary>
    public async Task<bool> ChooseToken(ItemData token)
    {
        if (!await InventoryManager.Instance.UseItem(token) || IsDestroyed || BoardwalkData is not { } board) return false;
        board.TokenID = token.ItemId;
        BoardwalkEvents.OnDataProcessed.Raise();
        return true;
    }

    /// <summary>Moves the board to another place. When that fails it stays where it is.</summary>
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

    /// <summary>Begins the next board.</summary>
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
            Reward[] rewards = [.. rise.Rewards.Select(static prize => Reward.Of(prize, Text.Key("PRESTIGE_REWARD")))];
            if (BoardwalkEvents.OnPrestigeBoard.IsHeard) BoardwalkEvents.OnPrestigeBoard.Raise(rewards);
            else TellElsewhere(rewards);
        }
        else if (reply.Kind == ReplyKind.Result) Regret("PRESTIGE_FAILED", Text.Key("PRESTIGE_FAILED_NOT_FULLY_UPGRADED"));
        else if (reply.Kind == ReplyKind.Empty) LookAgain();
    }

    private async Task Ask(BoardwalkTileData street)
    {
        var reply = await m_Building.During(() => ExternalCommunicationManager.Instance.Ask(new UpgradeTile { TileId = street.ID }));
        if (IsDestroyed) return;
        if (reply.IsResult(out var built) && built.Success)
        {
            street.SetLevel(built.TileLevel);
            Reward[] rewards = [.. built.Rewards.Select(static prize => Reward.Of(prize, default))];
            if (BoardwalkEvents.OnTileUpgraded.IsHeard) BoardwalkEvents.OnTileUpgraded.Raise(street, rewards);
            else TellElsewhere(rewards.Select(static reward => reward with { Title = Text.Key("RECEIVED") }));
            if (BoardwalkData is { IsFinished: true, CanPrestige: false }) BoardwalkEvents.OnLastHouseBuilt.Raise();
        }
        else if (reply.Kind == ReplyKind.Empty) LookAgain();
        else if (reply.Kind == ReplyKind.Result)
            Regret("TILE_UPGRADE_FAILED", built?.Message?.MessageCode switch
            {
                BoardRefusal.TOO_FEW_CARDS => Text.Key("TILE_UPGRADED_FAILED_NOT_ENOUGH_CARDS"),
                BoardRefusal.TOP_LEVEL => Text.Key("TILE_UPGRADED_FAILED_MAX_LEVEL"),
                BoardRefusal.TOO_LITTLE_MONEY => Text.Key("TILE_UPGRADED_FAILED_NOT_ENOUGH_HM"),
                _ => default,
            });
    }

    /// <summary>The request may be done, and nobody has told what has come of it: the next start of the game shows the street as it is.</summary>
    private static void LookAgain() => ErrorManager.Instance.ShowSomethingWentWrong(Text.Key("RESTART"), ApplicationManager.Instance.RestartGame);

    /// <summary>Who has left the board before the answer came hears all the same what it has brought.</summary>
    private static void TellElsewhere(IEnumerable<Reward> rewards)
    {
        foreach (var reward in rewards) PopupManager.Instance.Show(reward with { IsAtTable = true });
    }

    /// <summary>Everything of a throw has been played, or never will be.</summary>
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

    private void Load(GameData data) => Apply(BoardwalkData.Read(data.All));

    private static void Regret(string title, Text message) => PopupManager.Instance.ShowMessage(Text.Key(title), message);

    internal void Lock(bool isLocked)
    {
        DoingDiceRoll = isLocked;
        BoardwalkEvents.OnLockBoardStateChanged.Raise(isLocked);
    }
}
