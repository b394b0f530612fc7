/*
 * Lets a player found a club, and lets its founder change its conditions and banner later.
 * Founding runs one chain of checks whose last step takes the price, then stores the club and
 * enrols the player through Membership. Changes start from the club that the player leads now,
 * store an altered copy of its record, and then tell the members and the club's chat. A refusal
 * goes to the asking player alone.
 */
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;

namespace Quillfern.Server.Community;

/// <summary>Founds clubs, and changes their conditions and banners for their founders.</summary>
internal sealed class Founding(Clubs clubs, ClubTalk talk, Membership membership, Banners banners, Services services)
{
    private readonly ClubStore m_Store = clubs.Store;

    public void Create(int player, CommunityPlan plan)
    {
        // Tidied before the checks, so that the name tested for validity and duplicates is the one
        // that gets stored.
        plan.Name = ClubNames.Tidy(plan.Name);
        var id = 0;
        var why = WhyNot(player, plan);
        // An empty text means that the price is already taken, so WhyNot must run once per
        // request, and no later step may refuse the club.
        if (why.Length == 0)
        {
            id = m_Store.Found(new(0, plan.Name, ClubRules.Description(plan), plan.Type, plan.MinimumLevel, plan.MinimumChips, plan.LocationId, plan.Badge));
            // Needs the id of the stored club. Enter also ends an application that the player
            // still has open elsewhere.
            membership.Enter(player, id, RankType.Founder);
        }
        // After a refusal id is still 0, so IsDone is false. The purse is read after the charge,
        // so Bank already lacks the price.
        clubs.Answer(
            player, CommunityCommands.CREATED, new CommunityCreateData { IsDone = id > 0, Reason = why, CommunityId = id, Bank = services.Purse.Of(player) });
    }

    public void Edit(int player, CommunityPlan plan)
    {
        var club = ClubOf(player);
        if (club is null || !ClubRules.Takes(plan) || ClubRules.Description(plan).Length == 0)
        {
            clubs.Answer(player, CommunityCommands.EDITED, new CommunityEditData { Reason = CommunityRefusal.OTHER });
            return;
        }
        // The copy keeps the club's id, name and badge; a different name or badge in the plan is
        // ignored here.
        club = club with
        {
            Description = ClubRules.Description(plan),
            Type = plan.Type,
            MinLevel = plan.MinimumLevel,
            MinChips = plan.MinimumChips,
            Location = plan.LocationId,
        };
        m_Store.Change(club);
        clubs.Send(club.Id, CommunityCommands.EDITED, new CommunityEditData { IsDone = true, CommunityId = club.Id, Community = clubs.Describe(club) });
        talk.Report(club.Id, MessageType.ChangedRequirements, player);
    }

    public void SetBadge(int player, CommunityBadge badge)
    {
        var club = ClubOf(player);
        // The check gets all members and the present badge, whereas founding passes just the
        // founder.
        if (club is null || !banners.CanSew(badge, clubs.MembersOf(club.Id), club.Badge))
        {
            clubs.Answer(player, CommunityCommands.BADGE_SET, new CommunitySetBadgeData
            {
                IsDone = club is not null,
                Reason = club is null ? CommunityRefusal.OTHER : CommunityRefusal.BADGE_PARTS,
            });
            return;
        }
        m_Store.Change(club with { Badge = badge });
        clubs.Send(club.Id, CommunityCommands.BADGE_SET, new CommunitySetBadgeData { IsDone = true, CommunityId = club.Id, Badge = badge });
        talk.Report(club.Id, MessageType.BadgeUpdated, player);
    }

    /// <summary>Returns the club whose founder the player is now; null for everybody else.</summary>
    private Club? ClubOf(int player) => m_Store.MateOf(player) is { Rank: RankType.Founder } own ? m_Store.Find(own.Club) : null;

    /// <summary>Returns why the club can't be founded. If nothing is in the way, charges the price and returns an empty text.</summary>
    private string WhyNot(int player, CommunityPlan plan) =>
        m_Store.MateOf(player) is not null ? CommunityRefusal.IN_A_CLUB
        : services.Accounts.Get(player).Level < ClubRules.LEVEL ? CommunityRefusal.REQUIREMENTS
        : !ClubNames.IsName(plan.Name) ? CommunityRefusal.INVALID_NAME
        : m_Store.IsTaken(plan.Name) ? CommunityRefusal.NAME_EXISTS
        : !ClubRules.Takes(plan) ? CommunityRefusal.OTHER
        : !banners.CanSew(plan.Badge, [player]) ? CommunityRefusal.BADGE_PARTS
        : !services.Purse.TryTake(player, ClubRules.Price) ? CommunityRefusal.TOO_LITTLE_MONEY
        : "";
}
