/*
 * Fills the gallery with the user's own profile, the profiles of other players, the report popup
 * and a sheet of flags, using invented players. Each popup exhibit builds a node with a backdrop
 * and a popup layer, and Popup hands that layer to the chosen state. Own and ShowOther first put
 * their data into the game's shared managers and then show the popup, which reads from them as it
 * is built. The managers outlive a state, so both helpers set them again each time.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Community;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.Game.Leaderboards.Trophies;
using Quillfern.Game.Leagues;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Profiles;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Profiles;

public static class ProfileExhibits
{
    /// <summary>
    /// HandOutCups and FillTray get this same pair, so the cups and the tray of rings can't
    /// disagree about the setting.
    /// </summary>
    private static readonly KeyValuePair<string, string> m_RubyCups = new(LeaderboardSettings.HAS_RUBY_TROPHY, "true");

    /// <summary>
    /// ItemId 1 in LastWeek matches the item that ShowOther hands to ItemManager, and the trophy
    /// ids count from 1 as in HandOutCups. Change them together.
    /// </summary>
    private static readonly PlayerProfile m_Stranger = new()
    {
        All = JsonText.Parse("""
            {"user":{"teamId":3,"teamName":"Tea at Eight","teamRank":2,
             "communityBadge":{"bgColorId":3,"patternId":22,"patternColorId":46,"tokenId":66}}}
            """),
        LastWeek = new() { ItemId = 1, IsMvp = true, Points = 1_240 },
        UserId = 2_000_000_053,
        Name = "Дмитрий",
        Avatar = "avatar_06_raj",
        Level = 19,
        Flag = "art/flags/ru",
        Chips = 640_000,
        CreationDate = 1_791_000_000,
        League = new(1, 0),
        Trophies = [new() { TrophyID = 1, Amount = 3 }, new() { TrophyID = 2, Amount = 1 }, new() { TrophyID = 5, Amount = 1 }],
        Friends = 6,
        Statistics = new()
        {
            TotalHandsPlayed = 1_206,
            TotalHandsWon = 288,
            BiggestPotWon = 415_500,
            TotalPlayersBusted = 39,
            BestHand = "fullhouse",
            BestHandCards = "9h 9d 9c 4s 4h"
        },
    };

    /// <summary>
    /// The users passed to Own are created once, with this list, and used again whenever their
    /// state is shown. Level 1 makes Own set up a beginner.
    /// </summary>
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("ProfilePopup", static () => new Node { Stretch = 0, Content = { new Backdrop { Shade = 0.1f }, new PopupLayer() } },
            Own("Player", new UserInformation { UserID = 0, Name = "Thistledown", Level = 27, Chips = 1_284_350, CreationDate = 1_772_400_000 },
                new UserStatistics { TotalHandsPlayed = 8_412, TotalHandsWon = 1_937, BiggestPotWon = 1_862_000, TotalPlayersBusted = 318,
                    BestHand = "quads", BestHandCards = "Jh Jd Jc Js 8h" }),
            Own(
                "Rings",
                new UserInformation { UserID = 0, Name = "Thistledown", Level = 27, Chips = 1_000_000_000, CreationDate = 1_772_400_000 },
                new UserStatistics(),
                page: 1),
            Own("New", new UserInformation { UserID = 1, Name = "Guest1001", Level = 1, Chips = 50_000, CreationDate = 1_796_400_000 }, new UserStatistics())),
        new("PlayersProfilePopup", static () => new Node { Stretch = 0, Content = { new Backdrop { Shade = 0.1f }, new PopupLayer() } },
            Popup("Stranger", static popups => ShowOther(popups, m_Stranger, isMutedFriend: false)),
            Popup("Muted friend", static popups =>
                ShowOther(popups, m_Stranger with { All = JsonText.Parse("""{"user":{"teamId":-1}}""") }, isMutedFriend: true)),
            Popup("Report", static popups => popups.Show(new PlayerToReport(m_Stranger, "")))),
        new("Flags", static () => new Frame("ui/frame_sheet")
        {
            Size = new Vector2(980, 760),
            Content = { Flags() },
        }),
    ];

    /// <summary>
    /// The flag changes several things together: a muted friend is in both lists while the user has
    /// a club, whereas a stranger is in neither list and the user has no club.
    /// </summary>
    private static void ShowOther(PopupLayer popups, PlayerProfile player, bool isMutedFriend)
    {
        // The lists below take an int. The 2,000,000,053 of m_Stranger still fits under the limit
        // of 2,147,483,647; a larger id wouldn't survive the cast.
        var id = (int)player.UserId;
        LeagueExhibits.Stand(new(0, 1), 40);
        CommunityExhibits.Fill(hasClub: isMutedFriend);
        ItemManager.Instance.Apply(new ItemsResult { ItemList = [new() { ItemId = 1, ImageUrl = "art/items/chest_club_silver" }] });
        FriendsManager.Instance.Apply(new FriendsData { FriendsList = isMutedFriend ? [new() { UserId = id, NickName = player.Name }] : [] });
        MuteList.Instance.Apply(isMutedFriend ? [new() { UserId = id, Nickname = player.Name }] : []);
        HandOutCups();
        popups.Show(new PlayerToSee(id));
        // The panel can only be found after the popup has been shown. Single throws unless the
        // layer holds exactly one.
        PlayersProfilePopup.Show(popups.Find<PopupPanel>().Single(), player, new(id));
    }

    private static Grid Flags()
    {
        var grid = new Grid(9, new(84, 62)) { Spacing = new(18) };
        // Sorting keeps the flags in the same places, whatever order the host lists them in.
        foreach (var flag in Stage.Current.Host.Pictures.In("flags").Order()) grid.Add(new Image(flag, 84));
        return grid;
    }

    private static void HandOutCups()
    {
        DataPairManager.Instance.Init([m_RubyCups]);
        // The id is the position in TrophyKeys.All plus one, so the fifth key gets 5. Reordering
        // the keys gives the cups other ids.
        TrophyManager.Instance.HandleTrophyData(TrophyKeys.All
            .Select(static (key, i) => new TrophyData { TrophyID = i + 1, TrophyKey = key, LanguageKeyTrophyName = $"{key}_TROPHY" }));
    }

    /// <summary>
    /// The body runs when the state is shown, not when the list is created. The page counts from 0,
    /// so 1 opens the second tab.
    /// </summary>
    private static ExhibitState Own(string name, UserInformation user, UserStatistics statistics, int page = 0) => Popup(name, popups =>
    {
        // Levels 1 and 27 are those of the users above. Each is followed by another level, so that
        // the popup has a next one to announce.
        LevelManager.Instance.ProcessLevelData(
            [new LevelData(1, 100, [Prize.Chips(1_000)]), new LevelData(2, 200, []), new LevelData(27, 5_000, [Prize.Chips(50_000)]),
                new LevelData(28, 6_000, [])]);
        LeagueExhibits.Stand(user.Level == 1 ? LeaguePlace.Unranked : new(0, 1), user.Level == 1 ? 0 : 40);
        (UserManager.Instance.Information, UserManager.Instance.Statistics) = (user, statistics);
        HandOutCups();
        RingExhibits.FillTray(m_RubyCups);
        // Level 27 needs 5,000, so 3,400 fills 68 percent of the bar.
        user.SetExperience(user.Level == 1 ? 0 : 3_400);
        popups.Show(new OwnProfile());
        // The slider exists only if the profile has at least two pages and shows them at once,
        // which ProfilePopup does while no token is set. Otherwise Single throws.
        popups.Find<OptionsSlider>().Single().SetAsSelected(page, animated: false);
    });

    /// <summary>
    /// The layer must stay the second child, after the backdrop, in each exhibit that uses this.
    /// </summary>
    private static ExhibitState Popup(string name, Action<PopupLayer> show) => new(name, node => show((PopupLayer)node.Children[1]));
}
