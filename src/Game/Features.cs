using Quillfern.Engine.Hosting;
using Quillfern.Game.Core;

namespace Quillfern.Game;

/// <summary>All features, in the order in which they begin. Only tests change them.</summary>
public static class Features
{
    public static IReadOnlyList<Feature> All { get; set; } =
    [
        new Social.SocialFeature(),
        new CatchingUp.CatchUpFeature(),
        new Notices.NoticesFeature(),
        new News.NewsFeature(),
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
        new ChipStatus.ChipStatusFeature(),
        new Reminders.RemindersFeature(),
        new Bailout.BailoutFeature(),
        new FreeBonus.FreeBonusFeature(),
        new Blackjack.BlackjackFeature(),
        new Feedback.FeedbackFeature(),
        new Rescue.RescueFeature(),
        new Cheats.CheatsFeature(),
    ];

    /// <summary>Begins all of them, for a new player: nothing of the last one's is left. What one of them does wrong harms only itself.</summary>
    public static void Begin()
    {
        PlayerManager.EndAll();
        foreach (var feature in All) Try(feature, feature.Begin);
    }

    /// <summary>What all of them bring of one kind.</summary>
    public static IEnumerable<T> Bring<T>(Func<Feature, IEnumerable<T>> part) => All.SelectMany(feature =>
    {
        List<T> parts = [];
        Try(feature, () => parts.AddRange(part(feature)));
        return parts;
    });

    /// <summary>
    /// Asks a manager of one of them something that is needed on the way to the tables. When it fails, the way leads on as if it were away.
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
