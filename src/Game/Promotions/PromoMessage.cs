using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.Promotions;

/// <summary>A promotion that consists of a message, with a button that leads to what the message is about.</summary>
internal static class PromoMessage
{
    public static Deal Make(PromotionMessageData promotion) => new(Text.Key(promotion.Title), "", promotion.End, () => Show(promotion));

    private static long SecondsLeft(PromotionMessageData promotion) => TimeManager.Instance.SecondsUntil(promotion.EndTime);

    private static void Show(PromotionMessageData promotion)
    {
        PopupManager.Instance.Show(new MessagePopupParams
        {
            Title = Text.Key(promotion.Title),
            Message = Text.Key(
                promotion.Sign.Label,
                ("TIME", Text.By(() => Times.ShortFormatTimeForTimers(SecondsLeft(promotion)).TrimEnd()))),
            CountsDown = true,
            ButtonText = promotion.Sign.ButtonText.Length > 0 ? Text.Key(promotion.Sign.ButtonText) : default,
            ButtonAction = () =>
            {
                PromotionMessageManager.Instance.RecordAnswer(promotion);
                PromotionMessageManager.Instance.Actions.GetValueOrDefault(promotion.Sign.Action)?.Invoke();
            },
            ShowCloseButton = true,
        });
        PromotionMessageEvents.OnMessageShown.Raise(promotion);
    }
}
