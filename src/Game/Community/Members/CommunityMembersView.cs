using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Social;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>
/// Lists the members, those with the most points this week first. Members without points follow below a line. In their own club, the player can
/// list those who are online first.
/// </summary>
internal sealed class CommunityMembersView : Node
{
    private const float SWITCH_HEIGHT = 64;

    private readonly bool m_IsOwn;
    private readonly Toggle? m_HereFirst;
    private readonly ScrollWell m_Well = new() { Stretch = 0 };
    private readonly Column m_List =
        new() { Spacing = 8, Padding = new Edges(10, 10, 4, 10), FillsAcross = true, Size = new Vector2(880, 0), Anchor = Anchors.TopLeft };
    private readonly CommunityMemberActionList m_Menu;
    private HashSet<(int, RankType, string, bool, bool, bool?)> m_Shown = [];
    private CommunityData? m_Club;
    private OwnRowBelow? m_Own;
    private Routine? m_Sorting;

    /// <param name="isOwn">Whether this is the player's own club, where they also see who is online.</param>
    public CommunityMembersView(bool isOwn)
    {
        m_IsOwn = isOwn;
        m_Well.Content.Add(m_List);
        Add(m_Well);
        if (isOwn)
        {
            m_Well.Stretch = new Edges(0, SWITCH_HEIGHT, 0, 0);
            Add(m_HereFirst = new Toggle(changed: _ => Refresh(), width: 96)
            {
                Name = "HereFirst",
                Anchor = Anchors.TopLeft,
                Pivot = Anchors.Centre,
                Position = new Vector2(62, -SWITCH_HEIGHT / 2 + 4),
                Content = { new Label(Text.Key("HERE_FIRST"), TextLook.DarkBold, 25) { Anchor = Anchors.Right, Pivot = Anchors.Left, X = 14, MaxWidth = 600 } },
            });
        }
        Add(m_Menu = new CommunityMemberActionList(Refresh, OpenMenu));
    }

    private bool ListsHereFirst => m_HereFirst is { IsOn: true };

    /// <summary>The player's membership; null in other clubs.</summary>
    private CommunityMember? Own => m_Club?.GetMember((int)UserManager.Instance.Information.UserID);

    public void Show(CommunityData club)
    {
        m_Club = club;
        m_Menu.Refresh(club, Own);
        Refresh();
    }

    /// <summary>
    /// Shows the members' present chips and points. The rows are only sorted again when a member joins, leaves, gets another rank or name, crosses the
    /// line, or takes the trophy, and when the player wants another order. If those who are online come first, that also happens when somebody
    /// comes or goes. While a member's menu is open they stay where they are, since the menu is beside that member's row.
    /// </summary>
    public void Refresh()
    {
        if (m_Club is not { } club) return;
        var best = club.MostValuable;
        CommunityMember[] members =
        [
            .. ListsHereFirst ? club.Members.OrderByDescending(IsHere).ThenBy(static member => member.Rank).ThenByDescending(static member => member.Chips)
                : club.Members
                .OrderByDescending(member => member == best)
                .ThenByDescending(static member => member.Contribution)
                .ThenBy(static member => member.Rank)
                .ThenByDescending(static member => member.Chips),
        ];
        HashSet<(int, RankType, string, bool, bool, bool?)> shown =
        [
            .. members.Select(member =>
                (member.UserId, member.Rank, member.Name, member.Contribution > 0, member == best, ListsHereFirst ? IsHere(member) : (bool?)null)),
        ];
        if (m_Menu.Member is null && !shown.SetEquals(m_Shown))
        {
            if (m_Shown.Count > 0 && Stage.Current.Pointer.IsHeld) SortAfterPress();
            else
            {
                m_Shown = shown;
                Fill(members, best);
            }
        }
        // The server only reports new points of the player's own club.
        var all = m_IsOwn ? CommunityChallengeManager.Instance.CurrentChallenge?.Progress ?? 0 : club.TotalContribution;
        foreach (var row in Find<CommunityMemberItem>()) row.Refresh(club.GetMember(row.Member.UserId) ?? row.Member, all);
    }

    protected override void OnEnable() => Hear(OnlineUsers.Instance.Changed, Refresh);

    /// <param name="best">The member who gets the trophy. Null while nobody has points, so that no line is needed for those without.</param>
    private void Fill(IReadOnlyList<CommunityMember> members, CommunityMember? best)
    {
        m_List.Clear();
        m_Own?.Destroy();
        m_Own = null;
        var isUnderLine = ListsHereFirst ? !members.Any(IsHere) : best is null;
        foreach (var member in members)
        {
            if (!isUnderLine && (ListsHereFirst ? !IsHere(member) : member.Contribution == 0))
            {
                m_List.Add(Line(ListsHereFirst ? "NOT_HERE" : "STILL_TO_COME"));
                isUnderLine = true;
            }
            var row = new CommunityMemberItem(member, m_IsOwn, OpenMenu) { IsBest = member == best };
            m_List.Add(row);
            if (UserManager.Instance.IsUser(member.UserId))
                Insert(1, m_Own = new OwnRowBelow(m_Well, row, new CommunityMemberItem(member, m_IsOwn, OpenMenu)));
        }
        if (m_IsOwn && members.Count == 1) m_List.Add(HowToInvite());
    }

    private static Node Line(string key) => new()
    {
        Size = new Vector2(0, 34),
        Content =
        {
            new Shade("#B8935F80") { Size = new Vector2(846, 2) },
            new Frame("ui/frame_well") { Size = new Vector2(430, 34) },
            new Label(Text.Key(key), TextLook.Faint, 20) { MaxWidth = 410 },
        },
    };

    private static Node HowToInvite() => new()
    {
        Size = new Vector2(0, 140),
        Content =
        {
            new Label(Text.Key("ALONE_IN_CLUB", ("INVITE", Text.Key("INVITE_TO_CLUB"))), TextLook.Faint, 28)
            { Size = new Vector2(680, 110), Wraps = true, LineHeight = 1.2f },
        },
    };

    private void Refresh(int userId)
    {
        foreach (var row in m_List.Children.OfType<CommunityMemberItem>())
            if (row.Member.UserId == userId) row.ShowWhetherHere();
        // After a lost connection, all members are reported one by one.
        if (ListsHereFirst) SortAfterPress();
    }

    /// <summary>Sorts the rows when the pointer isn't held any more, since no row may move away under a press.</summary>
    private void SortAfterPress()
    {
        if (m_Sorting is not { IsDone: false }) m_Sorting = this.DelayedAction(Refresh, new WaitForPointerRelease());
    }

    private static bool IsHere(CommunityMember member) => FriendStatus.Of(member.UserId).IsOnline;

    /// <summary>Opens the menu beside a member's row, wherever that is now. Does nothing if the member has left the club.</summary>
    internal void OpenMenu(int userId)
    {
        if (IsDestroyed || m_List.Children.OfType<CommunityMemberItem>().FirstOrDefault(row => row.Member.UserId == userId) is not { } row) return;
        m_Well.View.Reveal(row);
        OpenMenu(row);
    }

    private void OpenMenu(CommunityMemberItem row) =>
        m_Menu.Show(row.Member, Own, ToLocal(row.ToWorld(new Vector2(row.Box.Right, row.Box.Centre.Y))));
}
