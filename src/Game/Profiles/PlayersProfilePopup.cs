using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Profiles;

namespace Quillfern.Game.Profiles;

/// <param name="GameId">The table at which the profile was opened; empty elsewhere.</param>
public sealed record PlayerToSee(long UserId, string GameId = "") : IPopupArguments<PlayersProfilePopup>
{
    /// <summary>The icons of the buttons that have disappeared after a press. They stay away until the profile is opened again.</summary>
    internal HashSet<string> Done { get; } = [];
}

/// <summary>Shows the profile of another player, with buttons for actions such as a friend request.</summary>
public sealed class PlayersProfilePopup : BasePopup<PlayerToSee>
{
    private PopupPanel? m_Panel;
    private PlayerProfile? m_Profile;
    private ((long Chips, int Level)? Friend, bool IsMuted) m_Shown;
    private Routine? m_Release;

    /// <summary>
    /// What the profile shows about the user's relation to this player: a friend's chips and level, and whether the player is muted. The left
    /// side of the profile is rebuilt when any of this changes.
    /// </summary>
    private ((long Chips, int Level)? Friend, bool IsMuted) Standing => (
        FriendsManager.Instance.GetFriend((int)Arguments.UserId) is { } friend ? (friend.Chips, friend.Level) : null,
        MuteList.Instance.IsPlayerMuted(Arguments.UserId));

    /// <summary>Whether a balloon is open. Most balloons are only created by a press, so a redrawn profile wouldn't have them.</summary>
    protected override bool IsBeingRead => Find<InfoBalloon>().Any(static balloon => balloon.Active);

    protected override Node Build()
    {
        if (!IsRedrawn) m_Profile = null;
        m_Panel = new PopupPanel(" ", Hide) { Size = new Vector2(1440, 860), Y = -12 };
        if (m_Profile is { } profile) Show(m_Panel, profile, Arguments);
        else m_Panel.Add(new Loader(120) { Name = "Loader" });
        return m_Panel;
    }

    /// <summary>Requests the profile. The answer is ignored if another profile has been opened in the meantime.</summary>
    protected override async void OnShown()
    {
        Hear(FriendsManager.Instance.OnFriendListUpdated, Refresh);
        Hear(MuteList.Instance.OnMutedPlayersUpdated, Refresh);
        Hear(OnlineUsers.Instance.Changed, id => Renew(id));
        Hear(UserEvents.OnNameChanged, (userId, name) =>
        {
            if (name != m_Profile?.Name) Renew(userId);
        });
        if (!ExternalCommunicationManager.Instance.TokenIsSet) return;
        var (panel, asked) = (m_Panel, Arguments);
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetProfile { UserId = (int)asked.UserId });
        if (panel is not { IsDestroyed: false } || panel != m_Panel) return;
        if (!reply.IsResult(out var data))
        {
            Hide();
            return;
        }
        (m_Profile, m_Shown) = (PlayerProfile.Of(data), Standing);
        MuteList.Instance.Follow((int)m_Profile.UserId, m_Profile.Name, m_Profile.Avatar);
        if (m_Profile.League is { } place) FriendsManager.Instance.TryUpdateFriendLeague((int)m_Profile.UserId, place);
        AvatarManager.ReportChange(new AppearanceUpdateData
        {
            UserId = (int)m_Profile.UserId,
            Nickname = m_Profile.Name,
            AvatarUrl = m_Profile.Avatar,
            Level = m_Profile.Level,
            RingId = m_Profile.Ring,
            RingAmount = (int)m_Profile.RingCount,
        });
        Show(panel, m_Profile, asked);
    }

    /// <summary>
    /// Requests the profile again after a change, and shows it if this player has another name, club or number of friends now.
    /// </summary>
    private async void Renew(long userId)
    {
        if (m_Profile?.UserId != userId) return;
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetProfile { UserId = (int)userId }, delivery: Delivery.Renewal);
        if (IsDestroyed || m_Profile?.UserId != userId || !reply.IsResult(out var data)) return;
        var now = PlayerProfile.Of(data);
        if ((now.Name, now.Club.Id, now.Friends) == (m_Profile.Name, m_Profile.Club.Id, m_Profile.Friends)) return;
        (m_Profile, m_Shown) = (now, Standing);
        Redraw();
    }

    private void Refresh()
    {
        // A press on the old buttons would be lost.
        if (!Stage.Current.Pointer.IsHeld) RebuildAbout();
        else if (m_Release is not { IsDone: false }) m_Release = this.DelayedAction(RebuildAbout, new WaitForPointerRelease());
    }

    /// <summary>Builds the left side again if the user's relation to this player has changed.</summary>
    private void RebuildAbout()
    {
        var (before, now) = (m_Shown, Standing);
        if (m_Panel is not { IsDestroyed: false } panel || m_Profile is not { } profile || now == before) return;
        m_Shown = now;
        // The list of friends may be older than the profile, unless it has just changed.
        if (now.Friend is { } friend && friend != before.Friend)
            m_Profile = profile = profile with { Chips = friend.Chips, Level = friend.Level };
        panel.Find<ProfileAbout>().Single().DestroyNow();
        panel.Add(About(profile, Arguments));
        if ((now.Friend is null) != (before.Friend is null)) Renew(profile.UserId);
    }

    internal static void Show(PopupPanel panel, PlayerProfile profile, PlayerToSee asked)
    {
        panel.Find("Loader")?.Destroy();
        panel.TurnTitle(profile.Name, 0);
        panel.Add(new ProfilePages(profile) { Position = new Vector2(218, -3) });
        panel.Add(About(profile, asked));
    }

    private static ProfileAbout About(PlayerProfile profile, PlayerToSee asked) => new(profile, Tools(profile, asked)) { Position = new Vector2(-468, -3) };

    private static Node Tools(PlayerProfile profile, PlayerToSee asked)
    {
        ProfileTool[] tools =
        [
            .. Features.Bring(feature => feature.ForPlayer(profile)),
            new("icons/warning", Text.Key("REPORT"), new PlayerToReport(profile, asked.GameId).Ask),
        ];
        var row = new Row { Y = -158 };
        foreach (var tool in tools.Where(static tool => !tool.IsMain)) row.Add(Round(tool, asked.Done));
        var end = new Node { row };
        if (tools.FirstOrDefault(static tool => tool.IsMain) is { } main)
            end.Add(Large(main));
        return end;
    }

    private static Button Large(ProfileTool tool)
    {
        Button? button = null;
        return button = new Button("ui/btn_" + tool.Colour, tool.Word, () =>
        {
            tool.Press();
            if (tool.IsDoneOnce) button!.Active = false;
        }, 38)
        { Name = "MainTool", Size = new Vector2(344, 96), Y = -290 };
    }

    private static Node Round(ProfileTool tool, HashSet<string> done)
    {
        var round = new Node { Size = new Vector2(132, 130) };
        round.Add(new RoundButton("ui/btn_round_" + tool.Colour, tool.Icon, Press, 96) { Name = Path.GetFileName(tool.Icon) + "Button", Y = 16 });
        round.Add(new Label(tool.Word, TextLook.Dark, 20)
        { Y = -50, Smallest = 10, Wraps = true, PrefersOneLine = true, LineHeight = 1, MaxWidth = 128 });
        if (done.Contains(tool.Icon)) Vanish();
        return round;

        void Press()
        {
            tool.Press();
            if (!tool.IsDoneOnce) return;
            done.Add(tool.Icon);
            Vanish();
        }

        // The button becomes invisible but keeps its room. Otherwise, the next button would move under the pointer.
        void Vanish() => (round.Interactable, round.Alpha) = (false, 0);
    }
}
