using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Bailout;
using Quillfern.Game.Promotions;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.VillagePages;

namespace Quillfern.Game.VillagePages;

/// <summary>Opens the village's pages, and claims the gift for the first look when the player is back from the browser.</summary>
public sealed class VillagePagesManager : PlayerManager<VillagePagesManager>
{
    private const string OFFERED = "socialMediaPopupShownSaveKey";
    private const int LEAST_LEVEL = 5;

    /// <summary>Seconds after which the gift is claimed although the game's window has kept the focus, as beside a second screen.</summary>
    private const double LONGEST_WAIT = 10;

    private readonly Busy m_Claiming = new();
    private double m_OpenedAt = double.PositiveInfinity;
    private bool m_WasAway;

    /// <summary>The chips for the first look; 0 if the player has already had them.</summary>
    public long Gift { get; internal set; }

    public readonly Event Changed = new();

    /// <summary>Whether the server has such pages, or pages in social networks, which then take their place.</summary>
    public static bool AreThere =>
        DataPairManager.Instance is var pairs && (pairs.HasKey(VillagePageSettings.WEEK) || pairs.HasKey(VillagePageSettings.FACEBOOK));

    /// <param name="page">The data pair with the page's address.</param>
    public void Open(string page)
    {
        if (Gift > 0) (m_OpenedAt, m_WasAway) = (Stage.Current.Host.Clock, false);
        ApplicationManager.Instance.OpenUrl(DataPairManager.Instance.GetString(page, removeBackslash: true));
    }

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Apply);
        Hear(TimeEvents.OnSecondPassed, ClaimOnReturn);
        Hear(DealEvents.OnDealsShown, OfferOnce);
    }

    private void Apply(GameData data) => Gift = HttpRecord.Read<FirstLookGift>(data.All) is { IsClaimed: false } gift ? gift.Amount : 0;

    private void ClaimOnReturn()
    {
        if (Stage.Current.Host.IsInBackground) m_WasAway = true;
        else if (m_WasAway && m_OpenedAt < double.PositiveInfinity || Stage.Current.Host.Clock - m_OpenedAt > LONGEST_WAIT) _ = Claim();
    }

    private async Task Claim()
    {
        m_OpenedAt = double.PositiveInfinity;
        if (Gift == 0 || m_Claiming.IsOn) return;
        var reply = await m_Claiming.During(static () => ExternalCommunicationManager.Instance.Ask(new ClaimFreeCurrency()));
        if (IsDestroyed || !reply.IsResult(out var claimed)) return;
        Gift = 0;
        Changed.Raise();
        if (claimed is not { Claimed: true, Currency: Prize.CHIPS or Prize.BOARD_MONEY }) return;
        var reward = Reward.Of(new Prize(claimed.Currency, claimed.Amount), Text.Key("LIKE_FOLLOW_US_REWARD"));
        // A player who has closed the popup with the pages is already doing something else, or playing a hand.
        if (PopupManager.Instance.IsPopupOpen<VillagePagesPopup>()) PopupManager.Instance.Show(reward);
        else PopupManager.Instance.EnqueuePopup(reward);
    }

    /// <summary>Opens the pages by themselves, once for each player, when the merchant has no deals and the player needs no chips.</summary>
    private void OfferOnce()
    {
        if (Gift == 0 || !AreThere || UserManager.Instance.Information.Level < LEAST_LEVEL || SaveAndLoadProxy.Instance.HasKey(OFFERED)
            || PromotionMessageManager.Instance.PromotionMessages.Count > 0 || OfferManager.Instance.OfferDatas.Count > 0
            || FreeCurrencyManager.Instance.CanShowBailout)
            return;
        PopupManager.Instance.EnqueuePopup(static () =>
        {
            SaveAndLoadProxy.Instance.SaveBool(OFFERED, true);
            PopupManager.Instance.Show<VillagePagesPopup>();
        }, Arrival.Introduction);
    }
}
