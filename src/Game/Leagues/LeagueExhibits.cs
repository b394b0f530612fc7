using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Lobby.Hub;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

public static class LeagueExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("LeagueHUDButton", static () => InLobby(new(2, 1), 75),
            new ExhibitState("First hands", static _ => Follow(LeaguePlace.Unranked, 3)),
            new ExhibitState("Long name", static _ => Follow(new(5, 2), 400))),
        new("LeagueChangedOverlayPopup", static () =>
        {
            Stand(new(0, 1), 20);
            return new Node { Stretch = 0, Content = { TableExhibits.All[0].Build(), new PopupLayer() } };
        },
            Change("Promoted", new(0, 1), new(0, 2)),
            Change("First rank", LeaguePlace.Unranked, new(0, 0)),
            Change("Fallen", new(2, 0), new(1, 2))),
    ];

    /// <summary>A ladder of eight leagues, with the player on one of its ranks.</summary>
    public static void Stand(LeaguePlace place, long points) => LeagueManager.Instance.Data = new()
    {
        Leagues = [.. Enumerable.Range(0, 24).Select(static rank => new League
        {
            leagueId = rank + 1,
            leagueIndex = rank / 3,
            rankIndex = rank % 3,
            languageKeyName = $"LEAGUE_{rank / 3}",
            languageKeyRank = $"LEAGUE_{rank / 3}_RANK",
            pointsNeeded = 50 + 25 * rank,
            checkpointPoints = 25 + 12 * rank,
        })],
        Config = new() { numHandsLeaveUnranked = 10 },
        UserLeague = new() { leagueIndex = place.LeagueIndex, rankIndex = place.RankIndex, points = points },
        UnrankedData = new() { isUnranked = place.IsUnranked, handsPlayed = points },
    };

    private static Node InLobby(LeaguePlace place, long points)
    {
        Stand(place, points);
        return LobbyExhibits.With([new LeagueHUDButton { Place = HudPlace.League }]);
    }

    private static void Follow(LeaguePlace place, long points)
    {
        var before = LeagueManager.Instance.Data.Place;
        Stand(place, points);
        LeagueEvents.OnLeagueUpdated.Raise(new(before, place));
    }

    private static ExhibitState Change(string name, LeaguePlace before, LeaguePlace now) =>
        new(name, node => ((PopupLayer)node.Children[1]).Show(new LeagueChangedOverlay(new(before, now))));
}
