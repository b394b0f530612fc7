using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Coupons;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Coupons;

/// <summary>Exchanges coupon codes for items. The items are shown even if the popup has been closed.</summary>
public sealed class CouponManager : PlayerManager<CouponManager>
{
    private const int FAILED_ATTEMPTS_MAX = 3;
    private const int FAILED_ATTEMPTS_TIME = 30;

    private int m_FailedRedeemAttempts;

    /// <summary>Raised with each code that has been accepted.</summary>
    public readonly Event<string> Redeemed = new();

    /// <summary>Seconds until the player can try again; 0 if they can now.</summary>
    public int FailTimer { get; private set; }

    /// <summary>Opens the coupon with a code on it, so that the player only has to redeem it.</summary>
    public void Open(string code)
    {
        Drafts.Instance.Write(RedeemCouponPopup.DRAFT, code);
        PopupManager.Instance.Show<RedeemCouponPopup>();
    }

    /// <summary>Resets the number of failed attempts.</summary>
    public void Begin() => m_FailedRedeemAttempts = 0;

    /// <summary>Redeems a code. If that fails, returns the reason, which is empty if the player already knows it.</summary>
    public async Task<(bool IsAccepted, Text Reason)> Redeem(string code)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new RedeemCoupon { Code = code });
        if (IsDestroyed || reply.IsExplained) return default;
        if (reply.IsResult(out var redeemed) && redeemed is { Result: true, ItemIds.Count: > 0 })
        {
            Redeemed.Raise(code);
            Show([.. redeemed.ItemIds.Select(static item => ItemManager.Instance.GetItemData(item)).OfType<ItemData>()]);
            return (true, default);
        }
        if (++m_FailedRedeemAttempts >= FAILED_ATTEMPTS_MAX) (m_FailedRedeemAttempts, FailTimer) = (0, FAILED_ATTEMPTS_TIME);
        var reason = redeemed?.Message.ToUpperInvariant() ?? "";
        return (false, Text.Key(LanguageManager.Instance.Knows(reason) ? reason : CouponRefusals.UNKNOWN));
    }

    protected override void OnCreate() => Hear(TimeEvents.OnSecondPassed, CountDown);

    private void CountDown()
    {
        if (FailTimer > 0) FailTimer--;
    }

    private static void Show(IReadOnlyList<ItemData> items)
    {
        APIManager.Instance.ReportAPIAction(APIActionList.COUPON_REDEEMED, items.Select(static item => item.ItemId));
        var level = UserManager.Instance.Information.Level;
        foreach (var item in items) PopupManager.Instance.Show(Reward.Of(item.PrizeFor(level), Text.Key("COUPON_REWARD")));
    }
}
