using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>Shows a player's club in their profile, with the chest that the player earned last week. A press opens the club.</summary>
internal sealed class ClubSheet : Node
{
    private const float MOST = 276;

    private readonly PlayerProfile m_Profile;
    private readonly bool m_IsOwn;

    public ClubSheet(PlayerProfile profile)
    {
        (Stretch, m_Profile, m_IsOwn) = (0, profile, UserManager.Instance.IsUser(profile.UserId));
        Fill();
    }

    protected override void OnEnable() => Hear(CommunityEvents.OnCommunityUpdated, Fill);

    /// <summary>
    /// Rebuilds the sheet. While it is open, the user may join or leave a club, and a player whom they have invited may join theirs.
    /// </summary>
    private void Fill()
    {
        Clear();
        var isInUsersClub = m_IsOwn || CommunityManager.Instance.UserCommunity?.GetMember((int)m_Profile.UserId) is not null;
        var id = isInUsersClub ? CommunityManager.Instance.CommunityID : m_Profile.Club.Id;
        var (club, lastWeek) = id == m_Profile.Club.Id ? (m_Profile.Club, m_Profile.LastWeek) : (new(), null);
        if (isInUsersClub && CommunityManager.Instance.UserCommunity is { } own) (club.Name, club.Badge, club.Rank) = (own.Name, own.Badge, own.CommunityRank);
        var (hasClub, hasPlace) = (id > 0, id > 0 && club.Rank > 0);
        Add(new Sheet(() => Open(id, m_IsOwn))
        {
            Name = "ClubSheet",
            Stretch = 0,
            Interactable = hasClub || m_IsOwn,
            Content =
            {
                new CommunityBadgeView(88, club.Badge) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 66 },
                new Label(hasClub ? club.Name : Text.Key(m_IsOwn ? "JOIN_A_COMMUNITY" : "NOT_IN_A_COMMUNITY"), TextLook.DarkBold, 29)
                { Anchor = Anchors.Left, Position = new Vector2(146, lastWeek is not null ? 38 : hasPlace ? 18 : 0), MaxWidth = MOST },
                hasPlace ? new Label(Text.Key("RANK_X", ("RANK", $"{club.Rank}")), TextLook.Faint, 22)
                { Anchor = Anchors.Left, Position = new Vector2(146, lastWeek is not null ? 8 : -20), MaxWidth = MOST } : new Node(),
                lastWeek is { } week ? LastWeek(week) : new Node(),
            },
        });
    }

    /// <summary>
    /// Shows the chest and the points of last week, with a sign if the player was the best member. In the user's own club, a press opens the
    /// result of that week.
    /// </summary>
    private Node LastWeek(LastWeekOfPlayer week)
    {
        var line = new Row { Spacing = 8, Anchor = Anchors.Left };
        if (ItemManager.Instance.GetItemData(week.ItemId) is { } chest) line.Add(new Image(chest.Drawing, 38));
        line.Add(new Label(Text.Key("X_POINTS_LAST_WEEK", ("AMOUNT", Amounts.Written(week.Points))), TextLook.DarkBold, 20)
        { MaxWidth = MOST - 84, Align = Anchors.Left, Wraps = true, PrefersOneLine = true, LineHeight = 1 });
        if (week.IsMvp) line.Add(new Image(CommunityMemberItem.BEST_ICON, 30));
        var place = new Node { Size = new Vector2(MOST, 40), Anchor = Anchors.Left, Position = new Vector2(146, -31), Content = { line } };
        if (CommunityChallengeManager.Instance.LastChallengeResult is { } result && result.UserScores.Any(score => score.UserId == m_Profile.UserId))
            place.Add(new PressArea(() => PopupManager.Instance.Show(new FairResult(result))) { Name = "LastWeek", Stretch = 0 });
        return place;
    }

    private static void Open(int id, bool isOwn)
    {
        if (isOwn) CommunityPopups.Open();
        else PopupManager.Instance.Show(new CommunityToSee(id));
    }
}
