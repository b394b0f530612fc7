/*
 * Builds the classes that run clubs and connects them to the rest of the server. The constructor
 * creates them around one shared club store and point store. Begin then hooks them into presence,
 * items, prizes and the social line, whose messages go to founding, membership, talk or the room
 * handler here. AddTo does the same for request commands, and the remaining overrides add club
 * data to profiles, game data, audits and finished hands. Points from hands, tokens, prizes and
 * orders all pass through Fair.Add, which first ends any week that is over.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Boosters;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Items;
using Quillfern.Server.Notices;
using Quillfern.Server.Social;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Community;

/// <summary>Clubs of up to fifty people, with ranks, a chat and the weekly fair.</summary>
public sealed class CommunityFeature : Feature
{
    /// <summary>
    /// Identifies the clubs' leaderboard in the answer of BestClubs.
    /// </summary>
    private const int CLUBS_BOARD = 300;

    private readonly Services m_Services;
    private readonly SocialFeature m_Social;
    private readonly Clubs m_Clubs;
    private readonly ClubTalk m_Talk;
    private readonly Banners m_Banners;
    private readonly Fair m_Fair;
    private readonly Membership m_Membership;
    private readonly Founding m_Founding;
    private readonly ClubSearch m_Search;
    private readonly VillageClubs m_VillageClubs;
    private readonly VillageTalk m_VillageTalk;
    private readonly ClubLife m_ClubLife;

    public CommunityFeature(Services services)
    {
        m_Services = services;
        // Everything below sends through the social line, so construction stops here without it.
        // Items, boosters and notices are optional and are checked for null where they are used.
        m_Social = services.Get<SocialFeature>() ?? throw new InvalidOperationException("Clubs need the social connection.");
        var store = new ClubStore(services.Database, services.Clock);
        // The point store gets the same club store instance as the rest, so points and membership
        // are read from one place.
        m_Clubs = new(store, new(services.Database, services.Clock, store), m_Social);
        m_Banners = new(services.Get<ItemsFeature>());
        m_Talk = new(services, m_Social.Line, m_Clubs.Store);
        // From here on the order follows the dependencies: the fair needs the talk, membership
        // needs the fair, and founding, search and the village classes need membership. Moving a
        // line up would pass a null field.
        m_Fair = new(m_Clubs, m_Talk, services);
        m_Membership = new(m_Clubs, m_Talk, m_Fair, services);
        m_Founding = new(m_Clubs, m_Talk, m_Membership, m_Banners, services);
        m_Search = new(m_Clubs, m_Membership);
        m_VillageClubs = new(m_Clubs, m_Membership, services);
        m_VillageTalk = new(services, m_Clubs, m_Talk, m_Membership);
        m_ClubLife = new(m_Clubs, m_Membership, services);
    }

    public override string Name => "clubs";

    public override IReadOnlyList<string> Storage =>
    [
        .. ClubStore.Storage, .. ClubTalk.Storage, VillageTalk.STORAGE, .. PointStore.Storage, VillageClubs.NEWCOMERS, ClubLife.STORAGE, PointStore.HONOURS,
        .. VillageClubs.Adjusted, ClubTalk.LostRequests, ClubTalk.RECEIVERS, ClubLife.GUESTS, PointStore.SIZES, VillageClubs.CHOOSY,
    ];

    public override void Begin()
    {
        // The circle is passed as a function, so presence gets the club mates as they are when it
        // asks, not as they were at the start.
        m_Social.Presence.Circles.Add(m_Clubs.CircleOf);
        // The delegate's type picks the private overload that takes a game server user, not the
        // one that fills a profile.
        m_Social.Presence.Describing += Describe;
        m_Social.Calls.Callers.Add(new(m_Clubs.CircleOf, m_Talk.Call));
        m_VillageClubs.Begin();
        if (m_Services.Get<ItemsFeature>() is { } items)
        {
            // The chests join the catalogue before Fair.Begin below, because settling old weeks
            // can already give out unclaimed chests.
            items.Catalogue.Add(FairPlan.Chests);
            items.Uses[ItemTags.COMMUNITY_POINTS_TOKEN] = UseToken;
            // Sets the amount on the token's catalogue entry to the 25 points that UseToken adds.
            // Nothing happens if the catalogue has no such item.
            items.Catalogue.Find(ItemIds.COMMUNITY_POINTS_TOKEN)?.Amount = FairPlan.TOKEN_POINTS;
        }
        // A won hand brings 2 points for playing and 6 for winning, so 8 is announced, before any
        // booster.
        m_Services.Floor.Catalogue.ClubPoints = FairPlan.HAND_POINTS + FairPlan.WIN_POINTS;
        // Membership is checked whenever the function is called, so the answer changes as soon as
        // a player joins or leaves a club.
        m_Services.Get<BoostersFeature>()?.IsFor[ItemTags.COMMUNITY_BOOSTER] = player => m_Clubs.Store.MateOf(player) is not null;
        // A prize of club points goes to the fair instead of a balance. The second function
        // refuses in every case, so this kind can't be taken from a player. IsFor limits the prize
        // to players with a club, as Fair.Add returns false for others.
        m_Services.Purse.Kinds[MissionRewards.CLUB_POINTS] = new((player, prize) => m_Fair.Add(player, (int)prize.Value), static (_, _) => false)
        {
            IsFor = player => m_Clubs.Store.MateOf(player) is not null,
            Report = (call, prize) => ReportPoints(call, (int)prize.Value),
        };
        // On the first start this sets the first week to count from, and on later starts it ends
        // the weeks that passed while the server was down.
        m_Fair.Begin();
        var line = m_Social.Line;
        // The signature picks the private Open below, which answers a player entering the club's
        // room, and not the override without parameters.
        line.On<CommunityRequest>(CommunityCommands.JOIN_ROOM, Open);
        line.On<CommunityPlan>(CommunityCommands.CREATE, m_Founding.Create);
        line.On<CommunityPlan>(CommunityCommands.EDIT, m_Founding.Edit);
        line.On<SetCommunityBadge>(CommunityCommands.SET_BADGE, (player, request) => m_Founding.SetBadge(player, request.Badge));
        line.On<CommunityRequest>(CommunityCommands.JOIN, (player, request) => m_Membership.Join(player, request.CommunityId));
        line.On<CommunityRequest>(CommunityCommands.APPLY, (player, request) => m_Membership.Apply(player, request.CommunityId));
        line.On<EmptyRecord>(CommunityCommands.REVOKE, (player, _) => m_Membership.Revoke(player));
        line.On<HandleApplication>(CommunityCommands.HANDLE_APPLICATION, m_Membership.Handle);
        line.On<InviteForCommunity>(CommunityCommands.INVITE, (player, request) => m_Membership.Invite(player, request.ReceiverId));
        line.On<AcceptCommunityInvite>(CommunityCommands.ACCEPT_INVITE, (player, request) => m_Membership.Accept(player, request.NotificationId));
        line.On<EmptyRecord>(CommunityCommands.LEAVE, (player, _) => m_Membership.Leave(player));
        line.On<SpokenMessage>(CommunityCommands.SAY, m_Talk.Handle);
        line.On<CallMembersToTable>(CommunityCommands.CALL_TO_TABLE, (player, request) => m_Talk.Call(player, request.GameId));
        line.On<MemberRequest>(CommunityCommands.KICK, (player, request) => m_Membership.Kick(player, request.UserId));
        line.On<MemberRequest>(CommunityCommands.CHANGE_RANK, (player, request) => m_Membership.ChangeRank(player, request.UserId, request.NewRank));
    }

    public override void Open()
    {
        m_VillageClubs.Open();
        m_VillageTalk.Begin();
        m_ClubLife.Begin();
    }

    public override void AddTo(Commands commands)
    {
        commands.On<CommunityGetConfigRequestData, CommunityGetConfigResponseData>(static (_, _) => ClubRules.Config);
        commands.On<CommunitySearchRequestData, CommunitySearchResponseData>((call, request) => m_Search.Find(call.Player.Id, request));
        commands.On<CommunityGetProfileRequestData, CommunityGetProfileResponseData>((_, request) =>
        {
            // Ends weeks that are over first, so that the described points, rank and trophies
            // belong to the current week.
            m_Fair.Settle();
            return new() { Community = m_Clubs.Store.Find(request.CommunityId) is { } club ? m_Clubs.Describe(club) : null };
        });
        commands.On<CommunityGetBadgePartsRequestData, CommunityGetBadgePartsResponseData>((_, request) =>
            m_Banners.For(m_Clubs.MembersOf(request.CommunityId), m_Clubs.Store.Find(request.CommunityId)?.Badge));
        commands.On<CommunityGetChallengeInfoRequestData, CommunityGetChallengeInfoResponseData>((call, _) => m_Fair.InfoOf(call.PlayerId));
        // Registered by path with a plain result, since a claim answers with one of two record
        // types: the claimed chest or a refusal.
        commands[new ClaimChallengeReward().Path] = new(call =>
            Result.Of(m_Fair.Claim(call.PlayerId, HttpRecord.Read<ClaimChallengeReward>(call.Body).OpensChest)));
    }

    /// <summary>Returns the clubs with their points of this week as a leaderboard.</summary>
    /// <param name="asker">The player who asks. Their own club is always listed, whatever its place.</param>
    public Leaderboard BestClubs(int asker)
    {
        // The asker's club number is passed along so that the ranking can include that club even
        // if it isn't among the best.
        var clubs = Ranking.Of(
            m_Clubs.Points.Ranks.Select(static club => KeyValuePair.Create(club.Club, (long)club.Points)), m_Clubs.Store.NumberFor(asker), Introduce);
        // Clubs without points get no rosette here, whatever their place. A place that has no
        // rosette gets an empty key.
        foreach (var club in clubs.Where(static club => club.Score > 0)) club.TrophyKey = Rosettes.Of(club.Rank) ?? "";
        return new() { ID = CLUBS_BOARD, Type = LeaderboardTypes.COMMUNITY_POINTS, ResetTime = m_Clubs.Points.Week.Ends, Players = clubs };
    }

    /// <summary>Returns the banner of the player's club; null without a club.</summary>
    public CommunityBadge? BannerOf(int player) => m_Clubs.Store.Find(m_Clubs.Store.NumberFor(player))?.Badge;

    /// <summary>This week's points of everybody who is in a club, villagers included, by the number of the player or villager.</summary>
    public Dictionary<int, long> PointsOfMembers =>
        m_Clubs.Store.All.SelectMany(club => m_Clubs.Points.In(club.Id))
            .Where(static member => member.Key > 0)
            .ToDictionary(static member => member.Key, static member => (long)member.Value);

    /// <summary>Makes clients show how many points a win brings to the club, wherever players choose a game or a table.</summary>
    public override void Configure(JsonObject dataPairs, JsonObject gameConfig) => dataPairs[CommunitySettings.SHOWS_POINTS] = "true";

    public override void AddGameData(Account player, JsonObject gameData)
    {
        // Notices about answered applications and kicks are deleted whenever the player's game
        // data is put together.
        m_Services.Get<NoticesFeature>()?.DeleteOld(player.Id, ClubNotices.APPROVED, ClubNotices.DECLINED, ClubNotices.KICKED);
        ClubOf(player.Id).AddTo(gameData);
    }

    /// <summary>
    /// Adds the player's club, and last week's result if they earned points in it. The profile must
    /// already sit inside a parent object, because that result is written to the parent. The
    /// comparison with UserScores[0] relies on the best member being listed first, and goes by
    /// points: if two members lead with 340 each, both are marked as MVP. Without an earned chest,
    /// the item is -1.
    /// </summary>
    public override void Describe(int player, JsonObject profile)
    {
        ClubOf(player).AddTo(profile);
        // Clients look for this record beside the profile, and not in it.
        if (m_Fair.ResultOf(player) is { TotalIndividualContribution: > 0 and var points } last) profile.Parent![LastWeekOfPlayer.KEY] = new LastWeekOfPlayer
        {
            ItemId = last.IsEarned ? last.Chest.ItemReward : -1,
            IsMvp = last.UserScores[0].PersonalContribution == points,
            Points = points,
        }.ToJson();
    }

    /// <summary>
    /// A player without a club gets an empty record instead of null, so callers can add it to their
    /// JSON without a check.
    /// </summary>
    private ClubOfPlayer ClubOf(int player) => m_Clubs.Store.Find(m_Clubs.Store.NumberFor(player)) is { } club
        ? new() { Id = club.Id, Name = club.Name, Badge = club.Badge, Rank = m_Clubs.Points.RankOf(club.Id) }
        : new();

    public override void Count(PlayedHand hand)
    {
        m_Talk.Count(hand);
        // For each player who put in chips and has a club, this also attaches the progress to the
        // hand itself.
        m_Fair.Count(hand);
    }

    public override void Audit(int player, JsonObject ledger)
    {
        var club = m_Clubs.Store.NumberFor(player);
        ledger["club"] = club;
        // Sorted by number, so the same members give the same ledger whatever order the store
        // returns them in.
        ledger["clubMates"] = new JsonArray([.. m_Clubs.MembersOf(club).Order().Select(static mate => (JsonNode)mate)]);
        ledger["askedClub"] = m_Clubs.Store.ApplicationOf(player);
    }

    public override JsonObject? Turn(string name, JsonElement order)
    {
        // Null tells the caller that the order isn't one of this feature's. A handled order
        // returns an empty object.
        if (name != "clubPoints") return null;
        m_Fair.Add(order.Int("userId"), order.Int("points"));
        return [];
    }

    /// <summary>
    /// Runs in one transaction, so a failure midway doesn't leave the player half removed from club
    /// data.
    /// </summary>
    public override void DeletePlayer(int player) => m_Services.Database.Atomically(() => m_Membership.DeletePlayer(player));

    /// <summary>Adds to the answer that the player has earned points for their club other than by a hand.</summary>
    private void ReportPoints(CommandCall call, int points) =>
        call.Others.Add(Result.Of(new CommunityReceivePointsResponseData { CommunityId = m_Clubs.Store.NumberFor(call.PlayerId), Amount = points }));

    private bool UseToken(CommandCall call, ItemData token)
    {
        // Fair.Add refuses only players without a club. In that case no points are stored or
        // reported, and false is returned.
        if (!m_Fair.Add(call.PlayerId, FairPlan.TOKEN_POINTS)) return false;
        ReportPoints(call, FairPlan.TOKEN_POINTS);
        return true;
    }

    private LeaderboardUser Introduce(int club)
    {
        // The number must belong to a stored club. Ranking supplies it from the ranked clubs or
        // from the asker's own.
        var found = m_Clubs.Store.Find(club)!;
        return new() { CommunityID = club, Name = found.Name, CommunityBadge = found.Badge };
    }

    private void Describe(SFSGameServerUser user)
    {
        user.teamId = m_Clubs.Store.NumberFor(user.userId);
        // Only a number above 0 counts as an open application; otherwise -1 is sent.
        user.appliedTeamId = m_Clubs.Store.ApplicationOf(user.userId) is > 0 and var club ? club : -1;
    }

    private void Open(int player, CommunityRequest request)
    {
        // Players may enter only the room of the club they belong to. Without a club, or with the
        // number of another one, they get the failure message and aren't put into the room.
        if (m_Clubs.Store.MateOf(player) is not { } own || own.Club != request.CommunityId)
        {
            m_Social.Line.Send(player, CommunityCommands.ROOM_FAILED, new EmptyRecord());
            return;
        }
        // Comes before the messages are read below, so anything that catching up adds to the talk
        // is part of the first answer.
        m_VillageTalk.CatchUp(own.Club);
        // The player is in the room before the initial data is built and sent.
        m_Social.Line.PutInto(own.Club, player);
        m_Social.Line.Send(player, CommunityCommands.INIT, new CommunityInitData
        {
            Community = m_Clubs.Describe(m_Clubs.Store.Find(own.Club)!),
            Messages = m_Talk.Of(own.Club),
            JoinedAt = own.Since,
        });
    }
}
