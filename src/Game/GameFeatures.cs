using Quillfern.GameBase;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Social;

namespace Quillfern.Game;

public static class GameFeatures
{
    /// <summary>All features, in the order in which they begin, and in which their lines appear in the menu and the settings.</summary>
    public static IReadOnlyList<Feature> All { get; } =
    [
        new Profiles.ProfilesFeature(),
        new Poker.PokerFeature(),
        new SocialFeature(),
        new CatchingUp.CatchUpFeature(),
        new Notices.NoticesFeature(),
        new News.NewsFeature(),
        new VillagePages.VillagePagesFeature(),
        new Friends.FriendsFeature(),
        new Chat.ChatFeature(),
        new HintsFeature(),
        new Lessons.LessonsFeature(),
        new Tips.TipsFeature(),
        new Members.MembersFeature(),
        new Breaks.BreaksFeature(),
        new Coupons.CouponsFeature(),
        new Adverts.AdvertsFeature(),
        new Items.ItemsFeature(),
        new Shop.ShopFeature(),
        new Promotions.PromotionsFeature(),
        new Boosters.BoostersFeature(),
        new Community.CommunityFeature(),
        new CalendarFeature(),
        new Missions.MissionsFeature(),
        new ChipStatus.ChipStatusFeature(),
        new Rings.RingsFeature(),
        new Boardwalk.BoardwalkFeature(),
        new Wheels.WheelsFeature(),
        new Vault.VaultFeature(),
        new LuckyDice.LuckyDiceFeature(),
        new Tower.TowerFeature(),
        new SideGames.SideGamesFeature(),
        new ScratchCards.ScratchCardsFeature(),
        new GiftCalendar.GiftCalendarFeature(),
        new GiftTrain.GiftTrainFeature(),
        new Cups.CupsFeature(),
        new Leagues.LeaguesFeature(),
        new Leaderboards.LeaderboardsFeature(),
        new Reminders.RemindersFeature(),
        new Bailout.BailoutFeature(),
        new FreeBonus.FreeBonusFeature(),
        new Blackjack.BlackjackFeature(),
        new Feedback.FeedbackFeature(),
        new Rescue.RescueFeature(),
        new Cheats.CheatsFeature(),
        new Accounts.Consent.ConsentFeature(),
    ];

    /// <summary>Makes these the features of the running game, unless a test has chosen others.</summary>
    public static void Join()
    {
        if (Features.All.Count == 0) Features.All = All;
    }
}
