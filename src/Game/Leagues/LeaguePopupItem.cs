using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>A rank on its terrace of the hill. The player's own rank is larger and shows their progress.</summary>
public sealed class LeaguePopupItem : Node
{
    private const float OTHER = 200;

    /// <summary>
    /// For each of the three ranks: the lower end of the shield, and the height of the plaque. For the player's own rank: the size of the
    /// shield, how much higher it is, and the height of the panel.
    /// </summary>
    private static readonly (Vector2 Foot, float Plaque, float Own, float Lift, float Panel)[] m_Terraces =
        [(new(-462, -90), -166, 290, 26, -152), (new(-40, -30), -106, 300, 0, -144), (new(430, 30), -106, 240, 6, -88)];

    public LeaguePopupItem(League league)
    {
        var (foot, plaque, own, lift, panel) = m_Terraces[Math.Clamp(league.rankIndex, 0, m_Terraces.Length - 1)];
        var state = LeagueManager.Instance.Data.StateOf(league);
        var isOwn = state == LeagueState.Active;
        if (isOwn) Add(new Image("fx/glow", 640) { Position = foot + new Vector2(0, 102), Light = true, Tint = LeagueLook.LightOf(league).Fade(0.5f) });
        Add(isOwn ? Shield(league, own, foot + new Vector2(0, lift), state) : Shield(league, OTHER, foot, state));
        if (isOwn) Add(Own(league, new Vector2(foot.X, panel)));
        else Add(Plaque(league, new Vector2(foot.X, plaque), state));
        PlayerData[] friends = [.. FriendsManager.Instance.GetFriendList().Where(friend => friend.League == league.Place)];
        if (friends.Length == 0) return;
        // The friends' faces are to the right of the shield. The player's own shield is too wide for that, so there the faces are on the
        // left.
        var place = isOwn ? new Vector2(foot.X - own * 0.4f - 52, foot.Y + 56) : new Vector2(foot.X + OTHER * 0.46f, foot.Y + 52);
        Add(new FriendsInLeagues(friends, 4, isOwn ? 58 : 62, LeagueLook.RankName(league), inRows: true)
        {
            Pivot = isOwn ? Anchors.Centre : Anchors.Left,
            Position = place,
        });
    }

    /// <summary>Creates the shield of a rank. It is pale unless this is the player's own rank, the next one, or their best one so far.</summary>
    private static Node Shield(League league, float size, Vector2 foot, LeagueState state)
    {
        var isPale = state is LeagueState.Passed or LeagueState.Locked;
        var view = new ImageLeagueView(size, gleams: state == LeagueState.Active)
        { Position = foot + new Vector2(0, size * 0.33f), Alpha = isPale ? 0.75f : 1, Grey = isPale ? 0.35f : 0 };
        view.SetLeague(league.Place);
        return new Node { view, new Image("icons/check", 92) { Position = view.Position + new Vector2(0, 12), Active = state == LeagueState.Passed } };
    }

    private static Frame Plaque(League league, Vector2 place, LeagueState state) => new("ui/label")
    {
        Size = new Vector2(250, 72),
        Position = place,
        Content =
        {
            new Label(NameOf(league), TextLook.Light, 30) { Y = state is LeagueState.Highest or LeagueState.Next ? 11 : 0, MaxWidth = 226 },
            new Label(Text.Key(state == LeagueState.Next ? "NEXT_RANK" : "YOUR_BEST_RANK"), TextLook.Soft, 20)
            { Y = -17, MaxWidth = 226, Active = state is LeagueState.Highest or LeagueState.Next },
        },
    };

    private static Frame Own(League league, Vector2 place) => new("ui/frame_panel")
    {
        Size = new Vector2(412, 164),
        Position = place,
        Content =
        {
            new Label(NameOf(league), TextLook.Title, 36) { Y = 50, MaxWidth = 380 },
            new LeagueProgressBar(356) { Y = -12 },
            new PressArea(static () => PopupManager.Instance.Show(new LeagueHelp(LeagueHelp.CHECKPOINT)))
            { Name = "CheckpointHelp", Size = new Vector2(380, 64), Y = -8 },
            new Label(PointsAt(league), TextLook.Soft, 22)
            {
                Y = -56,
                Size = new Vector2(380, 44),
                Wraps = true,
                PrefersOneLine = true,
                LineHeight = 1,
            },
        },
    };

    private static Text NameOf(League league) => LeagueLook.InColour(league, LeagueLook.RankName(league));

    private static Text PointsAt(League league) =>
        LeagueManager.Instance.Data is var data && data.IsTop(league.Place) && data.UserLeague.points >= league.pointsNeeded
        ? Text.Key("LEAGUE_TOP_RANK")
        : Text.Key("X_OF_Y_POINTS", ("POINTS", Amounts.Written(data.UserLeague.points)), ("NEEDED", Amounts.Written(league.pointsNeeded)));
}
