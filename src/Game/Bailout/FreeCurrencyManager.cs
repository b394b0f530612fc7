using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.Game.Promotions;
using Quillfern.Game.Shop;
using Quillfern.Game.Tower;
using Quillfern.GameBase;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Bailout;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Bailout;

/// <summary>Manages the bailout: chips that the server gives now and then to players who have lost theirs.</summary>
public sealed class FreeCurrencyManager : PlayerManager<FreeCurrencyManager>, IBailout
{
    /// <summary>How many seconds the offer of a table waits for the balance with the new chips.</summary>
    private const float LONGEST_WAIT = 3;

    private long? m_NextLimit;

    private bool m_IsClaiming;

    /// <summary>Whether an offer waits until the popups before it have been closed.</summary>
    private bool m_IsQueued;

    /// <summary>
    /// Whether the bailout was offered while the merchant's deals still waited for the store. It then doesn't come again after them.
    /// </summary>
    private bool m_IsBeforeDeals;

    /// <summary>Players with fewer chips than this get a bailout of the same amount.</summary>
    public long BailoutLimit => m_NextLimit ?? Rules.Amount;

    /// <summary>Server seconds of the next bailout; 0 if there is no need to wait.</summary>
    public long BailoutCooldownTime { get; internal set; }

    /// <summary>Whether players in need get a bailout, and the player has ended the welcome.</summary>
    public bool IsOnOffer => Rules.IsEnabled && !UserManager.Instance.Information.NeedsTutorial;

    /// <inheritdoc/>
    public bool IsBailoutOpen => CanShowBailout && BailoutCooldownTime <= TimeManager.Instance.GetLongServerTimeSeconds();

    /// <inheritdoc/>
    public Handout Handout => new(Text.Key("BAILOUT_TITLE"), BailoutLimit, Open);

    /// <summary>
    /// Whether the player has so few chips that the game may offer a bailout. The chips in the purse, at tables and in the tower aren't
    /// added up: each of the three amounts must be below the limit.
    /// </summary>
    public bool CanShowBailout =>
        IsOnOffer && Wallet.Instance.Chips < BailoutLimit
        && !GamesController.Instance.AwaitsChips && GamesController.Instance.GetTotalUserChipsInGames() < BailoutLimit && ChipsInTower < BailoutLimit;

    /// <summary>The player's chips in the tower: the payout, or the bet before the first floor.</summary>
    public static long ChipsInTower => TowerManager.Instance.CurrentRound?.Worth ?? 0;

    private static BailoutRules Rules => HttpRecord.Read<BailoutRules>(Session.Instance.Configuration.Game);

    /// <summary>
    /// Claims the bailout. If the player gets nothing, shows how long they have to wait for it, or which chips are the reason.
    /// </summary>
    public async Task ClaimBailoutChips()
    {
        if (m_IsClaiming) return;
        using var hold = PopupManager.Instance.HoldQueue();
        if (CanShowBailout)
        {
            m_IsClaiming = true;
            var reply = await ExternalCommunicationManager.Instance.Ask(new ClaimBailoutChips());
            m_IsClaiming = false;
            if (IsDestroyed || !reply.IsResult(out var claim)) return;
            (BailoutCooldownTime, m_NextLimit) = (claim.NextClaimTime, claim.NextClaimAmount);
            if (claim.ChipsReceived > 0)
            {
                (Reward.Of(Prize.Chips(claim.ChipsReceived), default) with { From = Vector2.Zero }).Fly();
                // The buy-in that is suggested depends on the balance, for which some servers have to be asked.
                var isLate = new Seconds(LONGEST_WAIT);
                if (Wallet.Instance.Chips < claim.ChipsReceived)
                    await Waits.WaitUntil(() => Wallet.Instance.Chips >= claim.ChipsReceived || isLate.IsOver(), DestroyToken);
                if (!IsDestroyed && !GamesController.Instance.IsPlaying) OfferSmallTable(claim.ChipsReceived);
                return;
            }
        }
        if (CanShowBailout && !IsBailoutOpen) Open();
        else PopupManager.Instance.ShowMessage(Text.Key("BAILOUT_TITLE"), Text.Key("BAILOUT_STILL_RICH", ("AMOUNT", Amounts.Written(BailoutLimit))));
    }

    /// <summary>Leads a player with new chips to a table where they don't have to stake all of them at once.</summary>
    /// <param name="received">The new chips, which the balance may not contain yet.</param>
    private static void OfferSmallTable(long received)
    {
        if (SmallTable.Find() is not { } table || Math.Max(Wallet.Instance.Chips, received) < table.MinBuyin) return;
        if (table.IsKnockout) HubEvents.OnCupWanted.Raise(table, table.MinBuyin);
        else PopupManager.Instance.Show(new CashGameBuyIn(table));
    }

    /// <summary>Offers the bailout to a player who has hardly any chips left after a roll of the lucky dice.</summary>
    public void OfferBailout()
    {
        if (!CanShowBailout || PopupManager.Instance.IsPopupOpen<BailoutPopup>()) return;
        if (Stage.Current.Scenes.Current == SceneNames.POKER_SCENE) Write();
        else Open();
    }

    /// <inheritdoc/>
    public bool HelpOut(bool canWait)
    {
        var isOffered = canWait ? CanShowBailout : IsBailoutOpen;
        if (isOffered) Open();
        return isOffered;
    }

    /// <summary>Offers the bailout, or shows how long the player has to wait for it.</summary>
    private void Open() => PopupManager.Instance.Show(new BailoutOffer(BailoutLimit));

    /// <summary>Offers the bailout in a letter. At a table, a popup would cover the cards.</summary>
    private void Write() => NotificationManager.Instance.EnqueueNotification(new Notification
    {
        ID = "bailout",
        FireTime = TimeManager.Instance.ServerTime,
        Title = Text.Key("BAILOUT_TITLE"),
        Message = Text.Key(IsBailoutOpen ? "LOW_ON_CHIPS_BAILOUT" : "BAILOUT_COMES_SOON", ("AMOUNT", Amounts.Written(BailoutLimit))),
        Action = Open,
        IsFleeting = true,
    });

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Apply);
        Hear(LoadEvents.OnMainFadeOutCompleted, OfferWithoutStore);
        Hear(DealEvents.OnDealsShown, OfferAfterDeals);
        Hear(SceneLoadEvents.OnSceneReady, OfferInLobby);
        Hear(GamesControllerEvents.OnLeftForGood, OfferInLobby);
    }

    private void Apply(GameData data) => (BailoutCooldownTime, m_NextLimit) = (HttpRecord.Read<NextBailout>(data.All).ClaimTime, null);

    /// <summary>Offers the bailout if the store doesn't answer. Usually the merchant's deals come first, but these wait for the store.</summary>
    private async void OfferWithoutStore()
    {
        if (!CanShowBailout || !DealManager.Instance.AwaitsStore || await ShopManager.Instance.OpenStore() || IsDestroyed) return;
        PopupManager.Instance.EnqueuePopup(() =>
        {
            if (DealManager.Instance.AwaitsStore && !m_IsBeforeDeals) OfferInLobby();
        }, Arrival.Deal);
    }

    private void OfferAfterDeals()
    {
        if (!m_IsBeforeDeals) OfferInLobby();
        m_IsBeforeDeals = false;
    }

    private void OfferInLobby()
    {
        if (m_IsQueued || Stage.Current.Scenes.Current != SceneNames.MAIN_SCENE || !CanShowBailout) return;
        m_IsQueued = true;
        PopupManager.Instance.EnqueuePopup(() =>
        {
            m_IsQueued = false;
            // A popup before this one may have brought the player chips.
            if (!CanShowBailout) return;
            m_IsBeforeDeals = DealManager.Instance.AwaitsStore;
            Open();
        });
    }
}
