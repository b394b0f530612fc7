using Quillfern.Protocol.GiftTrain;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;
using Quillfern.Protocol.Vault;
using Quillfern.Server.Accounts;
using Quillfern.Server.Calendar;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Notices;
using Quillfern.Server.Promotions;
using Quillfern.Server.Shop;

namespace Quillfern.Server.GiftTrain;

/// <summary>Trains with gifts. Players empty the wagons one after the other, and the tickets in them bring further gifts.</summary>
public sealed class GiftTrainFeature(Services services) : Feature
{
    /// <summary>The lowest level that gets trains. Below it, everything else is still new to the player.</summary>
    private const int LEVEL = 2;

    /// <summary>For this many seconds after its end, a train still accepts claims, since a request takes a moment to arrive.</summary>
    private const int GRACE_SECONDS = 10;

    /// <summary>The name under which the trains of the weekdays are planned. Without a plan, the usual train comes every day.</summary>
    private const string SPECIAL = "specialTrain";

    private readonly TrainStore m_Store = new(services.Database);

    /// <summary>
    /// By player, the messages about the tickets of a wagon that the player has paid for. These messages are sent together with the goods.
    /// </summary>
    private readonly Dictionary<int, List<Result>> m_UnsentResults = [];

    public override string Name => "giftTrain";

    public override IReadOnlyList<string> Storage => [TrainStore.STORAGE];

    public override void Begin()
    {
        services.Schedule.Plan(SPECIAL, Rhythms.Daily, static (number, wish) => $"{WeekdayOf(number)}" == wish.Text("day"));
        if (services.Get<PromotionsFeature>() is not { } promotions) return;
        promotions.Sources.Add(TrainsOf);
        services.Openings.Add(Opening.GiftTrain, player => player.Level >= LEVEL && WeekdayFor(player) is { } day && DailyTrain.ComesByItself(day));
        promotions.Kept[PanelType.ROLLING_OFFER] = KeepFor;
        promotions.Ordered += train => m_Store.Delete(train.RollingOffer?.RollingOfferId ?? 0);
        if (services.Get<ShopFeature>() is not { } shop) return;
        foreach (var package in DailyTrain.Packages)
            shop.Sell(new(package) { IsFor = player => TrainWithNext(player.Id, package.PackageId) is not null });
        shop.Sold += Empty;
    }

    public override void AddTo(Commands commands)
    {
        commands.On<ClaimOffer, OfferClaimed>(Claim);
        commands.On<ClaimBonusMeterTarget, BonusMeterTargetClaimed>((call, request) => ClaimTarget(call.PlayerId, request.PromotionId));
    }

    public override void AddChangedItems(CommandCall call)
    {
        if (m_UnsentResults.Remove(call.PlayerId, out var results)) call.Others.AddRange(results);
    }

    /// <summary>
    /// Returns the player's running trains, with one or two new ones on each day. Also sends the gifts that the player has earned but not
    /// collected on trains that are over.
    /// </summary>
    private IEnumerable<PromotionMessageData> TrainsOf(Account player)
    {
        var trains = m_Store.Of(player.Id);
        var day = (int)services.Days.Today(player.Id);
        foreach (var train in trains.Where(train =>
            DailyTrain.Is(train) && (!services.Clock.HasCome(train.StartTime) || IsTooShort(player.Id, train, day)))) CorrectTimes(player.Id, train);
        foreach (var old in trains.Where(train => !IsRunning(train)))
        {
            if (old.RollingOffer!.BonusMeter.IsClaimable)
            {
                SendGifts(player.Id, old.RollingOffer.BonusMeter);
                m_Store.Save(player.Id, old);
            }
            if (!IsRunning(old, Ware.SECONDS_TO_PAY)) m_Store.Drop(player.Id, old);
        }
        var running = trains.Where(train => IsRunning(train));
        if (player.Level < LEVEL || trains.Any(train => DailyTrain.DayOf(train) == day)) return running;
        var noon = services.Days.MiddayOf(player.Id, day);
        var land = services.Get<CalendarFeature>()?.SeasonAt(noon) == VaultThemes.WINTER ? "art/chain/land_winter" : "";
        return running.Concat(DailyTrain.For(
            WeekdayFor(player), day, services.Days.StartOf(player.Id, day), services.Days.StartOf(player.Id, day + 1), PrizeUnit.For(player), land));
    }

    /// <summary>Returns the weekday whose train comes today. Null for the usual train.</summary>
    private DayOfWeek? WeekdayFor(Account player) =>
        services.Schedule.At(SPECIAL, services.Days.MiddayOf(player.Id, services.Days.Today(player.Id))) is { } today ? WeekdayOf(today.Number) : null;

    /// <param name="day">The number of the day since 1 January 1970, a Thursday.</param>
    private static DayOfWeek WeekdayOf(long day) => (DayOfWeek)((day + (int)DayOfWeek.Thursday) % 7);

    /// <summary>Whether a train of today ends before the player's day does, because they have travelled west.</summary>
    private bool IsTooShort(int player, PromotionMessageData train, int today) =>
        DailyTrain.DayOf(train) == today && train.EndTime < services.Days.StartOf(player, today + 1);

    /// <summary>
    /// Corrects the times of a train that is too short or was made while the clock was ahead: it runs during the day to which it belongs.
    /// </summary>
    private void CorrectTimes(int player, PromotionMessageData train)
    {
        var day = DailyTrain.DayOf(train);
        (train.StartTime, train.EndTime) = (services.Days.StartOf(player, day), services.Days.StartOf(player, day + 1));
        m_Store.Save(player, train);
    }

    /// <summary>
    /// Returns a train with what the player has already taken from it. If the train is new to the player, it is stored first.
    /// </summary>
    private PromotionMessageData KeepFor(Account player, PromotionMessageData train)
    {
        if (train.RollingOffer is not { } offer) return train;
        if (m_Store.Of(player.Id).FirstOrDefault(known => known.RollingOffer!.RollingOfferId == offer.RollingOfferId) is { } known) return known;
        m_Store.Save(player.Id, train);
        return train;
    }

    private bool IsRunning(PromotionMessageData train, long grace = GRACE_SECONDS) => services.Clock.Seconds <= train.EndTime + grace;

    private OfferClaimed Claim(CommandCall call, ClaimOffer request)
    {
        var player = call.PlayerId;
        var train = m_Store.Of(player).FirstOrDefault(train => train.RollingOffer!.RollingOfferId == request.RollingOfferId);
        var wagon = train?.RollingOffer!.FirstUnclaimed;
        var answer = new OfferClaimed { RollingOfferId = request.RollingOfferId, Index = wagon?.Index ?? 0, PackageId = wagon?.PackageId ?? 0 };
        if (train is null || !IsRunning(train) || !services.Clock.HasCome(train.StartTime)) answer.Message = "no such train";
        else if (wagon is null) answer.Message = "all wagons are empty";
        else if (!wagon.IsFree) answer.Message = "this one is sold";
        else
        {
            services.Purse.Give(player, wagon.Rewards);
            (answer.Success, answer.ClaimedWithAds, answer.Rewards) = (true, request.ClaimWithAds, wagon.Rewards);
            call.Others.AddRange(Empty(player, train, wagon));
        }
        return answer;
    }

    /// <summary>Empties a wagon whose package has just been paid for. The goods are handed over later.</summary>
    private void Empty(int player, PackageData package)
    {
        if (TrainWithNext(player, package.PackageId) is not { } train) return;
        m_UnsentResults[player] = [.. Empty(player, train, train.RollingOffer!.FirstUnclaimed!)];
    }

    /// <summary>Marks a wagon as emptied, and adds its tickets to those that the player has collected on this train.</summary>
    /// <returns>A result with the new number of tickets; empty if the wagon had no tickets or the player already has all gifts.</returns>
    private IEnumerable<Result> Empty(int player, PromotionMessageData train, OfferData wagon)
    {
        var meter = train.RollingOffer!.BonusMeter;
        wagon.Claimed = true;
        var hasTickets = wagon.BonusMeterTokenAmount > 0 && meter.Current is not null;
        if (hasTickets) meter.CurrentProgress += meter.MultiplyProgress(wagon.BonusMeterTokenAmount);
        m_Store.Save(player, train);
        services.Log.LogInformation("{Player} has emptied wagon {Wagon} of train {Train}", player, wagon.Index, train.RollingOffer.RollingOfferId);
        return hasTickets ? [Result.Of(new BonusMeterProgress { PromotionId = train.MessageId, CurrentProgress = meter.CurrentProgress })] : [];
    }

    /// <summary>Sends the gifts for which a player had collected enough tickets when the train's time was over.</summary>
    private void SendGifts(int player, BonusMeterData meter)
    {
        while (meter.IsClaimable)
            foreach (var gift in Reach(meter))
                services.Get<NoticesFeature>()?.Send(player, new Notice
                {
                    Type = Notice.CUSTOM_GIFT,
                    User = new() { Title = "GIFT_TRAIN" },
                    Request = new(gift),
                });
    }

    /// <summary>Uses up the tickets for the next gift, and returns the gift.</summary>
    private static IReadOnlyList<Prize> Reach(BonusMeterData meter)
    {
        var target = meter.Current!;
        target.Claimed = true;
        meter.CurrentBonusMeterLevel++;
        meter.CurrentProgress = meter.Current is null ? 0 : meter.CurrentProgress - target.Target;
        return target.Rewards;
    }

    /// <summary>
    /// Returns the player's train whose next wagon is sold with this package; null if there is none. A running train comes before one whose
    /// time has just ended.
    /// </summary>
    private PromotionMessageData? TrainWithNext(int player, int package) => m_Store.Of(player)
        .Where(train => IsRunning(train, Ware.SECONDS_TO_PAY) && train.RollingOffer!.FirstUnclaimed?.PackageId == package).MaxBy(train => IsRunning(train));

    private BonusMeterTargetClaimed ClaimTarget(int player, int promotion)
    {
        if (m_Store.Of(player).FirstOrDefault(train => train.MessageId == promotion) is not { } train) return new() { PromotionId = promotion };
        var meter = train.RollingOffer!.BonusMeter;
        IReadOnlyList<Prize> gifts = [];
        var isReached = meter.IsClaimable;
        if (isReached)
        {
            services.Purse.Give(player, gifts = Reach(meter));
            m_Store.Save(player, train);
            services.Log.LogInformation(
                "{Player} has got gift {Level} of train {Train}", player, meter.CurrentBonusMeterLevel, train.RollingOffer.RollingOfferId);
        }
        return new()
        {
            PromotionId = promotion,
            Success = isReached,
            CurrentProgress = meter.CurrentProgress,
            CurrentBonusMeterLevel = meter.CurrentBonusMeterLevel,
            Rewards = gifts,
        };
    }
}
