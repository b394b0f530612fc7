using Quillfern.Engine.Ui;
using Quillfern.Game.Hud.Menu;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Poker;

/// <summary>What poker adds to other screens. <see cref="PokerTables"/> brings its tables.</summary>
public sealed class PokerFeature : Feature
{
    public override IEnumerable<HamburgerEntry> InMenu =>
    [
        new("icons/hand_ranking", Text.Key("HAND_RANKING"), static () => PopupManager.Instance.Show<HandRankingPopup>())
        { IsThere = static () => HamburgerEntry.RulesHere is null },
    ];
}
