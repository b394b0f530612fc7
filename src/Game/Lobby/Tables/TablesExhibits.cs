using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Lobby.Bailout;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lobby.Tables;

/// <summary>The popups on the way to a seat.</summary>
public static class TablesExhibits
{
    private static readonly Tournament[] m_Samples =
    [
        Sample("CASH_TABLE_1", 0, 50, 5, 1), Sample("CASH_TABLE_2", 0, 200, 9, 1), Sample("CASH_TABLE_3", 0, 500, 6, 2),
        Sample("CASH_TABLE_4", 7, 2_000, 9, 3), Sample("CASH_TABLE_5", 20, 5_000, 3, 3), Sample("CASH_TABLE_5", 30, 25_000, 3, 4),
    ];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        Over("SelectCashGamePopup",
            ("Third", static popups => popups.Show(new CashGameChoice(m_Samples[2]) { Tables = m_Samples })),
            ("Locked", static popups => popups.Show(new CashGameChoice(m_Samples[5]) { Tables = m_Samples }))),
        Over("StartCashGamePopup", ("New", static popups => popups.Show(new CashGameBuyIn(m_Samples[2])))),
        Over("MultiTableTournamentSelectorPopup", ("Two", static popups => popups.Show(new MultiTableChoice(100_000) { Tables = m_Samples }))),
        Over("LevelUpPopup", ("Table", static popups => popups.Show(new LevelUp(28, 50_000, [m_Samples[3]])))),
        Over("BailoutPopup", ("Broke", static popups => popups.Show<BailoutPopup>())),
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
            BlindLevels = [new BlindLevel(smallBlind, 2 * smallBlind)],
        },
    };

    private static Exhibit Over(string name, params (string Name, Action<IPopupManager> Show)[] states) => new(
        name,
        static () => new Node { Stretch = 0, Content = { new Backdrop { Shade = 0.1f }, new PopupLayer() } },
        [.. states.Select(static state => new ExhibitState(state.Name, node => Show((PopupLayer)node.Children[1], state.Show)))]);

    private static void Show(PopupLayer popups, Action<IPopupManager> show)
    {
        var player = UserManager.Instance.Information;
        if (player.Level == 0) (player.Level, player.Chips) = (27, 128_350);
        show(popups);
    }
}
