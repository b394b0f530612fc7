using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.SideGames;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tower;

namespace Quillfern.Game.Tower;

public static class TowerExhibits
{
    private static readonly TowerDifficultyConfiguration[] m_Difficulties =
    [
        Of(1, "TOWER_EASY", 4, 3, [1.25, 1.75, 2.25, 3, 4, 5.5, 7.25, 9.75, 13.25, 17.75]),
        Of(2, "TOWER_MEDIUM", 3, 2, [1.5, 2.25, 3.25, 5, 7.5, 11.25, 17, 25.5]),
        Of(3, "TOWER_HARD", 2, 1, [2, 4, 8, 16, 32, 64]),
    ];

    private static readonly SideGame[] m_Games =
    [
        new(Text.Key("TOWER"), "tower/card_lit", static () => { }),
        new(Text.Key("LUCKY_DICE"), "dice/cup", static () => { }) { Progress = static () => "22×" },
    ];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("TowerPopup", static () => LobbyExhibits.With([]),
            State("Choosing", new()),
            State("Easy", new()
            { HasActiveRound = true, DifficultyId = 1, BetAmount = 200, CurrentRowIndex = 9, PreviousRowTileIndexes = [0, 1, 2, 3, 0, 1, 2, 3, 1] }),
            State("Climbing", new() { HasActiveRound = true, DifficultyId = 2, BetAmount = 1_000, CurrentRowIndex = 3, PreviousRowTileIndexes = [0, 1, 2] }),
            State("Hard", new() { HasActiveRound = true, DifficultyId = 3, BetAmount = 1_000, CurrentRowIndex = 0 }),
            State("Closed", new(), level: 90)),
        new("SideGamesHUDButton", static () =>
        {
            SetUp(new(), 3);
            return LobbyExhibits.With([new SideGamesHUDButton(156) { Place = HudPlace.Tent, All = m_Games }]);
        },
            new ExhibitState("Open", static node => node.AddComponent(new RunOnStart(() => node.Find<SideGamesHUDButton>().Single().Press())))),
    ];

    private static ExhibitState State(string name, TowerUserState state, int level = 3) => new(name, node =>
    {
        SetUp(state, level);
        // The rules would cover the tower at the first visit.
        (TowerManager.Instance.Stake, TowerManager.IsFirstSession, TowerManager.Instance.HasBeenShown) = (0, false, true);
        node.Find<PopupLayer>().Single().Show<TowerPopup>();
    });

    private static void SetUp(TowerUserState state, int level) => TowerManager.Instance.Apply(new()
    {
        MinimumRequiredLevel = level,
        BetFactor = 50,
        BetFactorFirstSession = 100,
        BetOptions = [200, 1_000, 5_000, 20_000, 100_000, 500_000],
        Difficulties = m_Difficulties,
        UserState = state,
    });

    private static TowerDifficultyConfiguration Of(int id, string name, int tiles, int safe, double[] factors) =>
        new()
        {
            DifficultyId = id,
            DifficultyIndex = id,
            DifficultyName = name,
            InformationLanguageKey = safe == 1 ? "TOWER_ONE_SAFE" : "TOWER_SAFE_OF_TOTAL",
            TilesPerRow = tiles,
            SafeTilesPerRow = safe,
            TotalRows = factors.Length,
            Multipliers = factors,
        };
}
