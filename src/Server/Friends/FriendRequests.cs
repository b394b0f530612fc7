using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;
using Quillfern.Server.Notices;
using Quillfern.Server.Social;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Friends;

/// <summary>Sends and answers requests to become friends. Villagers accept after a few seconds.</summary>
internal sealed class FriendRequests(FriendStore friends, NoticesFeature notices, SocialFeature social, Services services)
{
    private const int MOST_FRIENDS = 200;
    private const long PAUSE_AFTER_REFUSAL = SecondsIn.DAY;

    private const long BETWEEN_VILLAGERS = 60 * 60;

    /// <summary>From this number of unanswered letters on, no villager asks the player any more. Each of them is shown again and again.</summary>
    private const int MOST_UNANSWERED = 3;

    /// <summary>Limits how often villagers ask the same player to become friends.</summary>
    private readonly Pauses<int> m_Villagers = new(services.Clock, BETWEEN_VILLAGERS);

    /// <summary>Raised when a player has ended a friendship.</summary>
    public event Action<int, int>? Parted;

    public void Begin()
    {
        notices.Kinds[FriendNotices.REQUEST] = new(
            // The letter alone isn't enough: the request must still be stored.
            Accept: (player, notice) => friends.RequestOf(notice.User.ID, player) is not null && Join(notice.User.ID, player),
            Decline: (player, notice) => friends.RefuseRequest(notice.User.ID, player));
        // Villagers accept the requests that were open when the server stopped.
        foreach (var request in friends.ToVillagers()) Join(request.Sender, request.Receiver);
    }

    public FriendRequestSent Send(int sender, SendFriendRequest request)
    {
        var receiver = request.Code.Length > 0 ? friends.OwnerOf(request.Code) : request.ReceiverId;
        if (social.People.Find(receiver) is not { } person) return Refused(FriendRefusal.NOBODY);
        if (receiver == sender) return Refused(FriendRefusal.ONESELF);
        if (friends.AreFriends(sender, receiver)) return Refused(FriendRefusal.FRIENDS_ALREADY);
        if (IsFull(sender) || IsFull(receiver)) return Refused(FriendRefusal.TOO_MANY);

        if (friends.RequestOf(receiver, sender) is { RefusedAt: null }) Join(receiver, sender);
        else if (friends.RequestOf(sender, receiver) is { } earlier
            && (earlier.RefusedAt is not { } at || services.Clock.Due(at, PAUSE_AFTER_REFUSAL) > services.Clock.Seconds))
            return Refused(FriendRefusal.TOO_SOON);
        else Ask(sender, receiver);
        return new() { IsDone = true, UserName = person.Name, AreFriends = friends.AreFriends(sender, receiver) };
    }

    /// <summary>
    /// Lets a villager who has enjoyed a player's company ask them to become friends. If the player declines, or ends the friendship later,
    /// this villager doesn't ask again. Players with many friends are asked less often.
    /// </summary>
    public void Consider(int player, Villager villager)
    {
        if (friends.RequestOf(villager.Id, player) is not null || friends.RequestOf(player, villager.Id) is not null
            || friends.AreFriends(player, villager.Id) || IsFull(player))
            return;
        if (!m_Villagers.AreOver(player) || notices.Of(player).Count(static letter => letter.Type == FriendNotices.REQUEST) >= MOST_UNANSWERED) return;
        if (Random.Shared.Next(1 + friends.CountOf(player)) > 1 || social.People.HasMuted(player, villager.Id)) return;
        m_Villagers.TryBegin(player);
        Ask(villager.Id, player);
    }

    /// <summary>Ends a friendship, and withdraws the letters that announced the friendship.</summary>
    public void Part(int player, int friend)
    {
        if (!friends.AreFriends(player, friend)) return;
        friends.Part(player, friend);
        if (Villager.Find(friend) is not null) friends.RefuseRequest(friend, player);
        foreach (var (reader, other) in ((int, int)[])[(player, friend), (friend, player)])
            foreach (var letter in notices.Of(reader).Where(letter => letter.Type == FriendNotices.REQUEST_ACCEPTED && letter.User.ID == other))
                notices.Withdraw(reader, letter.Id);
        Parted?.Invoke(player, friend);
        social.Line.Send([player, friend], FriendEvents.ON_UPDATED, new EmptyRecord());
        social.Presence.Unfriend(player, friend);
    }

    /// <summary>Makes two people friends.</summary>
    /// <returns>False if one of them has no room for another friend. The sender's request then ends, so that they can send another one later.</returns>
    public bool Join(int sender, int receiver)
    {
        if (friends.AreFriends(sender, receiver)) return true;
        if (IsFull(sender) || IsFull(receiver))
        {
            friends.EndRequest(sender, receiver);
            return false;
        }
        foreach (var request in (FriendRequest?[])[friends.RequestOf(sender, receiver), friends.RequestOf(receiver, sender)])
            if (request is { Notice: > 0 }) notices.Withdraw(request.Receiver, request.Notice);
        friends.Join(sender, receiver);
        notices.Send(sender, Letter(FriendNotices.REQUEST_ACCEPTED, receiver));
        social.Line.Send([sender, receiver], FriendEvents.ON_UPDATED, new EmptyRecord());
        social.Presence.Befriend(sender, receiver);
        return true;
    }

    private static FriendRequestSent Refused(string why) => new() { Message = why };

    private bool IsFull(int player) => Villager.Find(player) is null && friends.CountOf(player) >= MOST_FRIENDS;

    private void Ask(int sender, int receiver)
    {
        var isVillager = Villager.Find(receiver) is not null;
        friends.SaveRequest(sender, receiver, isVillager ? 0 : notices.Send(receiver, Letter(FriendNotices.REQUEST, sender)));
        if (isVillager) GameLoop.Start(async () =>
        {
            await services.Clock.Wait(TimeSpan.FromSeconds(Random.Shared.Next(3, 11)));
            if (friends.RequestOf(sender, receiver) is { RefusedAt: null }) services.Database.Atomically(() => Join(sender, receiver));
        });
    }

    private Notice Letter(string type, int from)
    {
        var person = social.People.Find(from);
        return new()
        {
            Type = type,
            User = new()
            { ID = from, Name = person?.Name ?? "", Level = person?.Level ?? 0, AvatarURL = person?.Picture ?? "", AvatarID = person?.Avatar ?? -1 },
        };
    }
}
