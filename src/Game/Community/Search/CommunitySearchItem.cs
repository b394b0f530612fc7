using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>A club in the search results. A press shows the club, and a button joins it or asks to join.</summary>
internal sealed class CommunitySearchItem : Node
{
    private static readonly TextLook m_Fern = TextLook.Dark with { Name = "FernOnPaper", Top = "#17694E", Bottom = "#17694E" };

    private readonly SearchedCommunity m_Club;
    private readonly Node m_JoinArea = new() { X = 512 };

    public CommunitySearchItem(SearchedCommunity club)
    {
        (m_Club, Size) = (club, new Vector2(0, 118));
        Add(new Sheet(() => PopupManager.Instance.Show(new CommunityToSee(club.CommunityId)))
        {
            Name = $"Club {club.CommunityId}",
            Stretch = 0,
            Content =
            {
                new CommunityBadgeView(88, club.Badge, club.CommunityId) { X = -564 },
                new Label(club.Name, TextLook.DarkBold, 32) { Pivot = Anchors.Left, Position = new Vector2(-488, 20), MaxWidth = 400 },
                // A club can have several conditions.
                new Label(Conditions(club), club.CommunityType == CommunityType.Open ? m_Fern : TextLook.Faint, 22)
                { Pivot = Anchors.Left, Position = new Vector2(-488, -20), Smallest = 10, MaxWidth = 400 },
                Amount("icons/friends", Text.Key("X_OF_Y", ("X", $"{club.MemberCount}"), ("Y", $"{club.MaximumMembers}")), -60),
                Amount("icons/chips", Amounts.FormatNumber(club.TotalChips), 170),
            },
        });
        Add(m_JoinArea);
    }

    public static Text KindOf(CommunityType type) => Text.Key(type switch
    {
        CommunityType.Open => "OPEN_CLUB",
        CommunityType.InviteOnly => "INVITE_ONLY",
        _ => "CLOSED",
    });

    protected override void OnEnable()
    {
        Hear(CommunityEvents.OnCommunityApplied, ShowJoinArea);
        Hear(CommunityEvents.OnCommunityUpdated, ShowJoinArea);
        ShowJoinArea();
    }

    private static Text Conditions(SearchedCommunity club)
    {
        var kind = KindOf(club.CommunityType);
        if (club.MinimumLevel > CommunityManager.Instance.Config.Config.MinimumLevelRequiredJoiningCommunity)
            kind = Text.Key("CLUB_FROM_LEVEL", ("KIND", kind), ("LEVEL", $"{club.MinimumLevel}"));
        if (club.MinimumChips == 0) return kind;
        // In most languages, there is no room for the word.
        var chips = Text.Marked($"{Amounts.ShortFormatNumber(club.MinimumChips, 1_000)} <sprite=\"chips_icon\" index=0>");
        return Text.Key("CLUB_WITH_CHIPS", ("KIND", kind), ("CHIPS", chips));
    }

    private static Row Amount(string icon, Text amount, float x) =>
        new() { Spacing = 10, Pivot = Anchors.Left, X = x, Content = { new Image(icon, 50), new Label(amount, TextLook.DarkBold, 27) } };

    private void ShowJoinArea()
    {
        m_JoinArea.Clear();
        m_JoinArea.Add(WhyNot() is { IsEmpty: false } why
            ? new Label(why, TextLook.Faint, 24) { MaxWidth = 220, Wraps = true, PrefersOneLine = true }
            : new Button(
                m_Club.CommunityType == CommunityType.Open ? "ui/btn_green_small" : "ui/btn_blue_small",
                Text.Key(m_Club.CommunityType == CommunityType.Open ? "JOIN_CLUB" : "ASK_CLUB"),
                () => CommunityManager.Instance.JoinCommunity(m_Club.CommunityId, m_Club.CommunityType), 30)
            { Name = m_Club.CommunityType == CommunityType.Open ? "Join" : "Ask", Size = new Vector2(190, 78) });
    }

    /// <summary>Returns the reason why the player can't join. Empty if they can, and a space if they are in another club.</summary>
    private Text WhyNot()
    {
        var (manager, user) = (CommunityManager.Instance, UserManager.Instance.Information);
        return manager.CommunityID == m_Club.CommunityId ? Text.Key("YOUR_CLUB")
            : manager.CommunityID > 0 ? " "
            : m_Club.IsFull ? Text.Key("CLUB_FULL")
            : m_Club.CommunityType == CommunityType.Closed ? Text.Key("BY_INVITATION")
            : manager.AppliedCommunityId == m_Club.CommunityId ? Text.Key("CLUB_ASKED")
            : user.Level < m_Club.MinimumLevel ? Text.Key("LEVEL_X", ("LEVEL", $"{m_Club.MinimumLevel}"))
            : user.Chips < m_Club.MinimumChips ? Text.Key("X_CHIPS_REQUIRED", ("AMOUNT", Amounts.ShortFormatNumberRichText(m_Club.MinimumChips)))
            : "";
    }
}
