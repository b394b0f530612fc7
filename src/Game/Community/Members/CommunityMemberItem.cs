using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>A row with a member's rank and chips. A press opens their profile.</summary>
internal sealed class CommunityMemberItem : Node
{
    /// <summary>The icon of the member with the most points this week. A crown would be taken for the founder's.</summary>
    public const string BEST_ICON = "icons/trophy";

    private const float LANTERN = 68;
    private const float GROWN = 1.2f, GROW_SECONDS = 0.13f, BACK_SECONDS = 0.33f;

    private static readonly TextLook m_Lamp = TextLook.Dark with { Name = "LampOnPaper", Top = "#9A4E10", Bottom = "#9A4E10" };

    private readonly bool m_ShowsWhetherHere, m_IsUser;
    private readonly Image m_Lantern = new("people/lantern_off", LANTERN) { Anchor = Anchors.Left, X = 8 };
    private readonly Face m_Face;
    private readonly Image m_Best = new(BEST_ICON, 40) { Name = "BestMember", Active = false };
    private readonly Image m_Chest = new(Fair.ChestOf(""), 84) { Position = new Vector2(196, 2) };
    private readonly Label m_Chips = new("", TextLook.Faint, 22) { MaxWidth = 118 };
    private readonly Label m_Points = new("", TextLook.DarkBold, 28) { Pivot = Anchors.Right, X = 328, MaxWidth = 84 };

    /// <summary>The index of the metal of the member's chest when the player last saw it; -1 if there was none.</summary>
    private int m_Tier;

    public CommunityMemberItem(CommunityMember member, bool isOwnClub, Action<CommunityMemberItem> openMenu)
    {
        (Member, m_ShowsWhetherHere, Size, Name) = (member, isOwnClub, new Vector2(0, 108), $"Member {member.UserId}");
        m_IsUser = UserManager.Instance.IsUser(member.UserId);
        m_Tier = CommunityChallengeManager.Instance.ChestsSeen.GetValueOrDefault(member.UserId, -1);
        m_Face = new Face(member.UserId, member.AvatarUrl, 96, member.Level) { X = -302 };
        Add(new Sheet(() => HUDEvents.OnFacePressed.Raise(member.UserId, ""))
        {
            Stretch = 0,
            IsLit = m_IsUser,
            Content =
            {
                m_Lantern,
                new Node
                {
                    X = isOwnClub ? 0 : -LANTERN,
                    Content =
                    {
                        m_Face,
                        new Label(member.Name, TextLook.DarkBold, 29) { Pivot = Anchors.Left, Position = new Vector2(-240, 18), MaxWidth = 212, Smallest = 18 },
                        RankOf(member),
                    },
                },
                new Row
                {
                    Spacing = 8,
                    Pivot = Anchors.Left,
                    X = isOwnClub ? -6 : -40,
                    Content = { new Image("icons/chips", 32), m_Chips },
                },
                m_Chest,
                m_Best,
                m_Points,
            },
        });
        if (!m_IsUser)
            Add(new RoundButton("ui/btn_round_naked", "icons/menu", () => openMenu(this), 78) { Name = $"Menu {member.UserId}", X = 380 });
        ShowWhetherHere();
    }

    public CommunityMember Member { get; private set; }

    /// <summary>
    /// Whether the row marks the member with the most points this week. If several members have equally many, only one of them is marked.
    /// </summary>
    public bool IsBest { get => m_Best.Active; init => m_Best.Active = value; }

    public static Text TitleOf(RankType rank) => Text.Key("COMMUNITY_RANK_" + (int)rank);

    /// <summary>Shows the member's present chips, level and points.</summary>
    /// <param name="clubPoints">The points of all members.</param>
    public void Refresh(CommunityMember member, int clubPoints)
    {
        Member = member;
        ShowWhetherHere();
        ShowPoints(member.Contribution, clubPoints);
    }

    /// <summary>
    /// Shows the points that the member has earned this week, and the chest that they reach with them. Before the club has reached the first
    /// size of chests, nobody has one. Players without a club see no chests, since they don't get the points that chests need.
    /// </summary>
    private void ShowPoints(int points, int clubPoints)
    {
        m_Points.Text = points > 0 ? Amounts.Written(points) : "";
        var fair = CommunityChallengeManager.Instance.CurrentChallenge;
        var tier = fair?.LevelAt(clubPoints) >= 0 ? fair.TierAt(points) : -1;
        m_Chest.Active = tier >= 0;
        m_Best.Position = m_Chest.Active ? new Vector2(230, -26) : new Vector2(196, 0);
        if (tier >= 0) m_Chest.Show(Fair.ChestOf(fair!.Tiers[tier].LanguageKeyTierName));
        if (m_Tier >= 0 && tier > m_Tier)
            m_Chest.TweenScale(GROWN, GROW_SECONDS, Ease.OutCubic).Replacing()
                .OnComplete(() => m_Chest.TweenScale(1, BACK_SECONDS, Ease.OutBack));
        m_Tier = CommunityChallengeManager.Instance.ChestsSeen[Member.UserId] = tier;
    }

    /// <summary>Shows the member's level and chips and, in the player's own club, whether the member is online.</summary>
    public void ShowWhetherHere()
    {
        var status = FriendStatus.Of(Member.UserId);
        // Other servers don't report the level and chips of friends.
        var (level, chips) = status.User is { level: > 0 } user ? (user.level, user.chips) : (Member.Level, Member.Chips);
        m_Chips.ShowAmount(m_IsUser ? Wallet.Instance.ShownChips : chips);
        m_Face.Level = level;
        m_Lantern.Active = m_ShowsWhetherHere;
        m_Lantern.Show(status.Lantern);
        m_Face.IsAway = m_ShowsWhetherHere && !status.IsOnline;
    }

    /// <summary>
    /// The list updates the rows of other members. The player's own chips change more often, so the player's row updates itself.
    /// </summary>
    protected override void OnEnable()
    {
        if (m_IsUser) Hear(Wallet.Instance.Shown, ShowWhetherHere);
    }

    private static Row RankOf(CommunityMember member)
    {
        var row = new Row { Spacing = 6, Pivot = Anchors.Left, Position = new Vector2(-242, -20) };
        if (member.Rank is RankType.Founder or RankType.Manager) row.Add(new Image(member.Rank == RankType.Founder ? "icons/crown" : "icons/star", 32));
        row.Add(new Label(TitleOf(member.Rank), member.Rank == RankType.Founder ? m_Lamp : TextLook.Faint, 22) { MaxWidth = 160 });
        return row;
    }
}
