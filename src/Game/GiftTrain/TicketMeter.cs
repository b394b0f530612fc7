using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Items;
using Quillfern.Game.Ui;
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
    private const float FILL_SECONDS = 0.5f, SPRING_SECONDS = 0.33f, REST_SECONDS = 0.5f;
    private const float BAR = 860, END = 330, BEHIND = 500;

    private readonly RollingOfferController m_Train;
    private readonly Label m_Count = new("", TextLook.DarkBold, 42) { Name = "TicketCount", Pivot = Anchors.Left, X = -662, MaxWidth = 130 };
    private readonly ProgressBar m_Bar = new(BAR, 44) { FillPicture = "ui/progress_fill_fern", X = END - BAR / 2, ShowsText = false };
    private readonly Node m_Gifts = new();
    private readonly Busy m_Counting = new();
    private float m_Shown;

    public TicketMeter(RollingOfferController train)
    {
        m_Train = train;
        Add(Tickets, m_Count, m_Bar, m_Gifts);
        ShowGifts();
        Show(Progress);
    }

    /// <summary>The picture to which the tickets fly.</summary>
    public Image Tickets { get; } = new("chain/token", 92) { X = -716 };

    /// <summary>True from the first ticket that is counted until the last gift has been handed over.</summary>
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
        await m_Counting.During(async () =>
        {
            while (!IsDestroyed && Meter.Current is { } next && await Reach(next)) ShowNext(0);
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
            await HandOver(next, gifts);
            return true;
        }
        // The player may have claimed the gift on another device.
        ShowNext(Progress);
        return false;
    }

    private void ShowNext(int progress)
    {
        if (IsDestroyed) return;
        ShowGifts();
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
        var left = Meter.Targets.Where(target => target.Index >= Meter.CurrentBonusMeterLevel).OrderBy(static target => target.Index).Take(2).ToArray();
        if (left.Length > 1) m_Gifts.Add(Gift(left[1], BEHIND, 0.8f, 0.75f));
        if (left.Length > 0) m_Gifts.Add(Gift(left[0], END, 1, 1));
        if (left.Length > 0) return;
        m_Bar.Active = m_Count.Active = false;
        m_Gifts.Add(new Label(Text.Key("TRAIN_ALL_GIFTS"), TextLook.DarkBold, 30) { X = -80, MaxWidth = 1100 });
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
    private async Task HandOver(BonusMeterTargetData target, IReadOnlyList<Prize> gifts)
    {
        Reward[] rewards = [.. gifts.Select(static gift => Reward.Of(gift, default))];
        if (!IsDestroyed)
        {
            SoundManager.Instance.PlaySound(SoundNames.CHIPS_REWARD);
            var picture = new TrainPicture(PictureOf(target.Rewards), m_Train.Offer.Look.Gift) { Size = new Vector2(112), Position = new Vector2(END, 24) };
            Add(picture);
            picture.TweenY(150, SPRING_SECONDS, Ease.OutBack);
            await picture.TweenScale(1.6f, SPRING_SECONDS, Ease.OutBack).Ended(DestroyToken);
            await Waits.WaitForSeconds(REST_SECONDS, DestroyToken);
            if (!IsDestroyed) picture.Destroy();
        }
        foreach (var reward in rewards) GoodsFlight.Throw(this, reward, new Vector2(END, 150));
        var items = gifts.Select(static gift => ItemManager.Instance.GetItemData(gift.Value));
        if (IsDestroyed || items.FirstOrDefault(static item => item?.Type == ItemTypes.CHEST) is not { } chest) return;
        // The player may be paying for a wagon. The chest waits until the bill is closed.
        await Waits.WaitUntil(static () => PopupManager.Instance.Top is RollingOffersPopup, DestroyToken);
        if (IsDestroyed) return;
        await InventoryManager.Instance.OpenChest(chest);
        await Waits.WaitUntil(static () => !PopupManager.Instance.IsPopupOpen<ChestRewardPopup>(), DestroyToken);
    }
}
