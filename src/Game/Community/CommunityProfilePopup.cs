using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <param name="CommunityId">0 for the player's own.</param>
public sealed record CommunityToSee(int CommunityId = 0) : IPopupArguments<CommunityProfilePopup>;

/// <summary>A club's house: the banner on the wall, and beside it who belongs to it. One's own has more rooms.</summary>
public sealed class CommunityProfilePopup : BasePopup<CommunityToSee>
{
    internal const float WIDTH = 924;

    private PopupPanel? m_Panel;
    private Node m_House = new();
    private Node m_Room = new();
    private CommunityMembersView? m_Members;
    private CommunityData? m_Visited;

    private static CommunityManager Clubs => CommunityManager.Instance;

    private bool IsOwn => Arguments.CommunityId <= 0 || Arguments.CommunityId == Clubs.CommunityID;

    protected override Node Build()
    {
        m_Visited = null;
        return m_Panel = new PopupPanel(" ", Hide)
        {
            Size = new Vector2(1440, 880),
            Y = -14,
            Content =
            {
                (m_House = new Node { Position = new Vector2(-468, -3) }),
                (m_Room = new Node { Size = new Vector2(WIDTH, 752), Position = new Vector2(218, -3), Content = { new Loader(120) } }),
            },
        };
    }

    protected override void OnShown()
    {
        m_Members = null;
        CommunityEvents.OnCommunityUpdated += Follow;
        CommunityEvents.OnCommunityApplied += Follow;
        if (!IsOwn) _ = Visit();
        else Follow();
    }

    protected override void OnHidden()
    {
        CommunityEvents.OnCommunityUpdated -= Follow;
        CommunityEvents.OnCommunityApplied -= Follow;
    }

    /// <summary>The answer belongs to the panel that has asked for it, whichever club has been opened since.</summary>
    private async Task Visit()
    {
        var panel = m_Panel;
        var club = await Clubs.GetProfile(Arguments.CommunityId);
        if (panel is not { IsDestroyed: false } || panel != m_Panel) return;
        m_Visited = club;
        if (club is not null)
        {
            Follow();
            return;
        }
        Hide();
        PopupManager.Instance.Show(new MessagePopupParams { Title = Text.Key("SOMETHING_WENT_WRONG_TITLE"), Message = Text.Key("CLUB_IS_GONE") });
    }

    private void Follow()
    {
        if ((IsOwn ? Clubs.UserCommunity : m_Visited) is not { } club) return;
        m_Panel?.TurnTitle(club.Name, 0);
        m_House.Clear();
        m_House.Add(new CommunityHouse(club, IsOwn));
        if (m_Members is null)
        {
            m_Room.Clear();
            m_Room.Add(m_Members = new CommunityMembersView(IsOwn) { Stretch = 0 });
        }
        m_Members.Show(club);
    }
}
