/*
 * Pairs a readable name with an action that opens one window, so that a test can go through the
 * windows by name and report the one that failed. Nearly all actions hand PopupManager either a
 * popup type or a small record that says what to show; the dice go through DiceOffer instead. The
 * actions work on the singletons of their own process, so the game has to run in the same process
 * as the caller. Several of them read live game data, which must have arrived before they are
 * invoked.
 */
using Quillfern.Game.Boardwalk;
using Quillfern.Game.Boardwalk.Collection;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Boardwalk.Rolls;
using Quillfern.Game.Chat;
using Quillfern.Game.Community;
using Quillfern.Game.Cups;
using Quillfern.Game.Items;
using Quillfern.Game.Leaderboards;
using Quillfern.Game.Leagues;
using Quillfern.Game.Missions;
using Quillfern.Game.Profiles;
using Quillfern.Game.ScratchCards;
using Quillfern.Game.Shop;
using Quillfern.Game.Shop.Stamps;
using Quillfern.Game.Wheels.Shop;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Server.Villagers;

namespace Quillfern.Shared.Play;

/// <summary>The windows that no button of the lobby or its menu opens directly.</summary>
public static class HiddenWindows
{
    /// <summary>
    /// Built once, but each lambda looks up its data only when it is invoked, so reading the
    /// dictionary needs no running game. An invoked action throws if its data is absent: the hunts
    /// need a first controller, the cup and the merry wheel a tournament of their type, the row of
    /// rolls loaded BoardwalkData, and the villager at least 21 entries in Villager.All. The friend
    /// and the talk use Villager.All[3], whom Possessions.Give befriends and lets say something;
    /// change the index in both places. A repeated key would silently replace the earlier window,
    /// because the initializer assigns through the indexer.
    /// </summary>
    public static IReadOnlyDictionary<string, Action> All { get; } = new Dictionary<string, Action>
    {
        ["shop for board money"] = static () => PopupManager.Instance.Show(new ShopVisit(ShopProductCurrencyType.HalvestraMoney)),
        ["stamps"] = static () => PopupManager.Instance.Show<StampCardPopup>(),
        ["scratch cards"] = static () => PopupManager.Instance.Show<ScratchCardShopPopup>(),
        ["spins"] = static () => PopupManager.Instance.Show(new SpinPackOffer(IsAtWheel: true)),
        ["portraits"] = static () => PopupManager.Instance.Show<AvatarSelectorPopup>(),
        ["perks"] = static () => PopupManager.Instance.Show<LeaguePerksPopup>(),
        ["trophies"] = static () => PopupManager.Instance.Show(new OwnProfile(Engine.Ui.Text.Key("RINGS"))),
        ["emoticons"] = static () => PopupManager.Instance.Show(new CollectionToSee(AppearanceTypes.EMOTICON)),
        ["tokens"] = static () => PopupManager.Instance.Show(new CollectionToSee()),
        ["leaderboard"] = static () => PopupManager.Instance.Show(new LeaderboardToSee()),
        ["villager"] = static () => PopupManager.Instance.Show(new PlayerToSee(Villager.All[20].Id)),
        ["friend"] = static () => PopupManager.Instance.Show(new PlayerToSee(Villager.All[3].Id)),
        ["talk with a friend"] = static () => PopupManager.Instance.Show(new ChatOpening(MessagingManager.Instance.GetChat(Villager.All[3].Id, Channel.Private))),
        ["own club"] = static () => PopupManager.Instance.Show(new CommunityToSee()),
        ["club's members"] = static () => PopupManager.Instance.Show(new CommunityToSee(Room: CommunityRoom.Members)),
        ["club's talk"] = static () => PopupManager.Instance.Show(new CommunityToSee(Room: CommunityRoom.Talk)),
        ["search for clubs"] = static () => PopupManager.Instance.Show(new CommunityTask(CommunitySearchCreateEditState.Search)),
        ["new club"] = static () => PopupManager.Instance.Show(new CommunityTask(CommunitySearchCreateEditState.Create)),
        ["daily missions"] = static () => PopupManager.Instance.Show(new MissionBoard(MissionCollectionManager.Instance.Daily)),
        ["weekly missions"] = static () => PopupManager.Instance.Show(new MissionBoard(MissionCollectionManager.Instance.Weekly)),
        ["hunt"] = static () => PopupManager.Instance.Show(new MissionBoard(MansionHunts.Instance.Controllers[0])),
        ["hunt's rewards"] = static () => PopupManager.Instance.Show(new HuntRewards(MansionHunts.Instance.Controllers[0])),
        ["row of rolls"] = static () => PopupManager.Instance.Show(new RollRow(3, BoardwalkManager.Instance.BoardwalkData!.BoardwalkJackpotRollNumber, 0)),
        ["dice"] = static () => _ = DiceOffer.Open(ItemIds.JADE_DICE),
        ["cup"] = static () => PopupManager.Instance.Show(new CupOffer(TournamentManager.Instance.GetTournamentsByType(TournamentType.SitNGo).First())),
        ["merry wheel"] = static () => PopupManager.Instance.Show(new SpinOffer(TournamentManager.Instance.GetTournamentsByType(TournamentType.SpinAndPlay).First(), 0)),
    };
}
