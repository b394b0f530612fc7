using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Social;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>Lists the members, those with the most points this week first. Members without points follow below a line.</summary>
internal sealed class CommunityMembersView : Node
{
    private readonly bool m_IsOwn;
    private readonly ScrollWell m_Well = new() { Stretch = 0 };
    private readonly Column m_List =
        new() { Spacing = 8, Padding = new Edges(10, 10, 4, 10), FillsAcross = true, Size = new Vector2(880, 0), Anchor = Anchors.TopLeft };
    private readonly CommunityMemberActionList m_Menu = new();
    private HashSet<(int, RankType, string)> m_Shown = [];
    private CommunityData? m_Club;
    private OwnRowBelow? m_Own;

    /// <param name="isOwn">Whether this is the player's own club, where they also see who is online.</param>
    public CommunityMembersView(bool isOwn)
    {
        m_IsOwn = isOwn;
        m_Well.Content.Add(m_List);
        Add(m_Well);
        Add(m_Menu);
    }

    /// <summary>
    /// Shows the members. New points appear immediately, but the rows are only sorted again when the list is opened, or when a member
    /// joins, leaves, or gets another rank or name.
    /// </summary>
    public void Show(CommunityData club)
    {
        m_Club = club;
        HashSet<(int, RankType, string)> members = [.. club.Members.Select(static member => (member.UserId, member.Rank, member.Name))];
        if (members.SetEquals(m_Shown))
        {
            ShowPoints();
            return;
        }
        m_Shown = members;
        if (m_Menu.Member is { } chosen && club.GetMember(chosen.UserId)?.Rank != chosen.Rank) m_Menu.Hide();
        m_List.Clear();
        m_Own?.Destroy();
        m_Own = null;
        var (isUnderLine, best) = (false, club.Members.Max(static member => member.Contribution));
        var hasAbove = best > 0;
        foreach (var member in club.Members
            .OrderByDescending(static member => member.Contribution)
            .ThenBy(static member => member.Rank)
            .ThenByDescending(static member => member.Chips))
        {
            if (member.Contribution == 0 && !isUnderLine && hasAbove) m_List.Add(Line());
            isUnderLine = member.Contribution == 0;
            var row = new CommunityMemberItem(member, m_IsOwn, OpenMenu) { IsBest = best > 0 && member.Contribution == best };
            best = row.IsBest ? int.MaxValue : best;
            m_List.Add(row);
            if (member.UserId == UserManager.Instance.Information.UserID)
                Insert(1, m_Own = new OwnRowBelow(m_Well, row, new CommunityMemberItem(member, m_IsOwn, OpenMenu)));
        }
        ShowPoints();
    }

    public void ShowPoints()
    {
        if (m_Club is not { } club) return;
        // The server only sends the total of the player's own club. It includes the points of players who have left.
        var all = m_IsOwn ? CommunityChallengeManager.Instance.CurrentChallenge?.Progress ?? 0 : club.Members.Sum(static member => member.Contribution);
        foreach (var row in Find<CommunityMemberItem>()) row.ShowPoints(club.GetMember(row.Member.UserId)?.Contribution ?? 0, all);
    }

    protected override void OnEnable() => Hear(OnlineUsers.Instance.Changed, Refresh);

    private static Node Line() => new()
    {
        Size = new Vector2(0, 34),
        Content =
        {
            new Shade("#B8935F80") { Size = new Vector2(846, 2) },
            new Frame("ui/frame_well") { Size = new Vector2(430, 34) },
            new Label(Text.Key("STILL_TO_COME"), TextLook.Faint, 20) { MaxWidth = 410 },
        },
    };

    private void Refresh(int userId)
    {
        foreach (var row in m_List.Children.OfType<CommunityMemberItem>())
            if (row.Member.UserId == userId) row.ShowWhetherHere();
    }

    internal void OpenMenu(int userId) => OpenMenu(m_List.Children.OfType<CommunityMemberItem>().First(row => row.Member.UserId == userId));

    private void OpenMenu(CommunityMemberItem row) =>
        m_Menu.Show(
            row.Member, m_Club?.GetMember((int)UserManager.Instance.Information.UserID), ToLocal(row.ToWorld(new Vector2(row.Box.Right, row.Box.Centre.Y))));
}
