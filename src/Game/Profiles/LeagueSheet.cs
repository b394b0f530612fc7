using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Leagues;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Profiles;

/// <summary>
/// Shows a player's league. In another player's profile, also compares it with the user's own league. A press opens the popup about
/// leagues, and closes the player's own profile.
/// </summary>
internal sealed class LeagueSheet : Node
{
    /// <param name="isNarrow">Whether the sheet only has half of the width, because there is something else next to it.</param>
    public LeagueSheet(PlayerProfile profile, bool isNarrow)
    {
        var (data, place) = (LeagueManager.Instance.Data, profile.League ?? LeaguePlace.Unranked);
        var isOwn = UserManager.Instance.IsUser(profile.UserId);
        var most = isNarrow ? 284 : 400;
        var lift = isNarrow && isOwn ? 20 : 0;
        var shield = new ImageLeagueView(112, showRank: false, gleams: true) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 78 };
        shield.SetLeague(place);
        Add(new Sheet(ShowLadder)
        {
            Name = "LeagueSheet",
            Stretch = 0,
            Content =
            {
                shield,
                new Label(place.IsUnranked || data.Find(place) is not { } league
                    ? Text.Key("LEAGUES_UNRANKED") : LeagueLook.RankName(league), TextLook.DarkBold, 29)
                {
                    Anchor = Anchors.Left,
                    Position = new Vector2(154, 18 + lift),
                    MaxWidth = most,
                },
                new Label(isOwn ? WayOf(data) : Compare(place, data.Place), TextLook.Faint, 22)
                {
                    Anchor = Anchors.Left,
                    Pivot = Anchors.TopLeft,
                    Position = new Vector2(154, lift > 0 ? 20 : -4),
                    MaxWidth = most,
                    Wraps = true,
                    PrefersOneLine = true,
                    LineHeight = 1.05f,
                },
                !isOwn ? new Node() : isNarrow ? SmallBar(data) : new LeagueProgressBar(300) { Anchor = Anchors.Right, X = -186 },
            },
        });
    }

    private static void ShowLadder()
    {
        PopupManager.Instance.Hide<ProfilePopup>();
        PopupManager.Instance.Show<LeaguePopup>();
    }

    /// <summary>
    /// Creates a progress bar for a narrow sheet. It has no flag, unlike <see cref="LeagueProgressBar"/>, since there is no room for one.
    /// </summary>
    private static ProgressBar SmallBar(LeaguesData data)
    {
        var bar = new ProgressBar(284, 22) { Anchor = Anchors.Left, Position = new Vector2(152, -46), ShowsText = false };
        bar.SetProgress(data.Progress.Done, data.Progress.Needed);
        return bar;
    }

    private static Text WayOf(LeaguesData data)
    {
        if (data.IsAtTop) return Text.Key("HIGHEST_RANK");
        var left = Amounts.Written(Math.Max(0, data.Progress.Needed - data.Progress.Done));
        return data.Place.IsUnranked ? Text.Key("X_HANDS_TO_GO", ("HANDS", left)) : Text.Key("X_POINTS_TO_GO", ("POINTS", left));
    }

    private static Text Compare(LeaguePlace his, LeaguePlace own)
    {
        if (his.IsUnranked || own.IsUnranked) return Text.Key("LEAGUE_UNKNOWN_WAY");
        var way = (his.LeagueIndex - own.LeagueIndex) switch
        {
            > 1 => "LEAGUES_ABOVE",
            1 => "LEAGUE_ABOVE",
            0 => "LEAGUE_SAME",
            -1 => "LEAGUE_BELOW",
            _ => "LEAGUES_BELOW",
        };
        return Text.Key(way, ("LEAGUES", Math.Abs(his.LeagueIndex - own.LeagueIndex).ToString(CultureInfo.InvariantCulture)));
    }
}
