using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.Promotions.Boards;

/// <param name="Closed">Called when the player has bought or declined the package, or the promotion's time is over.</param>
public sealed record PromoVisit(Bargain Bargain, Action? Closed = null) : IPopupArguments<PromoPopup>;

/// <summary>Shows a single promotion, which the player can buy or leave. Nothing opens this popup yet.</summary>
public sealed class PromoPopup : BasePopup<PromoVisit>
{
    public override PopupKind Kind => PopupKind.Scene;
    public override float Dims => 0.78f;
    public override bool ShowsPurse => true;

    /// <summary>Shows a promotion, unless its package isn't sold.</summary>
    public static void Open(PromotionMessageData promotion, Action? closed = null)
    {
        if (Bargain.Of(promotion) is { } bargain) PopupManager.Instance.Show(new PromoVisit(bargain, closed));
    }

    protected override Node Build()
    {
        var balloon = new RewardInfoTooltip();
        var board = new DealBoard(Arguments.Bargain, isAlone: true, Buy, balloon, _ => Hide()) { Y = 540, IsNext = true };
        var scene = new Node
        {
            Content =
            {
                board,
                new Button("ui/btn_naked", Text.Key("LEAVE_IT"), Hide, 40)
                { Name = "NoThanksButton", Size = new Vector2(400, 112), Position = new Vector2(-304, -422) },
                BoardParts.Note(-512),
            },
        };
        return new Node { Stretch = 0, Content = { new Stand(1500) { HasStampCard = true, Content = { scene } }, balloon } };
    }

    protected override void OnAppeared()
    {
        Find<DealBoard>().Single().Drop(0, 0);
        if (Arguments.Bargain.Promotion is { } promotion) PromotionMessageManager.Instance.MarkPromoAsSeen(promotion);
    }

    protected override void OnHidden() => Arguments.Closed?.Invoke();

    private async void Buy(DealBoard board)
    {
        // The merchant is already handing over the goods in another popup, so this one closes without an animation.
        if (await Arguments.Bargain.Buy(nameof(PromoPopup)) && !board.IsDestroyed) Hide();
    }
}
