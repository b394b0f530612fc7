using Quillfern.Server.Bailout;
using Quillfern.Server.Leagues;

namespace Quillfern.Server;

/// <summary>All features in the order in which they start. Each feature can use the features above it.</summary>
public static class Features
{
    public static IReadOnlyList<Func<Services, Feature>> All { get; } =
    [
        static services => new Social.SocialFeature(services),
        static services => new Members.MembersFeature(services),
        static services => new Breaks.BreaksFeature(services),
        static services => new Coupons.CouponsFeature(services),
        static services => new Items.ItemsFeature(services),
        static services => new Purchases.PurchasesFeature(services),
        static services => new Shop.ShopFeature(services),
        static services => new Promotions.PromotionsFeature(services),
        static services => new Boosters.BoostersFeature(services),
        static services => new Notices.NoticesFeature(services),
        static services => new News.NewsFeature(services),
        static services => new Friends.FriendsFeature(services),
        static services => new Chat.ChatFeature(services),
        static services => new Community.CommunityFeature(services),
        static services => new Tips.TipsFeature(services),
        static services => new BailoutFeature(services),
        static services => new Blackjack.BlackjackFeature(services),
        static services => new Rescue.RescueFeature(services),
        static services => new LeaguesFeature(services),
        static services => new TableOfTheDay.TableOfTheDayFeature(services),
        static services => new FreeBonus.FreeBonusFeature(services),
        static services => new Rings.RingsFeature(services),
        static services => new Calendar.CalendarFeature(services),
        static services => new Vault.VaultFeature(services),
        static services => new Missions.MissionsFeature(services),
        static services => new Boardwalk.BoardwalkFeature(services),
        static services => new Wheels.WheelsFeature(services),
        static services => new Tower.TowerFeature(services),
        static services => new ScratchCards.ScratchCardsFeature(services),
        static services => new LuckyDice.LuckyDiceFeature(services),
        static services => new GiftCalendar.GiftCalendarFeature(services),
        static services => new GiftTrain.GiftTrainFeature(services),
        static services => new Cups.CupsFeature(services),
        static services => new EventTables.EventTablesFeature(services),
        static services => new Shop.StampCardsFeature(services),
        static services => new Leaderboards.LeaderboardsFeature(services),
        static services => new VillagePages.VillagePagesFeature(services),
        static services => new Reports.ReportsFeature(services),
        static services => new Lessons.LessonsFeature(services),
    ];
}
