/*
 * Sells a package in limited number and shows on a flip counter how many are left. The arguments
 * read that number anew from the promotion manager at each access, and the popup asks for it once
 * it has appeared and then every second. While it is in view, it turns the counter or closes
 * itself at zero. The last number shown is kept with its promotion, so that a later build of the
 * popup can let the counter continue from there.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Promotions.Boards;

/// <summary>
/// Make needs a schedule with the promotion's ScheduleId. If there are no schedules at all, All is
/// true for the empty list and the result is null as well.
/// </summary>
public sealed record LimitedOffer(Bargain Bargain, int MessageId) : FleetingArguments, IPopupArguments<LimitedOffersPopup>
{
    /// <summary>
    /// Not stored, so two reads can differ.
    /// </summary>
    public int Left => PromotionMessageManager.Instance.CountOf(MessageId);

    /// <summary>Whether the deal has sold out or ended while it was waiting to appear.</summary>
    protected override bool IsPointless => Left == 0;

    /// <summary>Creates the deal, or returns null while its package isn't sold, or if the server hasn't said how the number falls.</summary>
    public static Deal? Make(PromotionMessageData promotion) =>
        PromotionMessageManager.Instance.LimitedTimeSchedules.All(schedule => schedule.Id != promotion.LimitedAmount?.ScheduleId)
        || Bargain.Of(promotion) is not { } bargain
        ? null
        : new(bargain.Title, bargain.Picture, bargain.EndsAt, () => PopupManager.Instance.Show(new LimitedOffer(bargain, promotion.MessageId)));
}

/// <summary>Sells a package of which there is only a limited number. A counter with flaps shows how many are left.</summary>
public sealed class LimitedOffersPopup : BasePopup<LimitedOffer>
{
    /// <summary>
    /// Four wells just fit, as 4 * 146 = 584. From five on, the row shrinks to fit: five need 730
    /// and get a scale of 0.8.
    /// </summary>
    private const float WELLS = 146, WELLS_WIDTH = 584;
    private const float BESIDE_COUNTER = 400;

    /// <summary>
    /// Null until the first Build, which is why ShowLeft asks before using it.
    /// </summary>
    private FlipCounter? m_Counter;

    /// <summary>The promotion that was shown last, and how many packages were left.</summary>
    private (int MessageId, int Left)? m_Seen;

    public override float Dims => 0.8f;
    public override bool ShowsPurse => true;

    protected override Node Build()
    {
        var (bargain, balloon) = (Arguments.Bargain, new RewardInfoTooltip());
        var contents = bargain.Product.Contents;
        // A product without contents divides by a float zero, which gives infinity, and Min turns
        // that into 1.
        var wells = new Node { Position = new Vector2(302, -4), Scale = new Vector2(Math.Min(1, WELLS_WIDTH / (WELLS * contents.Count))) };
        // Centres the row around the node: two wells stand at -73 and 73, three at -146, 0 and
        // 146.
        foreach (var (i, prize) in contents.Index()) wells.Add(Well(prize, (i - (contents.Count - 1) / 2f) * WELLS));
        var info = new Node { Position = new Vector2(-520, -216) };
        info.Add(new RoundButton("ui/btn_round_blue", "icons/info", () => balloon.Explain(bargain.Product, info), 76) { Name = "DealInfo" });
        // The counter starts from the remembered number only if that belongs to the same
        // promotion. Otherwise it gets null and starts one above the current count. The first pair
        // of ropes ends at 620 - 152 = 468, by the counter, and the second runs from 284 down to
        // 214, where the hooks hold the board.
        var scene = new Node
        {
            Content =
            {
                BoardParts.Rope(-180, 620 + BoardParts.FROM_ABOVE, 152 + BoardParts.FROM_ABOVE),
                BoardParts.Rope(180, 620 + BoardParts.FROM_ABOVE, 152 + BoardParts.FROM_ABOVE),
                BoardParts.Rope(-180, 284, 70),
                BoardParts.Rope(180, 284, 70),
                new Frame("ui/frame_board")
                {
                    Size = new Vector2(1240, 560),
                    Y = -50,
                    Content =
                    {
                        new Image(DownloadManager.DrawingOf(bargain.Picture, bargain.Product.Picture)) { Size = new Vector2(560, 474), X = -290 },
                        new Label(bargain.Title, TextLook.DarkBold, 48) { Position = new Vector2(302, 180), MaxWidth = 540 },
                        new Label(bargain.Words, TextLook.Read, 27) { Position = new Vector2(302, 124), MaxWidth = 540 },
                        wells,
                        new DealClock(bargain.EndsAt, 28, Hide) { Position = new Vector2(302, -166) },
                        info,
                    },
                },
                BoardParts.Hook(-180, 216),
                BoardParts.Hook(180, 216),
                (m_Counter = new FlipCounter(m_Seen?.MessageId == Arguments.MessageId ? m_Seen?.Left : null) { Y = 370, Scale = new Vector2(0.84f) }),
                new Label(Text.Key("DEAL_ONLY"), TextLook.Title, 64) { Pivot = Anchors.Right, Position = new Vector2(-276, 364), MaxWidth = BESIDE_COUNTER },
                new Label(Text.Key("DEAL_LEFT"), TextLook.Title, 64) { Pivot = Anchors.Left, Position = new Vector2(276, 364), MaxWidth = BESIDE_COUNTER },
                new PriceTag(bargain.Product.PriceString, Buy) { Name = "BuyLimited", Position = new Vector2(302, -404), Scale = new Vector2(1.5f) },
                BoardParts.Help(TipId.LimitedOffers, -612, 218),
                BoardParts.Cross(Hide, 612, 218),
                BoardParts.Note(-512),
            },
        };
        // Single throws unless the scene holds exactly one price tag, so a second one would need
        // another way to find this.
        scene.Find<PriceTag>().Single().Paint("shop/price_orange");
        return new Node { Stretch = 0, Content = { new Stand(1500) { HasStampCard = true, Content = { scene } }, balloon } };
    }

    /// <summary>
    /// The number isn't set in Build but once the popup has appeared, so that the player sees the
    /// flaps turn.
    /// </summary>
    protected override void OnAppeared() => ShowLeft();
    protected override void OnEnable() => Hear(TimeEvents.OnSecondPassed, FollowTime);

    /// <summary>
    /// The icon sits above the middle of the well and the amount below it. A longer amount is held
    /// to 116, within the well's 134.
    /// </summary>
    private static Node Well(Prize prize, float x) => new()
    {
        X = x,
        Content =
        {
            new Frame("ui/frame_well") { Size = new Vector2(134, 158) },
            BoardParts.Icon(prize, 92, 22),
            new Label(BoardParts.Amount(prize), TextLook.DarkBold, 30) { Y = -52, MaxWidth = 116 },
        },
    };

    /// <summary>
    /// Turns the counter, or closes the popup when nothing is left. Does so only while the player can see it: after a purchase, the merchant's
    /// thanks cover it.
    /// </summary>
    private void FollowTime()
    {
        // Having no popup on top also counts as being in view. Under any other popup the counter
        // stands still and the popup stays open even at zero, until a later tick finds it in view
        // again.
        if (PopupManager.Instance.Top is not (LimitedOffersPopup or null)) return;
        // Calling this every second is harmless, as the counter ignores a number that it already
        // shows.
        if (Arguments.Left > 0) ShowLeft();
        else Hide();
    }

    private void ShowLeft()
    {
        m_Counter?.Show(Arguments.Left);
        // Written after every showing, since the next Build reads it to choose the counter's first
        // number.
        m_Seen = (Arguments.MessageId, Arguments.Left);
    }

    /// <summary>
    /// Nothing follows the purchase here. If the number falls, FollowTime picks it up at a later
    /// tick.
    /// </summary>
    private async void Buy() => await Arguments.Bargain.Buy(nameof(LimitedOffersPopup));
}
