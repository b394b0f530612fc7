using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core;

namespace Quillfern.Game;

/// <summary>
/// All features, in the order in which they begin, and in which their lines appear in the menu and the settings. Only tests change this list.
/// </summary>
public static class Features
{
    public static IReadOnlyList<Feature> All { get; set; } =
    [
        new Profiles.ProfilesFeature(),
        new Poker.PokerFeature(),
        new Social.SocialFeature(),
        new CatchingUp.CatchUpFeature(),
        new Notices.NoticesFeature(),
        new News.NewsFeature(),
        new VillagePages.VillagePagesFeature(),
        new Friends.FriendsFeature(),
        new Chat.ChatFeature(),
        new Hints.HintsFeature(),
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
        new Calendar.CalendarFeature(),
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

    /// <summary>
    /// Starts all features for a new player, after the managers of the last player have ended. A feature that fails doesn't affect the
    /// others.
    /// </summary>
    public static void Begin()
    {
        PlayerManager.EndAll();
        Each(static feature => feature.Begin());
    }

    /// <summary>Does something with each feature. If one fails, the others still get their turn.</summary>
    public static void Each(Action<Feature> work)
    {
        foreach (var feature in All) Try(feature, () => work(feature));
    }

    /// <summary>Collects what all features contribute to one part of the game.</summary>
    public static IEnumerable<T> Bring<T>(Func<Feature, IEnumerable<T>> part) => All.SelectMany(feature =>
    {
        List<T> parts = [];
        Try(feature, () => parts.AddRange(part(feature)));
        return parts;
    });

    /// <summary>Asks the features one after the other, until one of them says yes.</summary>
    public static bool Any(Func<Feature, bool> question) => All.Any(feature =>
    {
        var isTrue = false;
        Try(feature, () => isTrue = question(feature));
        return isTrue;
    });

    /// <summary>
    /// Asks another feature's manager for a value. If the manager fails, returns <paramref name="otherwise"/>, so that the player can still
    /// play.
    /// </summary>
    public static T Ask<T>(Func<T> question, T otherwise)
    {
        try
        {
            return question();
        }
        catch (Exception fault)
        {
            Log.Error("A manager fails and is passed over.", fault);
            return otherwise;
        }
    }

    private static void Try(Feature feature, Action work)
    {
        try
        {
            work();
        }
        catch (Exception fault)
        {
            Log.Error($"{feature.GetType().Name} fails and is passed over.", fault);
        }
    }
}
