using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Profiles;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Leagues;
using Quillfern.Server.Notices;
using Quillfern.Server.Social;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Friends;

/// <summary>
/// Friends among players and villagers. Friends find each other by codes, see at which tables the other one plays, and invite each other to
/// their tables.
/// </summary>
public sealed class FriendsFeature : Feature
{
    private readonly FriendStore m_Friends;
    private readonly FriendRequests m_Requests;
    private readonly Invitations m_Invitations;
    private readonly Acquaintances m_Acquaintances;
    private readonly Services m_Services;
    private readonly SocialFeature m_Social;

    public FriendsFeature(Services services)
    {
        m_Services = services;
        m_Social = services.Get<SocialFeature>() ?? throw new InvalidOperationException("Friends need the social connection.");
        var notices = services.Get<NoticesFeature>() ?? throw new InvalidOperationException("Friends need notices.");
        m_Friends = new(services.Database, services.Clock);
        m_Requests = new(m_Friends, notices, m_Social, services);
        m_Invitations = new(m_Friends, m_Social, services.Floor.Village, services.Clock);
        m_Acquaintances = new(services.Floor);
    }

    public override string Name => "friends";

    public override IReadOnlyList<string> Storage => FriendStore.Storage;

    /// <summary>Raised when a player has ended a friendship.</summary>
    public event Action<int, int> Parted
    {
        add => m_Requests.Parted += value;
        remove => m_Requests.Parted -= value;
    }

    /// <summary>Raised with a player and a villager who has enjoyed their company at a table.</summary>
    public event Action<int, Villager> Enjoyed
    {
        add => m_Acquaintances.Enjoyed += value;
        remove => m_Acquaintances.Enjoyed -= value;
    }

    public IReadOnlyList<int> FriendsOf(int player) => m_Friends.FriendsOf(player);

    public bool AreFriends(int one, int other) => m_Friends.AreFriends(one, other);

    /// <summary>Whether somebody at the table has a friend who is online and could still join them. Villagers don't count.</summary>
    public bool MayBeJoined(Table table) => table.Seats.Humans
        .Any(seat => m_Friends.FriendsOf(seat.PlayerId).Any(friend => m_Social.Line.IsOnline(friend) && !table.Seats.Knows(friend)));

    public override void Begin()
    {
        m_Requests.Begin();
        m_Social.Presence.FriendsOf = m_Friends.FriendsOf;
        m_Social.Line.OnBuddyMessage<GameInviteRequest>(FriendEvents.GAME_INVITE, m_Invitations.Invite);
        m_Social.Line.Joined += m_Invitations.Repeat;
        m_Social.Calls.Callers.Add(new(m_Friends.FriendsOf, m_Invitations.Call));
        m_Acquaintances.Enjoyed += m_Requests.Consider;
    }

    public override void AddTo(Commands commands)
    {
        commands.On<GetFriendList, FriendsData>((call, _) => new()
        {
            FriendsList = [.. m_Friends.FriendsOf(call.PlayerId).Select(Describe).OfType<PlayerData>()],
        });
        commands.On<SendFriendRequest, FriendRequestSent>((call, request) => m_Requests.Send(call.PlayerId, request));
        commands.On<DeleteFriend, FriendDeleted>((call, request) =>
        {
            m_Requests.Part(call.PlayerId, request.FriendId);
            return new();
        });
    }

    public override void AddGameData(Account player, JsonObject gameData)
    {
        m_Services.Get<NoticesFeature>()?.DeleteOld(player.Id, FriendNotices.REQUEST_ACCEPTED);
        new FriendCodes
        {
            Own = m_Friends.CodeOf(player.Id),
            Neighbour = Villager.All[0].Name,
            NeighboursCode = m_Friends.CodeOf(Villager.All[0].Id),
        }.AddTo(gameData);
    }

    public override void Describe(int player, JsonObject profile) => profile[Profile.FRIENDS] =
        m_Friends.CountOf(player) + (Villager.Find(player) is { } villager ? VillagerLife.Of(villager, m_Services.Clock.Seconds).Friends : 0);

    public override void Count(PlayedHand hand) => m_Acquaintances.Count(hand);

    /// <summary>Makes the games of the player's friends load their lists of friends again.</summary>
    public override void DeletePlayer(int player)
    {
        var friends = m_Friends.FriendsOf(player);
        m_Social.Line.Send(friends, FriendEvents.ON_UPDATED, new EmptyRecord());
        foreach (var friend in friends) m_Social.Presence.Unfriend(player, friend);
    }

    public override void Audit(int player, JsonObject ledger) =>
        ledger["friends"] = new JsonArray([.. m_Friends.FriendsOf(player).Order().Select(static friend => (JsonNode)friend)]);

    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "friend") return null;
        m_Requests.Join(order.Int("userId"), order.Int("friendId"));
        return [];
    }

    private PlayerData? Describe(int id)
    {
        var data = m_Social.People.Find(id)?.Describe();
        data?.League = m_Services.Get<LeaguesFeature>()?.PlaceOf(id) ?? LeaguePlace.Unranked;
        return data;
    }
}
