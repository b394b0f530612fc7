using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Community;
using Quillfern.Game.Leagues;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leaderboards;

/// <summary>A row of a leaderboard. A press opens the profile of the player or club.</summary>
internal sealed class LeaderboardEntryView : Node
{
    public const float HEIGHT = 80;

    private static readonly Vector2 m_Left = Anchors.Left;

    /// <param name="isPinned">
    /// Whether this is the player's own row under the list. It is wider than the rows in the list, so its columns are moved to match
    /// theirs.
    /// </param>
    public LeaderboardEntryView(LeaderboardUser user, string icon, bool isPinned = false)
    {
        Size = new Vector2(0, HEIGHT);
        var shield = new ImageLeagueView(60, showRank: false) { X = 620 };
        shield.SetLeague(LeagueOf(user));
        Add(new Sheet(() => Open(user))
        {
            Name = $"Place{user.Rank}",
            Stretch = 0,
            IsLit = IsOwn(user),
            Content =
            {
                new Node
                {
                    Anchor = m_Left,
                    X = isPinned ? 14 : 0,
                    Content =
                    {
                        new Label(user.Rank.ToString(CultureInfo.InvariantCulture), TextLook.DarkBold, 32) { X = 50, MaxWidth = 84 },
                        PictureOf(user, 72, 54, 132),
                        new Label(NameOf(user), TextLook.DarkBold, 28) { Pivot = m_Left, X = 186, MaxWidth = 380 },
                        shield,
                        CupOf(user, 52, new Vector2(692, 0)),
                    },
                },
                new Row
                {
                    Spacing = 10,
                    Anchor = Anchors.Right,
                    X = isPinned ? -70 : -26,
                    Content = { new Label(Amounts.Written(user.Score), TextLook.DarkBold, 29), new Image(icon, 44) },
                },
            },
        });
    }

    public static bool IsOwn(LeaderboardUser user) =>
        user.CommunityID < 0 ? UserManager.Instance.IsUser(user.UserID) : user.CommunityID == CommunityManager.Instance.CommunityID;

    public static Text NameOf(LeaderboardUser user) => IsOwn(user) && user.CommunityID < 0 ? Text.Key("YOU") : user.Name;

    /// <summary>
    /// Returns the league that a row shows. The server's leaderboards may be some minutes old, so the player's own league isn't taken from
    /// there. Null for a club, and if the server has no leagues.
    /// </summary>
    public static LeaguePlace? LeagueOf(LeaderboardUser user) => !LeagueManager.Instance.LeaguesAvailable || user.CommunityID >= 0 ? null
        : IsOwn(user) ? LeagueManager.Instance.Data.Place : user.League;

    /// <summary>
    /// Creates the picture of a row: a player's face, or a club's banner. For the player and their club, this is the present picture, even if
    /// the leaderboard is older.
    /// </summary>
    public static Node PictureOf(LeaderboardUser user, float face, float banner, float x = 0) => user.CommunityID < 0
        ? new Face(user.UserID, IsOwn(user) ? UserManager.Instance.Information.Avatar : user.AvatarURL, face) { X = x }
        : new CommunityBadgeView(banner, user.CommunityBadge, user.CommunityID) { X = x };

    /// <summary>
    /// Creates the picture of the trophy that this player or club would win now. On the board of the clubs' members, shows the banner of the
    /// player's club instead, or an unknown banner if they have no club.
    /// </summary>
    public static Node CupOf(LeaderboardUser user, float size, Vector2 place) =>
        TrophyKeys.All.Contains(user.TrophyKey) ? new Image((user.CommunityID < 0 ? "prizes/cup_" : "prizes/rosette_") + user.TrophyKey.ToLowerInvariant(), size)
        { Name = "CupToWin", Position = place }
        : user.IsMember ? new CommunityBadgeView(size, user.CommunityBadge) { Name = "ClubOfMember", Position = place }
        : new Node();

    public static void Open(LeaderboardUser user)
    {
        if (user.CommunityID < 0) Open(user.UserID);
        else if (user.CommunityID > 0) PopupManager.Instance.Show(new CommunityToSee(user.CommunityID));
    }

    public static void Open(int player)
    {
        if (player > 0) HUDEvents.OnFacePressed.Raise(player, "");
    }
}
