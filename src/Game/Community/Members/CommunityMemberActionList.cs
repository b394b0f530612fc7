using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Chat;
using Quillfern.Game.Friends;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>
/// The menu for a member. Actions that the player's rank doesn't allow are grey. A press next to the menu or Escape closes it.
/// </summary>
internal sealed class CommunityMemberActionList : Node
{
    private const float WIDTH = 416, EDGE = 14, SECONDS = 0.33f;

    private readonly Node m_Balloon = new();
    private readonly Action m_Closed;
    private readonly Action<int> m_Open;

    /// <summary>Raised when the question to which the menu has led makes no sense any more.</summary>
    private readonly Event m_Outdated = new();
    private IDisposable? m_Escape;

    /// <summary>
    /// The member whose menu was opened last, with their rank and the player's at that time, on which the menu's actions depend. The player has
    /// no rank in other clubs.
    /// </summary>
    private (int Member, RankType? Rank, RankType? Own) m_Opened;

    /// <param name="open">Opens the menu of the member with this user number beside their row.</param>
    public CommunityMemberActionList(Action closed, Action<int> open)
    {
        (m_Closed, m_Open, Active) = (closed, open, false);
        Add(new Node { Size = new Vector2(9_000), With = { new PointerEvents { Clicked = _ => Hide() } } });
        Add(m_Balloon);
    }

    /// <summary>The member whose menu is open; null while the menu is hidden.</summary>
    public CommunityMember? Member { get; private set; }

    public void Hide()
    {
        (Active, Member) = (false, null);
        m_Closed();
    }

    /// <summary>Closes the menu or its question if the member has left, or if their rank or the player's has changed.</summary>
    public void Refresh(CommunityData club, CommunityMember? own)
    {
        if (m_Opened == (m_Opened.Member, club.GetMember(m_Opened.Member)?.Rank, own?.Rank)) return;
        m_Outdated.Raise();
        if (Member is not null) Hide();
    }

    /// <param name="own">The player's own membership in the same club.</param>
    /// <param name="place">The right end of the member's row.</param>
    public void Show(CommunityMember member, CommunityMember? own, Vector2 place)
    {
        m_Balloon.Clear();
        var rows = new Column { Padding = EDGE };
        rows.Add([.. Actions(member).Select(Line)]);
        BalloonLine[] changes = [.. Changes(member, own).Select(Line)];
        if (changes.Length > 0) rows.Add(new Node { Size = new Vector2(0, 14), Content = { new Shade("#B8935F70") { Size = new Vector2(WIDTH - 64, 2) } } });
        rows.Add(changes);
        var size = new Vector2(WIDTH, rows.PreferredSize.Y);
        m_Balloon.Add(new Frame("ui/balloon") { Size = size });
        m_Balloon.Add(new Image("ui/balloon_tail", 44) { Position = new Vector2(WIDTH / 2 + 9, 0), Rotation = 90 });
        m_Balloon.Add(rows);
        m_Balloon.Position = place + new Vector2(-WIDTH / 2 - 118, 0);
        (Active, Member, m_Opened) = (true, member, (member.UserId, member.Rank, own?.Rank));
        m_Balloon.Scale = Vector2.Zero;
        m_Balloon.TweenScale(1, SECONDS, Ease.OutBack).Replacing();
    }

    protected override void OnCreate() => Hear(CommunityEvents.OnClubChanged, m_Outdated.Raise);

    protected override void OnEnable() => m_Escape = Stage.Current.Keyboard.OnEscape(Hide);
    protected override void OnDisable() => m_Escape?.Dispose();

    private BalloonLine Line((string Name, string Icon, Text Text, Action? Press) action) => new(action.Icon, action.Text, WIDTH - 2 * EDGE, () =>
    {
        Hide();
        action.Press?.Invoke();
    })
    { Name = action.Name, Interactable = action.Press is not null, Alpha = action.Press is null ? 0.45f : 1 };

    private static IEnumerable<(string Name, string Icon, Text Text, Action? Press)> Actions(CommunityMember member)
    {
        if (FriendsManager.Instance.IsFriend(member.UserId))
            yield return (
                "Write",
                "icons/chat",
                Text.Key("WRITE_TO_MEMBER"),
                () => PrivateTalk.Instance.Open(member.UserId));
        yield return ("Profile", "icons/person", Text.Key("PROFILE"), () => HUDEvents.OnFacePressed.Raise(member.UserId, ""));
    }

    /// <summary>
    /// Returns what the founder and managers can do with members below their rank. The action is null if it isn't possible: only the founder
    /// appoints managers, and there is no rank below a rookie's.
    /// </summary>
    private IEnumerable<(string Name, string Icon, Text Text, Action? Press)> Changes(CommunityMember member, CommunityMember? own)
    {
        if (own is null || own.Rank > RankType.Manager || own.Rank >= member.Rank) yield break;
        yield return ("Promote", "icons/star", MakeText(member.Rank - 1),
            own.Rank == RankType.Founder || member.Rank == RankType.Rookie ? () => AskToChange(member, member.Rank - 1) : null);
        if (member.Rank == RankType.Rookie) yield return ("Demote", "icons/star", Text.Key("DEMOTE_MEMBER"), null);
        else yield return ("Demote", "icons/star", MakeText(member.Rank + 1), () => AskToChange(member, member.Rank + 1));
        yield return ("Kick", "icons/leave", Text.Key("KICK_MEMBER"), () => AskToKick(member));
    }

    private static Text MakeText(RankType rank) => Text.Key("MAKE_MEMBER_X", ("RANK", CommunityMemberItem.TitleOf(rank)));

    private void AskToChange(CommunityMember member, RankType rank) => PopupManager.Instance.Show(new DecisionPopupParams
    {
        Title = Text.Key(rank < member.Rank ? "PROMOTE_MEMBER" : "DEMOTE_MEMBER"),
        Message = Text.Key(rank == RankType.Founder
            ? "PROMOTE_TO_FOUNDER_SURE" : "CHANGE_RANK_SURE", ("NAME", member.Name), ("RANK", CommunityMemberItem.TitleOf(rank))),
        LockYes = rank == RankType.Founder,
        YesAction = () => _ = CommunityManager.Instance.SetMemberRank(member.UserId, rank),
        NoAction = () => m_Open(member.UserId),
        ClosesWith = m_Outdated,
    });

    private void AskToKick(CommunityMember member) => PopupManager.Instance.Show(new DecisionPopupParams
    {
        Title = Text.Key("KICK_MEMBER"),
        Message = Text.Key("KICK_MEMBER_SURE", ("NAME", member.Name)),
        YesText = Text.Key("KICK_MEMBER"),
        YesPicture = "ui/btn_red",
        YesAction = () => _ = CommunityManager.Instance.KickUserFromCommunity(member.UserId),
        NoAction = () => m_Open(member.UserId),
        ClosesWith = m_Outdated,
    });
}
