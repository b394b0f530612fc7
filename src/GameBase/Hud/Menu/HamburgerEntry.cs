using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud.Menu;

/// <summary>An entry of the menu.</summary>
/// <param name="Badge">
/// Returns a short text that asks for attention, or an empty text. Called whenever the menu or its button is updated, for example after an
/// event in <see cref="Follows"/>.
/// </param>
public sealed record HamburgerEntry(string Icon, Text Title, Action Open, Func<string>? Badge = null)
{
    /// <summary>
    /// Returns the number that the badge shows instead of a text, such as the number of unread messages. The menu button shows the sum of
    /// these numbers, or "!" if an entry with a text asks for attention.
    /// </summary>
    public Func<int>? Count { get; init; }

    /// <summary>Returns whether the menu contains the entry at the moment.</summary>
    public Func<bool> IsThere { get; init; } = static () => true;

    /// <summary>Events that may change the badge, or show or hide the entry.</summary>
    public IReadOnlyList<IEvent> Follows { get; init; } = [];

    /// <summary>The badge's text. Empty if nothing needs attention.</summary>
    public string Asks => Count is null ? Badge?.Invoke() ?? "" : Count() is > 0 and var waiting ? $"{waiting}" : "";

    /// <summary>The rules of the game on the screen. Null in the lobby and at poker tables.</summary>
    private static HamburgerEntry? RulesHere => GamesController.Instance.Active is { } game ? GamesController.Instance.GameOf(game.Tournament)?.Rules : null;

    public static IReadOnlyList<HamburgerEntry[]> Groups =>
    [
        [
            .. RulesHere is { } rules ? (ReadOnlySpan<HamburgerEntry>)[rules] : [],
            .. FromFeatures.Where(static entry => entry.IsThere()),
        ],
        [new("icons/gear", Text.Key("SETTINGS"), static () => PopupManager.Instance.Show<SettingsPopup>())],
        [new("icons/door", Text.Key("EXIT"), static () => PopupManager.Instance.Show<QuitGamePopup>())],
    ];

    /// <summary>Events after which the menu and its button must be redrawn.</summary>
    public static IEnumerable<IEvent> Followed => FromFeatures.SelectMany(static entry => entry.Follows).Distinct();

    private static IEnumerable<HamburgerEntry> FromFeatures => Features.Bring(static feature => feature.InMenu);
}
