using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Protocol.Notices;
using Quillfern.Server.Core;
using Quillfern.Server.Notices;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Community;

/// <summary>
/// Handles how players join clubs, change ranks and leave. Every right is checked against what is stored, whatever the client claims.
/// </summary>
internal sealed class Membership(Clubs clubs, ClubTalk talk, Fair fair, Services services)
{
    private const long KICKED_FOR = 7 * SecondsIn.DAY;
    private const int MOST_EXITS_A_DAY = 3;

    private readonly ClubStore m_Store = clubs.Store;

    /// <summary>Raised with the club and the player who has applied to it.</summary>
    public event Action<Club, int>? Asked;

    /// <summary>Raised with the club and the villager whom it has invited.</summary>
    public event Action<int, Villager>? Invited;

    /// <summary>Raised with the club and its new member.</summary>
    public event Action<int, int>? Entered;

    public void Join(int player, int id)
    {
        var why = WhyNot(player, id, CommunityType.Open);
        if (why.Length == 0) Enter(player, id, RankType.Rookie);
        clubs.Answer(player, CommunityCommands.JOINED, new() { IsDone = why.Length == 0, Reason = why, CommunityId = id });
        if (why.Length == 0) talk.Report(id, MessageType.PlayerJoined, player);
    }

    public void Apply(int player, int id)
    {
        var why = m_Store.ApplicationOf(player) > 0 ? CommunityRefusal.APPLIED_ELSEWHERE : WhyNot(player, id, CommunityType.InviteOnly);
        if (why.Length == 0) m_Store.Apply(player, id);
        clubs.Answer(player, CommunityCommands.APPLIED, new() { IsDone = why.Length == 0, Reason = why, CommunityId = id });
        if (why.Length > 0) return;
        var person = clubs.Social.People.Find(player);
        talk.Report(id, MessageType.RequestJoin, player, (TalkArguments.SENDER_FACE, person?.Picture ?? ""), (TalkArguments.SENDER_LEVEL, $"{person?.Level}"));
        Asked?.Invoke(m_Store.Find(id)!, player);
    }

    public void Revoke(int player)
    {
        var club = m_Store.ApplicationOf(player);
        Withdraw(player);
        clubs.Answer(player, CommunityCommands.REVOKED, new() { IsDone = true, CommunityId = club });
    }

    /// <summary>Handles a founder's or manager's answer to an application. If the club is full, the application stays open.</summary>
    public void Handle(int player, HandleApplication answer)
    {
        if (m_Store.MateOf(player) is not { } own || !ClubRules.MayDecide(own.Rank))
        {
            Refuse(CommunityRefusal.MAY_NOT_HANDLE);
            return;
        }
        var applicant = answer.ApplyingUserId;
        var (club, isOpen) = (m_Store.MateOf(applicant)?.Club, m_Store.ApplicationOf(applicant) == own.Club);
        // Another member may have answered the application at the same moment. Then only the outcome is sent.
        if (club == own.Club || club is null && !isOpen && !answer.IsAccepted)
            clubs.Answer(player, CommunityCommands.APPLICATION_HANDLED, OutcomeOf(applicant, own.Club));
        else if (club is not null) Refuse(CommunityRefusal.MEMBER_ELSEWHERE);
        else if (!isOpen) Refuse(CommunityRefusal.OTHER);
        else if (answer.IsAccepted && IsFull(own.Club)) Refuse(CommunityRefusal.FULL);
        else Answer(applicant, own.Club, answer.IsAccepted, player);

        void Refuse(string why) => clubs.Answer(player, CommunityCommands.APPLICATION_HANDLED, CommunityBaseData.Refused<CommunityHandleApplicationData>(why));
    }

    /// <summary>Accepts or declines an applicant, who is told immediately and also gets a letter.</summary>
    /// <param name="by">The member who has decided.</param>
    private void Answer(int applicant, int club, bool isAccepted, int by)
    {
        if (isAccepted) Enter(applicant, club, RankType.Rookie);
        else Withdraw(applicant);
        // A declined villager doesn't apply here again for seven days.
        if (!isAccepted && Villager.Find(applicant) is not null) m_Store.Refuse(applicant, club);
        clubs.Send(club, CommunityCommands.APPLICATION_HANDLED, OutcomeOf(applicant, club));
        clubs.Answer(applicant, CommunityCommands.APPLICATION_ANSWERED, new CommunityApplicationResponseData
        {
            IsDone = true,
            CommunityId = club,
            IsAccepted = isAccepted,
        });
        Write(applicant, isAccepted ? ClubNotices.APPROVED : ClubNotices.DECLINED, m_Store.Find(club)!);
        talk.TellOf(club, isAccepted ? MessageType.PlayerAccepted : MessageType.PlayerRejected, by, applicant);
    }

    private CommunityHandleApplicationData OutcomeOf(int applicant, int club)
    {
        var member = m_Store.MateOf(applicant) is { } mate && mate.Club == club ? mate : null;
        return new()
        {
            IsDone = true,
            CommunityId = club,
            IsAccepted = member is not null,
            UserId = applicant,
            Member = member is not null ? clubs.Describe(member, clubs.Points.In(club).GetValueOrDefault(applicant)) : null,
        };
    }

    /// <summary>Invites somebody to the player's club.</summary>
    /// <returns>False if they are in a club, or already have an invitation to this one.</returns>
    public bool Invite(int player, int receiver)
    {
        var isDone = m_Store.MateOf(player) is { } own && m_Store.MateOf(receiver) is null && clubs.Social.People.Find(receiver) is not null
            && Letters(receiver, ClubNotices.INVITE).All(letter => letter.User.CommunityId != own.Club);
        if (isDone) Write(receiver, ClubNotices.INVITE, m_Store.Find(m_Store.MateOf(player)!.Club)!);
        clubs.Answer(player, CommunityCommands.INVITED, new CommunitySendInviteData { IsDone = isDone });
        if (isDone && Villager.Find(receiver) is { } villager) Invited?.Invoke(m_Store.NumberFor(player), villager);
        return isDone;
    }

    /// <summary>Lets an invited villager join, unless they have joined another club or this club is full or deleted.</summary>
    public void Come(int villager, int club)
    {
        if (m_Store.MateOf(villager) is not null || m_Store.Find(club) is null || IsFull(club)) return;
        Enter(villager, club, RankType.Rookie);
        talk.Report(club, MessageType.PlayerJoined, villager);
    }

    /// <summary>Lets an invited player join, even if they don't meet the club's conditions.</summary>
    public void Accept(int player, int letter)
    {
        var club = Letters(player, ClubNotices.INVITE).FirstOrDefault(invitation => invitation.Id == letter)?.User.CommunityId ?? 0;
        var why = m_Store.MateOf(player) is { } own ? own.Club == club ? CommunityRefusal.MEMBER_HERE : CommunityRefusal.IN_A_CLUB
            : m_Store.Find(club) is null ? CommunityRefusal.GONE
            : IsFull(club) ? CommunityRefusal.FULL
            : "";
        if (why.Length == 0) Enter(player, club, RankType.Rookie);
        if (club > 0 && why == CommunityRefusal.GONE) services.Get<NoticesFeature>()?.Withdraw(player, letter);
        clubs.Answer(player, CommunityCommands.INVITE_ACCEPTED, new CommunityAcceptInviteData
        {
            IsDone = why.Length == 0,
            Reason = why,
            CommunityId = club,
            NotificationId = letter,
        });
        if (why.Length == 0) talk.Report(club, MessageType.PlayerJoined, player);
    }

    public void Leave(int player)
    {
        if (m_Store.MateOf(player) is not { } own) return;
        var isAlone = m_Store.CountIn(own.Club) == 1;
        if (own.Rank == RankType.Founder && !isAlone)
        {
            clubs.Answer(player, CommunityCommands.LEFT, new CommunityLeaveData
            {
                Reason = CommunityRefusal.FOUNDER_CANNOT_LEAVE,
                CommunityId = own.Club,
                UserId = player,
            });
            return;
        }
        clubs.Send(own.Club, CommunityCommands.LEFT, new CommunityLeaveData { IsDone = true, CommunityId = own.Club, UserId = player });
        RemoveMember(own, wasKicked: false);
        if (isAlone) End(own.Club, player);
        else talk.Report(own.Club, MessageType.PlayerLeft, player);
    }

    public void Kick(int player, int member)
    {
        if (m_Store.MateOf(player) is not { } own
            || m_Store.MateOf(member) is not { } other || other.Club != own.Club || !ClubRules.MayKick(own.Rank, other.Rank))
        {
            clubs.Answer(player, CommunityCommands.KICKED, new CommunityKickMemberData { Reason = CommunityRefusal.OTHER, UserId = member });
            return;
        }
        clubs.Send(own.Club, CommunityCommands.KICKED, new CommunityKickMemberData { IsDone = true, CommunityId = own.Club, UserId = member });
        RemoveMember(other, wasKicked: true);
        Write(member, ClubNotices.KICKED, m_Store.Find(own.Club)!);
        talk.TellOf(own.Club, MessageType.PlayerKicked, player, member);
    }

    /// <summary>Gives a member another rank. If they become the founder, the old founder becomes a manager.</summary>
    public void ChangeRank(int player, int member, RankType rank)
    {
        if (m_Store.MateOf(player) is not { } own || m_Store.MateOf(member) is not { } other || other.Club != own.Club
            || !ClubRules.MayChange(own.Rank, other.Rank, rank))
        {
            clubs.Answer(player, CommunityCommands.RANK_CHANGED, CommunityBaseData.Refused<CommunityChangeRankData>(CommunityRefusal.OTHER));
            return;
        }
        ChangeRank(own, other, rank, player);
    }

    /// <param name="teller">The sender of the line in the club's chat.</param>
    private void ChangeRank(Mate own, Mate other, RankType rank, int teller)
    {
        var changed = new List<CommunityChangeRankMemberData> { new() { UserId = other.Player, UserRank = rank } };
        if (rank == RankType.Founder) changed.Add(new() { UserId = own.Player, UserRank = RankType.Manager });
        foreach (var one in changed) m_Store.SetRank(one.UserId, one.UserRank);
        clubs.Send(own.Club, CommunityCommands.RANK_CHANGED, new CommunityChangeRankData { IsDone = true, CommunityId = own.Club, UpdatedRanks = changed });
        talk.TellOf(own.Club, rank < other.Rank
            ? MessageType.PlayerPromoted : MessageType.PlayerDemoted, teller, other.Player, (TalkArguments.RANK, $"{(int)rank}"));
    }

    /// <summary>
    /// Removes a player whose account is being deleted. If they were the founder, the most senior member takes their place.
    /// </summary>
    public void DeletePlayer(int player)
    {
        Withdraw(player);
        talk.ForgetPlayer(player);
        if (m_Store.MateOf(player) is not { } own) return;
        if (own.Rank == RankType.Founder && m_Store.MatesIn(own.Club).FirstOrDefault(mate => mate.Player != player) is { } heir)
            ChangeRank(own, heir, RankType.Founder, ClubTalk.NOBODY);
        Leave(player);
    }

    /// <summary>
    /// Adds the player to the club, tells the other members, and shows the player which members are online. The player's application ends,
    /// and the club's invitation is withdrawn.
    /// </summary>
    public void Enter(int player, int club, RankType rank)
    {
        Withdraw(player);
        TakeBack(player, ClubNotices.INVITE, club);
        m_Store.Enter(player, club, rank);
        clubs.Social.Line.Send(clubs.MembersOf(club).Where(mate => mate != player), CommunityCommands.MEMBER_UPDATED,
            new CommunityMemberUpdateData { Member = clubs.Describe(new Mate(player, club, rank, services.Clock.Seconds), 0) });
        clubs.Social.Presence.Greet(player);
        Entered?.Invoke(club, player);
    }

    /// <summary>Returns why the player can't join in this way; empty if they can.</summary>
    /// <param name="way">
    /// The type that the club must have: <see cref="CommunityType.Open"/> if the player wants to join immediately,
    /// <see cref="CommunityType.InviteOnly"/> if they want to apply.
    /// </param>
    public string WhyNot(int player, int id, CommunityType way) => m_Store.MateOf(player) is not null ? CommunityRefusal.IN_A_CLUB : WhyNoClub(player, id, way);

    /// <summary>
    /// Returns why the club refuses the player; empty if it would accept them, even while they still belong to another club.
    /// </summary>
    public string WhyNoClub(int player, int id, CommunityType way)
    {
        var (person, now) = (clubs.Social.People.Find(player), services.Clock.Seconds);
        return m_Store.Find(id) is not { } club ? CommunityRefusal.GONE
            : club.Type != way ? CommunityRefusal.OTHER_RULES
            : m_Store.MateOf(player)?.Club == id ? CommunityRefusal.MEMBER_HERE
            : IsFull(id) ? CommunityRefusal.FULL
            : person is null || person.Level < Math.Max(ClubRules.LEVEL, club.MinLevel) || person.Chips < club.MinChips ? CommunityRefusal.REQUIREMENTS
            : m_Store.WasKicked(player, id, now - KICKED_FOR) ? CommunityRefusal.WAS_KICKED
            : HasLeftTooMany(player) ? CommunityRefusal.LEFT_TOO_MANY
            : "";
    }

    /// <summary>Whether the player has left so many clubs within a day that no club accepts them for now.</summary>
    public bool HasLeftTooMany(int player) => m_Store.ExitsOf(player, services.Clock.Seconds - SecondsIn.DAY) >= MOST_EXITS_A_DAY;

    /// <summary>Deletes a club. Open applications are declined first, so that every applicant gets an answer.</summary>
    private void End(int club, int founder)
    {
        foreach (var application in m_Store.Applications.Where(application => application.Club == club))
            Answer(application.Player, club, isAccepted: false, founder);
        talk.Delete(club);
        clubs.Points.End(club);
        m_Store.End(club);
        services.Get<NoticesFeature>()?.WithdrawAll(ClubNotices.INVITE, club);
    }

    /// <summary>Removes a member, and withdraws the letters that said they were accepted and that the club has won a rosette.</summary>
    private void RemoveMember(Mate mate, bool wasKicked)
    {
        fair.Leave(mate);
        m_Store.Leave(mate, wasKicked);
        TakeBack(mate.Player, ClubNotices.APPROVED, mate.Club);
        TakeBack(mate.Player, LeaderboardNotices.COMMUNITY, mate.Club);
        clubs.Social.Presence.Part(mate.Player, clubs.MembersOf(mate.Club));
        clubs.Social.Presence.Change(mate.Player);
    }

    /// <summary>Ends the player's application, if they have one.</summary>
    private void Withdraw(int player)
    {
        if (m_Store.ApplicationOf(player) is var club && club == 0) return;
        m_Store.Withdraw(player);
        talk.Remove(club, MessageType.RequestJoin, player);
    }

    private bool IsFull(int club) => m_Store.CountIn(club) >= ClubRules.MOST_MEMBERS;

    private IEnumerable<Notice> Letters(int player, string type) => services.Get<NoticesFeature>()?.Of(player).Where(letter => letter.Type == type) ?? [];

    private void TakeBack(int player, string type, int club)
    {
        foreach (var letter in Letters(player, type).Where(letter => letter.User.CommunityId == club))
            services.Get<NoticesFeature>()?.Withdraw(player, letter.Id);
    }

    private void Write(int player, string type, Club club)
    {
        if (services.Accounts.Find(player) is null) return;
        services.Get<NoticesFeature>()?.Send(player, new()
        {
            Type = type,
            User = new() { CommunityId = club.Id, CommunityName = club.Name, CommunityBadge = club.Badge },
        });
    }
}
