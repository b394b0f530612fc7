using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Promotions;
using Quillfern.Game.Shop;
using Quillfern.Game.Shop.Stamps;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.GiftTrain;

/// <param name="Train">The train, which has to be active.</param>
public sealed record TrainVisit(RollingOfferController Train) : IPopupArguments<RollingOffersPopup>;

/// <summary>The popup with the station and one train of gifts.</summary>
public sealed class RollingOffersPopup : BasePopup<TrainVisit>
{
    private TrainView? m_View;

    public override bool ShowsPurse => true;
    public override bool ShowsBoardMoney => true;

    protected override Node Build()
    {
        var isSelling = Arguments.Train.Offer.Offers.Any(static wagon => !wagon.IsFree);
        var title = Arguments.Train.Offer.Look is { TitleKey: "", Title: { TextureUrl.Length: > 0 } own } ? new TrainPicture(own) : null;
        var panel = new PopupPanel(title is null ? Arguments.Train.Title : default, Hide)
        {
            Size = new Vector2(1700, 850),
            Y = -20,
            Content =
            {
                (m_View = new TrainView(Arguments.Train, Hide)),
                new RoundButton("ui/btn_round_blue", "icons/help", static () => TipManager.Instance.ShowTip(TipId.RollingOffers, force: true), 94)
                { Name = "TrainHelp", Anchor = Anchors.TopLeft, Pivot = Anchors.Centre, Position = new Vector2(22, -22) },
                new Node
                {
                    X = 290,
                    Active = isSelling,
                    Content = { ShopLooks.NoteOnPrices(Text.Key("PLAY_MONEY_NOTE"), TextLook.Soft, 20, -211, 980) },
                },
                new StampCardHUDButton { Active = isSelling, Anchor = Anchors.BottomRight, Pivot = Anchors.TopRight, Position = new Vector2(40, -16) },
            },
        };
        if (title is not null)
        {
            (title.Anchor, title.Pivot, title.Size, title.Y) = (Anchors.Top, Anchors.Centre, new Vector2(620, 130), -8);
            panel.Add(title);
        }
        return panel;
    }

    protected override void OnAppeared()
    {
        m_View!.RollIn();
        PromotionMessageManager.Instance.MarkPromoAsSeen(Arguments.Train.Promotion);
    }
}
