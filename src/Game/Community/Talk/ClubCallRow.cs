using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Tables;

namespace Quillfern.Game.Community;

/// <summary>Invites the whole club to the player's table with one press, while seats are free.</summary>
internal sealed class ClubCallRow : Frame
{
    private readonly BaseGame m_Game;
    private readonly Button m_Call;

    private ClubCallRow(string name, BaseGame game) : base("ui/frame_row")
    {
        (m_Game, Size) = (game, new Vector2(0, 120));
        Add(new CommunityBadgeView(84, club: CommunityManager.Instance.CommunityID) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 66 });
        Add(new Label(name, TextLook.Plain, 28) { Pivot = Anchors.Left, Position = new Vector2(-150, 18), MaxWidth = 210 });
        Add(new Label(Text.Key("THE_WHOLE_CLUB"), TextLook.Soft, 22) { Pivot = Anchors.Left, Position = new Vector2(-150, -20), MaxWidth = 212 });
        Add(m_Call = new Button("ui/btn_blue_small", Text.Key("CALL_TO_TABLE"), Call, 26) { Name = "CallClubButton", Size = new Vector2(176, 76), X = 178 });
        Show();
    }

    /// <summary>Returns null if the player has no club.</summary>
    public static Node? For(BaseGame game) => CommunityManager.Instance.UserCommunity is { } club ? new ClubCallRow(club.Name, game) : null;

    protected override void OnEnable() => Hear(TimeEvents.OnSecondPassed, Show);

    private void Call()
    {
        CommunityTalk.Instance.CallToTable(m_Game);
        Show();
    }

    private void Show()
    {
        var hasCalled = CommunityTalk.Instance.HasCalled;
        m_Call.Active = FriendStatus.HasRoom(m_Game);
        if (m_Call.Interactable == hasCalled) (m_Call.Interactable, m_Call.Text) = (!hasCalled, Text.Key(hasCalled ? "INVITED" : "CALL_TO_TABLE"));
    }
}
