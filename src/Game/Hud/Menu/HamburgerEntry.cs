using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud.Menu;

/// <summary>
/// A line of the menu. <paramref name="Badge"/> gives a short text that asks for attention, or an empty one; it is asked each time the menu
/// opens, and after each event in <see cref="Follows"/>.
/// </summary>
public sealed record HamburgerEntry(string Icon, Text Title, Action Open, Func<string>? Badge = null)
{
    /// <summary>How much waits there, in place of a text. The menu's button tells the number, too; for everything else it only calls.</summary>
    public Func<int>? Count { get; init; }

    /// <summary>Whether the menu has the line at present.</summary>
    public Func<bool> IsThere { get; init; } = static () => true;

    /// <summary>Events that may change the badge, or whether the line is there.</summary>
    public IReadOnlyList<IHeard> Follows { get; init; } = [];

    /// <summary>Empty where nothing asks for attention.</summary>
    public string Asks => Count is null ? Badge?.Invoke() ?? "" : Count() is > 0 and var waiting ? $"{waiting}" : "";

    private static HamburgerEntry? RulesHere => GamesController.Instance.Active is { } game ? GamesController.Instance.GameOf(game.Tournament)?.Rules : null;

    public static IReadOnlyList<HamburgerEntry[]> Groups =>
    [
        [
            RulesHere ?? new("icons/hand_ranking", Text.Key("HAND_RANKING"), static () => PopupManager.Instance.Show<HandRankingPopup>()),
            .. FromFeatures.Where(static entry => entry.IsThere()),
        ],
        [new("icons/gear", Text.Key("SETTINGS"), static () => PopupManager.Instance.Show<SettingsPopup>())],
        [new("icons/door", Text.Key("EXIT"), static () => PopupManager.Instance.Show<QuitGamePopup>())],
    ];

    /// <summary>Events after which the menu and its button are to be drawn again.</summary>
    public static IEnumerable<IHeard> Followed => FromFeatures.SelectMany(static entry => entry.Follows).Distinct();

    private static IEnumerable<HamburgerEntry> FromFeatures => Features.Bring(static feature => feature.InMenu);
}
