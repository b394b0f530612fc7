using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Poker;

/// <summary>What poker adds to other screens. <see cref="PokerTables"/> brings its tables.</summary>
public sealed class PokerFeature : Feature
{
    public override IEnumerable<HamburgerEntry> InMenu =>
    [
        new("icons/hand_ranking", Text.Key("HAND_RANKING"), static () => PopupManager.Instance.Show(new HandRanking())),
        new("icons/clock", Text.Key("PREVIOUS_HAND"), ShowLastHand) { IsThere = static () => Table?.LastHand is not null },
    ];

    /// <summary>The poker table on the screen. Null if there is none.</summary>
    private static PokerTable? Table => (GamesController.Instance.Active as PokerGame)?.Table;

    private static void ShowLastHand()
    {
        if (Table is { } table) LastHandResult.Show(table);
    }
}
