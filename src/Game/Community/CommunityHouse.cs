using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Leaderboards;

namespace Quillfern.Game.Community;

/// <summary>The left side of a club's popup: its badge on the wall, its description, and what the player can do there.</summary>
internal sealed class CommunityHouse : Frame
{
    private const float LINE = 36;

    private readonly CommunityData m_Club;
    private readonly bool m_IsOwn;
    private readonly int m_Invitation;
    private readonly Label m_Place = Words();

    public CommunityHouse(CommunityData club, bool isOwn, int invitation = 0) : base("ui/frame_sheet")
    {
        (m_Club, m_IsOwn, m_Invitation, Size) = (club, isOwn, invitation, new Vector2(408, 752));
        Add(new Frame("ui/frame_felt")
        {
            Size = new Vector2(368, 280),
            Y = 216,
            Clips = true,
            Content =
            {
                new Image("fx/rays", 480) { Light = true, Alpha = 0.25f },
                new Image("fx/glow", 380) { Light = true, Tint = "#FFE9A066" },
                new CommunityBadgeView(216, club.Badge),
            },
        });
        Add(new Label(About(club), TextLook.Faint, 23) { Size = new Vector2(350, 72), Wraps = true, Y = 34, LineHeight = 1.2f });
        var chips = Words();
        Node[] facts =
        [
            Fact(club.CommunityType == CommunityType.Closed ? "icons/lock" : "icons/unlock",
                Words(Text.Key("CLUB_FROM_LEVEL", ("KIND", CommunitySearchItem.KindOf(club.CommunityType)), ("LEVEL", $"{club.MinimumLevel}")))),
            .. club.MinimumChips > 0 ? (Node[])[Fact("icons/ticket", Words(Text.Key("X_CHIPS_REQUIRED", ("AMOUNT", Amounts.Written(club.MinimumChips)))))] : [],
            Fact("icons/globe", Words(Text.Key(Manager.Config.LocationOf(club.LocationId).NameLanguageKey))),
            new PressArea(CommunityEvents.OnBestClubsWanted.Raise)
            { Name = "ClubPlace", Size = new Vector2(350, LINE), Content = { Fact("icons/podium", m_Place) } },
            new Node
            {
                Content =
                {
                    Fact("icons/friends", Words(Text.Key("X_OF_Y", ("X", $"{club.Members.Count}"), ("Y", $"{club.MaximumMembers}"))), 112),
                    Fact("icons/chips", chips, 124, 168),
                },
            },
        ];
        chips.ShowAmount(club.TotalChips);
        foreach (var (i, fact) in facts.Index())
        {
            fact.Y = -90 + LINE * ((facts.Length - 1) / 2f - i);
            Add(fact);
        }
        Add(isOwn ? OwnButtons() : WayIn());
        if (isOwn && Manager.UserCommunityRank == RankType.Founder)
            Add(new RoundButton("ui/btn_round_blue", "icons/globe", LookAround, 80) { Name = "OtherClubsButton", Position = new Vector2(142, 116) });
        // Last, because the balloon that explains the rosettes has to cover everything else.
        Add(Rosettes(club));
    }

    protected override void OnEnable()
    {
        Hear(CommunityEvents.OnCommunityChallengeProgressUpdated, ShowPlace);
        ShowPlace();
    }

    private static CommunityManager Manager => CommunityManager.Instance;

    private bool IsFull => m_Club.Members.Count >= m_Club.MaximumMembers;

    /// <summary>
    /// Whether the player's invitation lets them in. An invited player can join immediately, even if the club has conditions or only accepts
    /// players who ask first.
    /// </summary>
    private bool IsInvited => m_Invitation > 0 && !IsFull;

    private static Text About(CommunityData club) =>
        LanguageManager.Instance.Knows(club.DescriptionKey) ? Text.Key(club.DescriptionKey) : club.Description;

    private static Label Words(Text text = default) => new(text, TextLook.DarkBold, 24);

    private static Node Fact(string icon, Label words, float width = 280, float x = 0)
    {
        (words.Pivot, words.X, words.MaxWidth) = (Anchors.Left, x - 108, width);
        return new Node { Content = { new Image(icon, 38) { X = x - 146 }, words } };
    }

    /// <summary>Shows the club's place and points. In the player's own club, the points are those on the page of the fair.</summary>
    private void ShowPlace()
    {
        var points = m_IsOwn && CommunityChallengeManager.Instance.CurrentChallenge is { } fair ? fair.Progress : m_Club.TotalContribution;
        m_Place.Text = Text.Key("PLACE_AND_POINTS", ("PLACE", Fair.PlaceOf(m_Club.CommunityRank)), ("AMOUNT", Amounts.Written(points)));
    }

    /// <summary>
    /// Builds a row with the number of rosettes of each kind that the club has won. A press explains them, with a button that opens the weekly
    /// leaderboard that awards them.
    /// </summary>
    private Node Rosettes(CommunityData club)
    {
        var row = new Row { Spacing = 14 };
        foreach (var key in (string[])[TrophyKeys.BRONZE, TrophyKeys.SILVER, TrophyKeys.GOLD, TrophyKeys.DIAMOND])
        {
            var amount = club.Trophies.LastOrDefault(trophy => trophy.TrophyKey == key)?.Amount ?? 0;
            row.Add(new Node
            {
                Size = new Vector2(72),
                Content =
                {
                    new Image("prizes/rosette_" + key.ToLowerInvariant(), 78) { Alpha = amount == 0 ? 0.35f : 1, Grey = amount == 0 ? 1 : 0 },
                    amount == 0 ? new Node() : new Frame("ui/label")
                    {
                        Size = new Vector2(42, 34),
                        Position = new Vector2(24, -26),
                        Content = { new Label($"{amount}", TextLook.Plain, 20) { MaxWidth = 36 } },
                    },
                },
            });
        }
        var info = new InfoBalloon { Position = new Vector2(0, -190) };
        return new Node
        {
            Content =
            {
                new PressArea(() => info.Show(Text.Key("ROSETTES"), Explanation()))
                { Name = "Rosettes", Size = new Vector2(330, 78), Y = -224, Content = { row } },
                info,
            },
        };

        static Column Explanation() => new()
        {
            Spacing = 20,
            Content =
            {
                new Label(Text.Key("COMMUNITY_TROPHY_TIP_BALLOON"), TextLook.Faint, 24) { MaxWidth = 400, Wraps = true },
                new Button("ui/btn_blue_small", Text.Key("BEST_CLUBS"), CommunityEvents.OnBestClubsWanted.Raise, 28)
                { Name = "BestClubsButton", Size = new Vector2(260, 76) },
            },
        };
    }

    private static void LookAround() => PopupManager.Instance.Show(new CommunityTask(CommunitySearchCreateEditState.Search));

    private Row OwnButtons()
    {
        var buttons = new Row { Spacing = 12, Y = -318 };
        if (Manager.UserCommunityRank == RankType.Founder)
            buttons.Add(
                new Button("ui/btn_blue_small", Text.Key("EDIT"), () => PopupManager.Instance.Show(new CommunityTask(CommunitySearchCreateEditState.Edit)), 28)
                {
                    Name = "EditClubButton",
                    Size = new Vector2(170, 76),
                });
        buttons.Add(new Button("ui/btn_naked_small", Text.Key("LEAVE_CLUB"), AskToLeave, 28) { Name = "LeaveClubButton", Size = new Vector2(170, 76) });
        if (buttons.Children.Count == 1)
            buttons.Add(new Button("ui/btn_blue_small", Text.Key("OTHER_CLUBS"), LookAround, 26) { Name = "OtherClubsButton", Size = new Vector2(186, 76) });
        return buttons;
    }

    /// <summary>
    /// Asks whether the player really wants to leave. The founder can't leave before another member has become the founder, unless the club
    /// has no other members.
    /// </summary>
    private void AskToLeave()
    {
        var isAlone = m_Club.Members.Count < 2;
        if (Manager.UserCommunityRank == RankType.Founder && !isAlone)
        {
            PopupManager.Instance.ShowMessage(Text.Key("COMMUNITY_LEAVE_FAILED_TITLE"), Text.Key("LEAVE_COMMUNITY_AS_FOUNDER_MESSAGE"));
            return;
        }
        var question = Text.Key(isAlone ? "DELETE_COMMUNITY_SURE" : "LEAVE_COMMUNITY_SURE", ("NAME", m_Club.Name));
        PopupManager.Instance.Show(new DecisionPopupParams
        {
            Title = Text.Key(isAlone ? "DELETE_COMMUNITY" : "LEAVE_COMMUNITY"),
            Message = Text.Marked(string.Join(' ', CommunityChallengeManager.Instance.LostByLeaving.Append(question))),
            NoText = Text.Key("STAY"),
            YesText = Text.Key("LEAVE_CLUB"),
            YesPicture = "ui/btn_red",
            LockYes = true,
            YesAction = static () => _ = Manager.LeaveCommunity(),
            ClosesWith = CommunityEvents.OnClubChanged,
        });
    }

    private Button WayIn()
    {
        var user = UserManager.Instance.Information;
        var (picture, text, isOpen) = IsInvited ? ("ui/btn_orange", Text.Key("JOIN_CLUB"), true)
            : Manager.AppliedCommunityId == m_Club.CommunityId ? ("ui/btn_red", Text.Key("CANCEL_REQUEST"), true)
            : user.Level < m_Club.MinimumLevel ? ("ui/btn_orange", Text.Key("LEVEL_X", ("LEVEL", $"{m_Club.MinimumLevel}")), false)
            : user.Chips < m_Club.MinimumChips
                ? ("ui/btn_orange", Text.Key("X_CHIPS_REQUIRED", ("AMOUNT", Amounts.ShortFormatNumberRichText(m_Club.MinimumChips))), false)
            : IsFull ? ("ui/btn_orange", Text.Key("CLUB_FULL"), false)
            : m_Club.CommunityType switch
            {
                CommunityType.Open => ("ui/btn_orange", Text.Key("JOIN_CLUB"), true),
                CommunityType.InviteOnly => ("ui/btn_orange", Text.Key("ASK_CLUB"), true),
                _ => ("ui/btn_orange", Text.Key("BY_INVITATION"), false),
            };
        return new Button(picture, text, Enter, 40) { Name = "JoinClubButton", Size = new Vector2(356, 88), Y = -318, Interactable = isOpen };
    }

    private Task Enter()
    {
        if (Manager.CommunityID <= 0 && IsInvited) return Manager.AcceptCommunityInvite(m_Invitation);
        if (Manager.AppliedCommunityId == m_Club.CommunityId) return Manager.RevokeApplication();
        if (Manager.CommunityID <= 0) return Manager.JoinCommunity(m_Club.CommunityId, m_Club.CommunityType);
        PopupManager.Instance.Show(new DecisionPopupParams
        {
            Title = Text.Key("ALREADY_IN_A_COMMUNITY"),
            Message = Text.Key("ALREADY_IN_A_COMMUNITY_SURE"),
            YesText = Text.Key("TO_MY_CLUB"),
            NoText = Text.Key("NOT_NOW"),
            YesAction = static () => PopupManager.Instance.Show(new CommunityToSee()),
        });
        return Task.CompletedTask;
    }
}
