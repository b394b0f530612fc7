using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Lobby.Hub;

/// <summary>The lobby with tables and without.</summary>
public static class LobbyExhibits
{
    private const string TABLES =
        """
        {"locationStates":[{"locationId":2,"state":"COMING_SOON"},{"locationId":3,"state":"COMING_SOON"}],"regionList":[{"areas":[{"areaLocations":[
        {"uid":"a","saloonId":1,"languageKeyName":"CASH_TABLE_3","type":"CASHGAME_SALOON","template":{"worldTemplateId":1,"level":1,"seatCount":9,
         "minBuyInValue":20000,"maxBuyInValue":200000,"blindLevels":[{"smallBlind":500,"bigBlind":1000}],"maxTablesForMultitable":4}},
        {"uid":"b","saloonId":2,"languageKeyName":"SIT_AND_GO_1","type":"SIT_N_GO_TOURNAMENT_SALOON","template":{"worldTemplateId":2,"level":1,"seatCount":5,"blindLevels":[{"smallBlind":10,"bigBlind":20}]}},
        {"uid":"c","saloonId":3,"languageKeyName":"SPIN_AND_PLAY_1","type":"SPIN_AND_PLAY_SALOON","template":{"worldTemplateId":3,"level":1,"seatCount":3,"blindLevels":[{"smallBlind":10,"bigBlind":20}]}}
        ]}]}]}
        """;

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("LobbyHub", static () => Build(TABLES)),
        new("LobbyHub without tables", static () => Build("{}")),
    ];

    private static Node Build(string tables)
    {
        LevelManager.Instance.ProcessLevelData([new LevelData(27, 5_000, []), new LevelData(28, 6_000, [])]);
        var user = UserManager.Instance.Information;
        (user.Level, user.Chips, user.HalvestraMoney) = (27, 1_284_350, 4_620);
        user.SetExperience(3_400);
        TournamentManager.Instance.Init(TournamentsData.Read(JsonText.Parse(tables)));
        return new LobbyHub();
    }
}
