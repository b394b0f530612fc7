using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Promotions;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.GiftTrain;

namespace Quillfern.Game.GiftTrain;

/// <summary>
/// The train at the station. The player unloads wagon after wagon, and the train rolls on. The view updates itself when anything else
/// changes on the train. When nothing is left, the next train is shown, if there is one.
/// </summary>
internal sealed class TrainView : Node
{
    private const float ROLL_IN_SECONDS = 0.8f, BETWEEN_WAGONS = 0.06f, COMES_FROM = 1700;
    private const float ROLL_SECONDS = 0.6f, UNTIL_TICKETS = 0.3f, BETWEEN_GOODS = 0.1f;

    /// <summary>Seconds to wait for an advert that may still be loading.</summary>
    private const float LONGEST_WAIT_FOR_ADVERT = 5;

    private readonly RollingOfferController m_Train;
    private readonly Action m_Close;
    private readonly TrainPlaces m_Places;
    private readonly Node m_Scene = new() { Size = new Vector2(1606, 600), Y = 64, Clips = true };
    private readonly Image m_Engine = new("chain/engine", 330) { Y = 22, Scale = new Vector2(-1, 1) };
    private readonly IReadOnlyList<OfferData> m_Offers;
    private readonly Node m_Row = new();
    private readonly ObjectPool<Wagon> m_Depot;

    /// <summary>The wagons in sight, by their indexes.</summary>
    private readonly SortedDictionary<int, Wagon> m_Wagons = [];
    private readonly TrainEnd m_End = new() { Active = false };
    private readonly TicketMeter m_Meter;
    private readonly RewardInfoTooltip m_Tooltip = new();

    /// <summary>The index of the front wagon. When all wagons are empty, this is the number of wagons.</summary>
    private int m_Front;
    /// <summary>On while the train rolls on or a wagon is being unloaded. Only one of these happens at a time.</summary>
    private readonly Busy m_Rolling = new();

    /// <summary>On while the end of the train waits for flying tickets, or for the answer about new trains.</summary>
    private readonly Busy m_Ending = new();

    private bool m_HasTicketsInTheAir;

    /// <summary>The request for new trains, which is sent when the last wagon is empty.</summary>
    private Task m_Asking = Task.CompletedTask;

    public TrainView(RollingOfferController train, Action close)
    {
        (m_Train, m_Close, m_Offers, Stretch) = (train, close, train.Offer.Offers, 0);
        m_Places = new(train.Offer);
        m_Depot = new(m_Row, () => new Wagon(train, Claim, Explain));
        m_Meter = new TicketMeter(train) { Active = train.Offer.BonusMeter.Targets.Count > 0 };
        if (train.Offer.Look.Land is { } land) m_Scene.Add(new TrainPicture("chain/land", land) { Size = m_Scene.Size, Scaling = Scaling.Cover });
        m_Scene.Add(new Image("chain/rails") { Y = -136 });
        m_Scene.Add(m_Engine);
        m_Scene.Add(m_Row);
        m_Scene.Add(m_End);
        Add(new Image("chain/land") { Y = m_Scene.Y });
        Add(m_Scene);
        Add(new Frame("ui/frame_well") { Size = new Vector2(1620, 130), Y = -318 });
        Add(new Node { Y = -312, Content = { m_Meter } });
        Add(new Label(Text.Key(train.Offer.Look.SubtitleKey is { Length: > 0 } own ? own : "TRAIN_SUBTITLE"), TextLook.DarkBold, 32)
        {
            Position = new Vector2(-80, -314),
            MaxWidth = 1100,
            Active = !m_Meter.Active,
        });
        Add(new TrainClock(train) { Position = new Vector2(684, -314) });
        Add(m_Tooltip);
        while (IsEmpty(m_Front)) m_Front++;
        foreach (var wagon in m_Places.InSight(m_Front)) HangOn(wagon, m_Front);
        if (m_Front < m_Offers.Count) m_Wagons[m_Front].Open(isNews: false, m_Places.FrontScale);
        (m_Engine.X, m_Engine.Active) = (TrainPlaces.Engine(m_Front), !m_Places.StandStill);
    }

    /// <summary>Lets the train come in from the right. If it stands still, its wagons appear one after the other.</summary>
    public void RollIn()
    {
        if (m_Places.StandStill)
        {
            foreach (var (i, wagon) in m_Wagons)
            {
                var scale = wagon.Scale;
                (wagon.Alpha, wagon.Scale) = (0, 0.85f * scale);
                wagon.TweenAlpha(1, 0.2f, Ease.Linear).Delay(BETWEEN_WAGONS * i);
                wagon.TweenScale(scale, 0.33f, Ease.OutExpo).Delay(BETWEEN_WAGONS * i);
            }
            return;
        }
        (var stop, m_Engine.X) = (m_Engine.X, m_Engine.X + COMES_FROM);
        m_Engine.TweenX(stop, ROLL_IN_SECONDS, Ease.OutCubic);
        foreach (var (i, wagon) in m_Wagons)
        {
            (stop, wagon.X) = (wagon.X, wagon.X + COMES_FROM);
            wagon.Roll(stop, ROLL_IN_SECONDS, Ease.OutCubic, BETWEEN_WAGONS * Math.Max(0, i - m_Front));
        }
    }

    protected override void OnEnable()
    {
        Hear(RollingOffersEvents.OnTrainsChanged, RollPastEmpty);
        Hear(TimeEvents.OnSecondPassed, Refresh);
        RollPastEmpty();
    }

    private bool IsEmpty(int wagon) => wagon < m_Offers.Count && m_Train.Offer.Offers.ElementAtOrDefault(wagon) is not { Claimed: false };

    /// <summary>Adds a wagon to the train, at the place that belongs to it while wagon <paramref name="front"/> is in front.</summary>
    private void HangOn(int number, int front)
    {
        if (m_Wagons.ContainsKey(number)) return;
        var wagon = m_Wagons[number] = m_Depot.GetObjectFromPool();
        wagon.Load(m_Offers[number]);
        (wagon.Position, wagon.Scale, wagon.Active) = (m_Places.Of(number, front), new Vector2(m_Places.Scale), true);
        wagon.BringToFront();
        if (number >= front) return;
        wagon.Empty(isNews: false, m_Places.Memory);
    }

    private void Refresh()
    {
        foreach (var wagon in m_Wagons.Values) wagon.Refresh();
    }

    private void Explain(Wagon wagon) => m_Tooltip.Show(() => wagon.LoadPosition, ShopLooks.Explain(wagon.Goods), HelpPages.GIFT_TRAIN_GOODS);

    private async Task Claim(Wagon wagon)
    {
        if (m_Rolling.IsOn) return;
        await m_Rolling.During(async () =>
        {
            if (await m_Train.ClaimOffer(wagon.Offer, wagon.ShowsAdvert) is not { } goods) return;
            if (!IsDestroyed)
            {
                SoundManager.Instance.PlaySound(SoundNames.SELECT);
                SoundManager.Instance.PlaySound(SoundNames.CLAIMING_CHALLENGE);
            }
            foreach (var (i, reward) in goods.Index())
            {
                // The player may leave in the meantime. The counters must rise even then.
                if (i > 0) await Waits.WaitForSeconds(BETWEEN_GOODS);
                GoodsFlight.Throw(this, reward, IsDestroyed ? default : ToLocal(wagon.LoadPosition));
            }
            if (IsDestroyed) return;
            // The merchant first shows what he has sold.
            await Waits.WaitUntil(static () => PopupManager.Instance.Top is RollingOffersPopup or null, DestroyToken);
        });
        if (IsDestroyed) return;
        wagon.Refresh();
        RollPastEmpty();
    }

    private async void RollPastEmpty()
    {
        if (m_Rolling.IsOn) return;
        await m_Rolling.During(async () =>
        {
            while (!IsDestroyed && IsEmpty(m_Front)) await RollOn();
        });
        if (IsDestroyed) return;
        if (!m_HasTicketsInTheAir) m_Meter.CountUp();
        if (m_Front == m_Offers.Count || m_Train.SecondsLeft < 0) await End();
        else if (m_Train.IsAdRollingOffer) await AwaitAdvert();
    }

    /// <summary>Empties the front wagon. Its tickets fly to the meter, and the next wagon takes its place.</summary>
    private async Task RollOn()
    {
        var wagon = m_Wagons[m_Front++];
        wagon.Empty(isNews: true, m_Places.Memory);
        if (wagon.Offer.BonusMeterTokenAmount > 0 && m_Train.Offer.BonusMeter.Current is not null) ThrowTickets(wagon);
        if (!m_Places.StandStill)
        {
            wagon.TweenScale(m_Places.Scale, ROLL_SECONDS, Ease.InOutQuad).Replacing();
            m_Engine.TweenX(TrainPlaces.Engine(m_Front), ROLL_SECONDS, Ease.InOutQuad).Replacing();
            foreach (var next in m_Places.InSight(m_Front)) HangOn(next, m_Front - 1);
            foreach (var (i, rolling) in m_Wagons) rolling.Roll(m_Places.Of(i, m_Front).X, ROLL_SECONDS, Ease.InOutQuad);
        }
        if (!await Waits.WaitForSeconds(ROLL_SECONDS, DestroyToken)) return;
        foreach (var gone in m_Wagons.Keys.Except(m_Places.InSight(m_Front)).ToArray())
        {
            m_Depot.Return(m_Wagons[gone]);
            m_Wagons.Remove(gone);
        }
        if (m_Front < m_Offers.Count) m_Wagons[m_Front].Open(isNews: true, m_Places.FrontScale);
        else PopupManager.Instance.ShowAwaited(m_Asking = PromotionMessageManager.Instance.RefreshAndShow());
    }

    /// <summary>Lets the tickets fly to the meter, which begins to count when the first ticket arrives.</summary>
    private async void ThrowTickets(Wagon wagon)
    {
        m_HasTicketsInTheAir = true;
        var from = ToLocal(wagon.TicketPosition);
        if (!await Waits.WaitForSeconds(UNTIL_TICKETS, DestroyToken)) return;
        Add(new RewardFlight(["chain/token"], wagon.Offer.BonusMeterTokenAmount, from, m_Meter.Tickets, null, CatchTicket));
    }

    private void CatchTicket(bool isLast)
    {
        m_HasTicketsInTheAir = false;
        m_Meter.Catch();
        m_Meter.CountUp();
    }

    /// <summary>
    /// Shows the next train, or says that nothing more comes. The player can leave at any time and needn't wait for this.
    /// </summary>
    private async Task End()
    {
        // The answer about new trains calls this again.
        if (m_Ending.IsOn
            || !await m_Ending.During(() => Waits.WaitUntil(() => !m_HasTicketsInTheAir && !m_Meter.IsBusy && m_Asking.IsCompleted, DestroyToken))) return;
        if (RollingOffersManager.Instance.GetActiveController() is { } next && next != m_Train && next.Offer.Unclaimed > 0)
            PopupManager.Instance.Show(new TrainVisit(next));
        else m_End.Show(hasLeft: m_Front < m_Offers.Count, m_Wagons.Where(wagon => wagon.Key >= m_Front).Select(static wagon => wagon.Value));
    }

    private async Task AwaitAdvert()
    {
        var longest = new Seconds(LONGEST_WAIT_FOR_ADVERT);
        if (await Waits.WaitUntil(() => RollingOfferController.HasAdvert || longest.IsOver(), DestroyToken) && !RollingOfferController.HasAdvert) m_Close();
    }
}
