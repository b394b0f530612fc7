using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.Promotions;

/// <summary>A promotion that says something, with a button that leads there.</summary>
internal static class PromoMessage
{
    public static Deal Make(PromotionMessageData promotion) => new(Text.Key(promotion.Title), "", promotion.End, () => Show(promotion));

    private static void Show(PromotionMessageData promotion)
    {
        PopupManager.Instance.Show(new MessagePopupParams
        {
            Title = Text.Key(promotion.Title),
            Message = Text.Key(
                promotion.Sign.Label,
                ("TIME", Times.ShortFormatTimeForTimers(promotion.EndTime - TimeManager.Instance.GetLongServerTimeSeconds()).TrimEnd())),
            ButtonText = promotion.Sign.ButtonText.Length > 0 ? Text.Key(promotion.Sign.ButtonText) : default,
            ButtonAction = PromotionMessageManager.Instance.Actions.GetValueOrDefault(promotion.Sign.Action),
            ShowCloseButton = true,
        });
        PromotionMessageManager.Instance.MarkPromoAsSeen(promotion);
    }
}
