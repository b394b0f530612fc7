using System.Numerics;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>Tells the player when a friend has passed them on the league ladder.</summary>
public sealed class PassingFriends : PlayerManager<PassingFriends>
{
    private int m_Announced;

    protected override void OnCreate() => Hear(FriendsManager.Instance.LeagueChanging, Compare);

    private void Compare(PlayerData friend, LeaguePlace place)
    {
        if (IsAhead(place) && !IsAhead(friend.League)) Announce(friend, place);
    }

    private static bool IsAhead(LeaguePlace place) => !place.IsUnranked && place.CompareTo(LeagueManager.Instance.Data.Place) > 0;

    private void Announce(PlayerData friend, LeaguePlace place)
    {
        if (LeagueManager.Instance is not { LeaguesAvailable: true } leagues || leagues.Data.Find(place) is not { } rank) return;
        if (m_Announced++ >= DataPairManager.Instance.GetInt("MAX_IN_GAME_LEAGUE_NOTIFICATIONS", 1000)) return;
        NotificationManager.Instance.EnqueueNotification(new Notification
        {
            ID = $"{friend.UserId} is ahead in {rank.leagueId}",
            Importance = ImportanceLevel.High,
            FireTime = TimeManager.Instance.ServerTime,
            Title = friend.NickName,
            Message = Text.Key("FRIEND_HAS_PASSED", ("LEAGUE", LeagueLook.RankName(rank))),
            Icon = size =>
            {
                var shield = new ImageLeagueView(size * 0.42f, showRank: false) { Position = new Vector2(-0.32f, -0.28f) * size };
                shield.SetLeague(place);
                return new Face(friend.UserId, friend.Avatar, size, friend.Level) { shield };
            },
            IsInBox = true,
        });
    }
}
