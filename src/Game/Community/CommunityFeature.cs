using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boosters;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.Game.Notices;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Levels;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.News;

namespace Quillfern.Game.Community;

/// <summary>Clubs, in which players chat, call each other to their tables, and fill chests together at the weekly fair.</summary>
public sealed class CommunityFeature : Feature
{
    public override void Begin()
    {
        CommunityLetters.AddTo(ServerNotices.Instance);
        _ = CommunityManager.Instance;
        _ = CommunityTalk.Instance;
        _ = CommunityChallengeManager.Instance;
        GameInvites.Instance.Groups.Add(ClubCallRow.For);
        RewardType.Add(MissionRewards.CLUB_POINTS, static _ => CommunityChallengeManager.Points);
        ItemAction.Uses[ItemTags.COMMUNITY_POINTS_TOKEN] = CommunityChallengeManager.Token;
        // Without a club, the booster would multiply nothing.
        ItemAction.Uses[ItemTags.COMMUNITY_BOOSTER] =
            new(Text.Key("USE"), static booster => BoostersManager.Instance.Use(booster, Text.Key("CLUB_BOOSTER_RUNS")))
            { WhyNot = static () => CommunityManager.Instance.UserInCommunity ? (Text?)null : Text.Key("CLUB_BOOSTER_NEEDS_CLUB") };
        Destinations.Add(Announcement.FAIR, CommunityPopups.Open, static () => CommunityManager.Instance.CommunityAvailable);
    }

    public override IEnumerable<BaseHUDButton> InLobby => [new CommunityHUDButton { Place = HudPlace.Club, Scenery = [FairRoad.LANDSCAPE] }];

    /// <summary>
    /// Leads from a table to the player's club: to its conversation if something there waits for them, otherwise to its fair. Players without a
    /// club can look for one.
    /// </summary>
    public override IEnumerable<BaseHUDButton> AtTables =>
    [
        new RoundHUDButton("icons/club", static () =>
        {
            if (CommunityManager.Instance.CommunityID <= 0) CommunityPopups.Open();
            else PopupManager.Instance.Show(new CommunityToSee(Room: CommunityTalk.Waiting > 0 ? CommunityRoom.Talk : CommunityRoom.Fair));
        })
        // A wider balloon would cover the player's portrait, as any balloon would in tall windows.
        {
            Name = "ClubButton",
            Place = HudPlace.Club,
            With = { new CommunityCaller(), new ClubReminder(46, maxWidth: 330) { NeedsWideWindow = true } },
        },
    ];

    public override IEnumerable<Opening> Openings => CommunityManager.Instance.CommunityID > 0 ? [] :
    [
        new(CommunityManager.Instance.MinimumRequiredLevel, static () =>
            PopupManager.Instance.Show(new MinigameUnlock(Text.Key("CLUBS"), "icons/club", "#00B4FF")))
        { Id = "clubs" },
    ];

    public override IEnumerable<Node> OnCard(Tournament table) => [new ClubPointsMark(table) { Position = new(-118, 190) }];

    public override IEnumerable<Node> AtChoice(Tournament table) => [new ClubPointsMark(table)];

    /// <summary>
    /// Adds a button to the profile of a player without a club. It invites them into the user's club, which needs the social connection.
    /// </summary>
    public override IEnumerable<ProfileTool> ForPlayer(PlayerProfile player)
    {
        if (SocialLayerManager.Instance.IsUserConnectedToZone && CommunityManager.Instance.UserInCommunity && player.Club.Id <= 0)
            yield return new("icons/club", Text.Key("INVITE_TO_CLUB"), () => _ = CommunityManager.Instance.SendCommunityInvite((int)player.UserId))
            { IsDoneOnce = true, Colour = "blue" };
    }

    public override bool HearsOf(int userId) => CommunityManager.Instance.UserCommunity?.GetMember(userId) is not null;

    public override IEnumerable<Node> BesideLeague(PlayerProfile player) => [new ClubSheet(player)];

    public override IReadOnlyList<Exhibit> Exhibits => CommunityExhibits.All;
}
