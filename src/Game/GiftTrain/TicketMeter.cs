using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.GiftTrain;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.GiftTrain;

/// <summary>
/// Collects tickets for the next gift. The meter updates itself with the train: each gift that is reached springs out, and the bar begins
/// again.
/// </summary>
internal sealed class TicketMeter : Node
{
    private const float FILL_SECONDS = 0.5f, SPRING_SECONDS = 0.33f, REST_SECONDS = 0.5f, SHRINK_SECONDS = 0.15f;
    private const float MOVE_SECONDS = 0.33f;

    /// <summary>
    /// Seconds until the player gets a gift that was already due when the popup opened. By then the train has come in.
    /// </summary>
    private const float UNTIL_FIRST = 0.8f;
    private const float BAR = 860, END = 330, BEHIND = 500;

    /// <summary>The scale and opacity of the gift behind the next one.</summary>
    private const float SMALLER = 0.8f, PALER = 0.75f;

    private readonly RollingOfferController m_Train;
    private readonly Label m_Count = new("", TextLook.DarkBold, 42) { Name = "TicketCount", Pivot = Anchors.Left, X = -662, MaxWidth = 118 };
    private readonly ProgressBar m_Bar = new(BAR, 44) { FillPicture = "ui/progress_fill_fern", X = END - BAR / 2, ShowsText = false };
    private readonly Node m_Gifts = new();

    /// <summary>The gift at the end of the bar, and the one that follows. Null if there is none.</summary>
    private Node? m_Next, m_Following;
    private readonly Busy m_Counting = new();
    private float m_Shown;
    private bool m_IsNew = true;

    public TicketMeter(RollingOfferController train)
    {
        m_Train = train;
        Add(Tickets, m_Count, m_Bar, m_Gifts);
        ShowGifts();
        Show(Progress);
    }

    /// <summary>The picture to which the tickets fly.</summary>
    public Image Tickets { get; } = new("chain/token", 92) { X = -716 };

    /// <summary>Whether new tickets are being counted, or gifts handed over for them.</summary>
    public bool IsBusy => m_Counting.IsOn;

    private BonusMeterData Meter => m_Train.Offer.BonusMeter;
    private int Target => Meter.Current?.Target ?? 0;
    private int Progress => Math.Min(Meter.CurrentProgress, Target);

    /// <summary>
    /// Counts new tickets, and hands over the gifts that they reach. If the server refuses a gift, the player can still get it later.
    /// </summary>
    public async void CountUp()
    {
        if (IsBusy) return;
        (var waits, m_IsNew) = (m_IsNew && Meter.IsClaimable, false);
        await m_Counting.During(async () =>
        {
            if (waits && !await Waits.WaitForSeconds(UNTIL_FIRST, DestroyToken)) return;
            while (!IsDestroyed && Meter.Current is { } next && await Reach(next)) ShowNext(0, movesUp: true);
        });
    }

    /// <summary>Lets the picture pulse when a ticket has arrived.</summary>
    public void Catch()
    {
        Tween.Kill(Tickets);
        Tickets.TweenScale(1.1f, 0.025f, Ease.InSine).OnComplete(() => Tickets.TweenScale(1, 0.2f, Ease.OutSine));
    }

    /// <summary>Fills the bar and claims the gift at its end. Returns false if there are too few tickets, or if the claim failed.</summary>
    private async Task<bool> Reach(BonusMeterTargetData next)
    {
        await Fill();
        if (IsDestroyed || !Meter.IsClaimable) return false;
        if (await m_Train.ClaimBonusMeterTarget() is { } gifts)
        {
            await HandOver(gifts);
            return true;
        }
        // The player may have claimed the gift on another device.
        ShowNext(Progress, movesUp: false);
        return false;
    }

    /// <param name="movesUp">Whether the gifts move up, because the one at the end of the bar has been handed over.</param>
    private void ShowNext(int progress, bool movesUp)
    {
        if (IsDestroyed) return;
        ShowGifts();
        if (movesUp) MoveUp();
        Show(progress);
    }

    private async Task Fill()
    {
        while (!IsDestroyed && Math.Abs(m_Shown - Progress) > 0.01f)
        {
            var to = Progress;
            var seconds = Math.Abs(m_Shown - to) * FILL_SECONDS / Target;
            var filling = Tween.To(this, static meter => meter.m_Shown, static (meter, shown) => meter.Show(shown), to, seconds, Ease.Linear);
            if (!await filling.Ended(DestroyToken)) return;
        }
    }

    private void Show(float shown)
    {
        const int STEPS = 1000;
        m_Shown = shown;
        if (Target == 0) return;
        m_Bar.SetProgress((long)(shown * STEPS), Target * STEPS);
        m_Count.Text = string.Create(CultureInfo.InvariantCulture, $"{(int)shown} / {Target}");
    }

    /// <summary>Shows the next gift at the end of the bar, and behind it the gift that follows.</summary>
    private void ShowGifts()
    {
        m_Gifts.Clear();
        var left = Meter.Targets.Where(target => !target.Claimed && target.Index >= Meter.CurrentBonusMeterLevel)
            .OrderBy(static target => target.Index).Take(2).ToArray();
        m_Following = left.Length > 1 ? Gift(left[1], BEHIND, SMALLER, PALER) : null;
        m_Next = left.Length > 0 ? Gift(left[0], END, 1, 1) : null;
        if (m_Following is not null) m_Gifts.Add(m_Following);
        if (m_Next is not null)
        {
            m_Gifts.Add(m_Next);
            return;
        }
        m_Bar.Active = m_Count.Active = false;
        m_Gifts.Add(new Label(Text.Key("TRAIN_ALL_GIFTS"), TextLook.DarkBold, 30) { X = -80, MaxWidth = 1100 });
    }

    /// <summary>Lets the next gift move from the second place to the end of the bar. The gift behind it fades in.</summary>
    private void MoveUp()
    {
        m_Following?.Alpha = 0;
        m_Following?.TweenAlpha(PALER, MOVE_SECONDS);
        if (m_Next is not { } next) return;
        (next.X, next.Scale, next.Alpha) = (BEHIND, new Vector2(SMALLER), PALER);
        next.TweenX(END, MOVE_SECONDS, Ease.InOutSine);
        next.TweenScale(1, MOVE_SECONDS, Ease.InOutSine);
        next.TweenAlpha(1, MOVE_SECONDS);
    }

    private Node Gift(BonusMeterTargetData target, float x, float scale, float alpha) => new()
    {
        X = x,
        Scale = new Vector2(scale),
        Alpha = alpha,
        Content =
        {
            new Image("board/mark_off", 84),
            new TrainPicture(PictureOf(target.Rewards), m_Train.Offer.Look.Gift) { Name = "Gift", Size = new Vector2(112), Y = 24 },
            new Label(target.Target.ToString(CultureInfo.InvariantCulture), TextLook.DarkBold, 26) { Position = new Vector2(46, -26) },
        },
    };

    private static string PictureOf(IReadOnlyList<Prize> gifts) => gifts.Count > 0 ? Reward.Preview(gifts[0]).Type.Picture : "icons/gift";

    /// <summary>
    /// Shows the gifts, which the player already has. If there is a chest among them, it is opened, too, unless the player has left.
    /// </summary>
    private async Task HandOver(IReadOnlyList<Prize> gifts)
    {
        Reward[] rewards = [.. gifts.Select(static gift => Reward.Of(gift, default))];
        if (!IsDestroyed && m_Next is { } gift)
        {
            SoundManager.Instance.PlaySound(SoundNames.CHIPS_REWARD);
            var picture = gift.Find<TrainPicture>().Single();
            picture.MoveTo(this, keepPlace: true);
            gift.TweenAlpha(0, SPRING_SECONDS);
            picture.TweenY(150, SPRING_SECONDS, Ease.OutBack);
            await picture.TweenScale(1.6f, SPRING_SECONDS, Ease.OutBack).Ended(DestroyToken);
            await Waits.WaitForSeconds(REST_SECONDS, DestroyToken);
            // The picture shrinks to the size of the one that flies off, and makes way for it.
            await picture.TweenScale(1, SHRINK_SECONDS, Ease.InSine).Ended(DestroyToken);
            if (!IsDestroyed) picture.TweenAlpha(0, 0.05f).OnComplete(picture.Destroy);
        }
        foreach (var reward in rewards) GoodsFlight.Throw(this, reward, new Vector2(END, 150));
        var items = gifts.Where(static gift => gift.Type == Prize.ITEM).Select(static gift => ItemManager.Instance.GetItemData(gift.Value));
        if (IsDestroyed || items.FirstOrDefault(static item => item?.Type == ItemTypes.CHEST) is not { } chest) return;
        // The player may be paying for a wagon. The chest waits until the bill is closed.
        await Waits.WaitUntil(static () => PopupManager.Instance.Top is RollingOffersPopup, DestroyToken);
        if (IsDestroyed) return;
        await InventoryManager.Instance.OpenChest(chest);
        await Waits.WaitUntil(static () => !PopupManager.Instance.IsPopupOpen<ChestRewardPopup>(), DestroyToken);
    }
}
