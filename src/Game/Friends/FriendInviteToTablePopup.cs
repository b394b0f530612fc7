using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Friends;

public sealed record CallToTable(BaseGame Game) : IPopupArguments<FriendInviteToTablePopup>
{
    public bool IsAboutTable => true;
}

/// <summary>A drawer at the right edge from which the player invites friends, or their whole club, to the table.</summary>
public sealed class FriendInviteToTablePopup : BasePopup<CallToTable>
{
    private const float WIDTH = 616, HEIGHT = 820, MARGIN = 24;

    /// <summary>Y position of the drawer. Below it, the buttons for fold, call and raise stay free.</summary>
    private const float ABOVE_ANSWERS = 66;
    private const float SECONDS = 0.5f;

    private static readonly Colour m_Ground = "#142544";

    private Node m_Drawer = new();
    private Node m_Nobody = new();
    private Node[] m_Groups = [];
    private FriendRows? m_Friends;

    public override float Dims => 0;
    public override PopupKind Kind => PopupKind.Scene;
    public override bool CloseOnPokerGameDeactivated => true;

    /// <summary>X position of the open drawer. It leaves room for the tiles of the open tables, which would cover its buttons.</summary>
    private static float Rest => -MARGIN - MultiTableSelector.Reach;

    protected override Node Build()
    {
        m_Groups = [.. GameInvites.Instance.Groups.Select(group => group(Arguments.Game)).OfType<Node>()];
        var list = new Column { Spacing = 8, FillsAcross = true, Size = new Vector2(560, 0), Anchor = Anchors.Top };
        list.Add(m_Groups);
        list.Add(m_Friends = new FriendRows(560, 128, friend => new FriendInviteItem(friend, Arguments.Game)));
        var view = new ScrollView { Stretch = 0, Content = { list } };
        return new Node
        {
            Stretch = 0,
            Content =
            {
                (m_Drawer = new Frame("ui/frame_panel")
                {
                    Anchor = Anchors.Right,
                    Position = new Vector2(Rest, ABOVE_ANSWERS),
                    Size = new Vector2(WIDTH, HEIGHT),
                    MeetsPointer = true,
                    Content =
                    {
                        new Image("icons/megaphone", 68) { Position = new Vector2(-250, HEIGHT / 2 - 58) },
                        new Label(Text.Key("WHO_COMES_TO_TABLE"), TextLook.Light, 34)
                        { Pivot = Anchors.Left, Position = new Vector2(-202, HEIGHT / 2 - 58), MaxWidth = 400 },
                        new CloseButton(Hide, 96) { Position = new Vector2(278, HEIGHT / 2 - 24) },
                        new Node { Size = new Vector2(WIDTH - 40, HEIGHT - 140), Y = -54,
                            Content = { view, new ScrollShades(view, m_Ground, m_Ground) { Stretch = 0 } } },
                        (m_Nobody = new Label(Text.Key("NO_FRIENDS_TO_CALL"), TextLook.Soft, 28)
                        { Size = new Vector2(460, 0), Y = -54, Wraps = true, LineHeight = 1.4f }),
                    },
                }),
            },
        };
    }

    protected override IEvent ClosesWith => PopupEvents.OnHideWaitingForPlayersPopup;

    protected override void OnShown()
    {
        Hear(FriendsManager.Instance.OnFriendListUpdated, Refresh);
        Hear(GameInvites.Instance.Changed, Refresh);
        Hear(SocialLayerEvents.OnServerStatusChanged, Refresh);
        Hear(TournamentManager.Instance.Changed, Refresh);
        Hear(Arguments.Game.Table.Events.OnUsersUpdated, Refresh);
        Refresh();
    }

    protected override void OnAppeared()
    {
        m_Drawer.X = WIDTH;
        m_Drawer.TweenX(Rest, SECONDS, Ease.OutExpo).Unscaled();
    }

    protected override void Arrange()
    {
        base.Arrange();
        if (!Tween.Runs(m_Drawer)) m_Drawer.X = Rest;
    }

    private void Refresh()
    {
        m_Friends?.Refresh();
        m_Nobody.Active = m_Groups.Length == 0 && FriendsManager.Instance.GetFriendList().Count == 0;
    }
}
