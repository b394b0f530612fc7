using System.Numerics;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boosters;
using Quillfern.Game.Items;
using Quillfern.Game.Leagues.Challenge;
using Quillfern.Game.Notices;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>The league ladder, which players climb by playing hands. Each rank brings advantages.</summary>
public sealed class LeaguesFeature : Feature
{
    private const int HOUR = 60 * 60;

    public override void Begin()
    {
        _ = LeagueManager.Instance;
        _ = LeaguePerks.Instance;
        _ = LeagueAnnouncer.Instance;
        _ = PassingFriends.Instance;
        _ = LeagueChallenge.Instance;
        ServerNotices.Instance.Kinds[LeagueNotices.CHEST_KEPT] = KeptChests.Describe;
        // Without a rank, the booster would multiply nothing.
        ItemAction.Uses[ItemTags.LEAGUE_BOOSTER] =
            new(Text.Key("USE"), static booster => BoostersManager.Instance.Use(booster, Text.Key("LEAGUE_BOOSTER_RUNS")))
            { WhyNot = static () => LeagueManager.Instance.Unranked ? Text.Key("LEAGUE_BOOSTER_NEEDS_RANK") : (Text?)null };
        Destinations.Add("show_league", static () => PopupManager.Instance.Show<LeaguePopup>(), static () => LeagueManager.Instance.LeaguesAvailable);
    }

    public override IEnumerable<BaseHUDButton> InLobby => [new LeagueHUDButton { Place = HudPlace.League }];

    public override IEnumerable<FriendMark> OnFriend
    {
        get
        {
            var shield = new ImageLeagueView(72);
            yield return new(shield, friend => shield.SetLeague(LeagueManager.Instance.LeaguesAvailable ? friend.League : null));
        }
    }

    public override void AddTo(PokerPlayerView seat, TableView table)
    {
        var shield = new ImageLeagueView(58, showRank: false) { Position = new Vector2(-66, -25) };
        // A player about whom the server says nothing has no league yet.
        shield.SetLeague(seat.Player.League ?? (LeagueManager.Instance.LeaguesAvailable ? LeaguePlace.Unranked : (LeaguePlace?)null));
        seat.Marks.Add(shield);
        if (seat is PokerUserView own) own.Add(new PokerUserLeagueView(own, table, shield));
        else shield.Hear(table.Game.Table.Events.OnPlayersLeagueDataUpdated, player =>
        {
            if (player == seat.Player) shield.TurnTo(player.League);
        });
    }

    public override IEnumerable<(NotificationType Type, double Seconds)> ToComeBackFor
    {
        get
        {
            if (LeagueManager.Instance is not { LeaguesAvailable: true, Unranked: false, CurrentLeague: { } rank, LeagueTimeLeft: var left } leagues)
                yield break;
            var isHighest = leagues.Data.IsTop(leagues.Data.Place);
            if (!isHighest && LeagueAnnouncer.Instance.PromotedAt is { } promoted && TimeManager.Instance.SecondsUntil(promoted + HOUR) is > 0 and var soon)
                yield return (NotificationType.LeagueContinueRanking, soon);
            if (leagues.IsLowest) yield break;
            if (leagues.Data.UserLeague.points < rank.checkpointPoints)
            {
                if (left > 8 * HOUR) yield return (NotificationType.LeagueCheckpointReminder, left - 8 * HOUR);
            }
            else if (isHighest) yield break;
            else if (left > 12 * HOUR) yield return (NotificationType.LeagueRankUpReminder12, left - 12 * HOUR);
            else if (left > 6 * HOUR) yield return (NotificationType.LeagueRankUpReminder6, left - 6 * HOUR);
        }
    }

    public override IReadOnlyList<Exhibit> Exhibits => LeagueExhibits.All;
}
