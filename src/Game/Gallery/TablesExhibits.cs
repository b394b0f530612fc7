using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Cups;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Levels;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Lobby;

namespace Quillfern.Game.Gallery;

/// <summary>Exhibits of the popups that lead to a seat, and of those that celebrate a new level and what it opens.</summary>
public static class TablesExhibits
{
    private static readonly Tournament[] m_Samples =
    [
        Sample("CASH_TABLE_1", 0, 50, 5, 1), Sample("CASH_TABLE_2", 0, 200, 9, 1), Sample("CASH_TABLE_3", 0, 500, 6, 2),
        Sample("CASH_TABLE_4", 7, 2_000, 9, 3), Sample("CASH_TABLE_5", 20, 5_000, 3, 3), Sample("CASH_TABLE_5", 30, 25_000, 3, 4),
    ];

    private static MultiTableTournament[] Seats =>
    [
        new(CupsExhibits.Table(isOfTheDay: true)), new(CupsExhibits.Table(level: 9)), new(m_Samples[2]), new(m_Samples[3]),
        new(CupsExhibits.Wheel(), 10_000), new(CupsExhibits.Wheel(), 250_000),
    ];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        Over("SelectCashGamePopup",
            State("Third", static popups => popups.Show(new CashGameChoice(m_Samples[2]) { Tables = m_Samples })),
            State("Of the day", static popups =>
            {
                var table = Sample("EVENT_TABLE_1103", 4, 1_000, 6, 2);
                table.Template.IsGameEvent = true;
                popups.Show(new CashGameChoice(table) { Tables = [.. m_Samples.Take(2), table, .. m_Samples.Skip(3)] });
            }),
            State("Double points", static popups =>
            {
                var end = TimeManager.Instance.GetLongServerTimeSeconds() + 84_000;
                var boosts = new[] { TableBoost.EXPERIENCE, TableBoost.LEAGUE_POINTS }
                    .Select(type => $$"""{"type":"{{type}}","text":"4×","oldValue":2,"tournamentId":0,"endTime":{{end}}}""");
                DataPairManager.Instance.Init([new(TableBoost.DATA_PAIR, $"[{string.Join(',', boosts)}]")]);
                popups.Show(new CashGameChoice(m_Samples[2]) { Tables = m_Samples });
            }),
            State("Locked", static popups => popups.Show(new CashGameChoice(m_Samples[5]) { Tables = m_Samples })),
            State("Beginner", static popups => popups.Show(new CashGameChoice(m_Samples[0]) { Tables = m_Samples }), level: 1)),
        Over("StartCashGamePopup",
            State("New", static popups => popups.Show(new CashGameBuyIn(m_Samples[2]))),
            State("Beginner", static popups => popups.Show(new CashGameBuyIn(m_Samples[0])), level: 1),
            State("One amount", static popups =>
            {
                var table = Sample("EVENT_TABLE_1102", 0, 200, 9, 1);
                table.Template.MaxBuyInValue = table.Template.MinBuyInValue;
                popups.Show(new CashGameBuyIn(table));
            }, level: 1),
            State("Beyond the purse", static popups =>
            {
                popups.Show(new CashGameBuyIn(m_Samples[2]));
                popups.Find<Slider>().Single().Value = 14;
            }),
            State("Again", static popups =>
            {
                var game = SampleTable.Make(SampleTable.Room(0, 500, 0, 90_000, 60_000));
                game.Table.SeatEndsAt = Stage.Current.Time.Real + 60;
                popups.Show(new CashGameBuyIn(m_Samples[2], game));
            }),
            State("Waiting", static popups =>
            {
                popups.Show(new CashGameBuyIn(m_Samples[2]));
                popups.Find<Button>().Single(static button => button.Name == "PlayButton").IsWaiting = true;
            })),
        Over("MultiTableTournamentSelectorPopup", State("Three", static popups => popups.Show(new MultiTableChoice(100_000) { Seats = [.. Seats.Take(3)] })),
            State("Closed", static popups =>
            {
                RingExhibits.FillTray();
                RingExhibits.Offer([CupsExhibits.Table(), CupsExhibits.Wheel()]);
                popups.Show(new MultiTableChoice(500_000) { Seats = Seats });
            }, level: 6)),
        Over("LevelUpPopup",
            State("Chips", static popups => popups.Show(new LevelUp(28, 50_000))),
            State("Highest", static popups =>
            {
                LevelManager.Instance.ProcessLevelData([new LevelData(30, 10_000, [])]);
                popups.Show(new LevelUp(30, 50_000));
            })),
        Over("TournamentUnlockPopup",
            State("Cash", static popups => popups.Show(new TournamentUnlock(m_Samples[3]))),
            State("Cup", static popups => popups.Show(new TournamentUnlock(CupsExhibits.Table())))),
        Over("MinigameUnlockPopup",
            State("Dice", static popups => popups.Show(new MinigameUnlock(Text.Key("LUCKY_DICE"), "dice/cup", "#75D3C2"))),
            State("Club", static popups => popups.Show(new MinigameUnlock(Text.Key("CLUBS"), "icons/club", "#00B4FF")))),
    ];

    private static Tournament Sample(string name, int level, long smallBlind, int seats, double multiplier) => new()
    {
        Uid = name + level,
        SaloonId = 0,
        LanguageKeyName = name,
        Template = new TournamentTemplate
        {
            Level = level,
            SeatCount = seats,
            MinBuyInValue = 40 * smallBlind,
            MaxBuyInValue = 400 * smallBlind,
            XpMultiplier = multiplier,
            LpMultiplier = multiplier,
            BlindLevels = [new BlindLevel(smallBlind, 2 * smallBlind)],
        },
    };

    private static Exhibit Over(string name, params ExhibitState[] states) =>
        new(name, static () => new Node { Stretch = 0, Content = { new Backdrop { Shade = 0.1f }, new PopupLayer() } }, states);

    private static ExhibitState State(string name, Action<PopupLayer> show, int level = 27) => new(name, node =>
    {
        UserManager.Instance.Information = new UserInformation { Level = level, Chips = 128_350 };
        show((PopupLayer)node.Children[1]);
    });
}
