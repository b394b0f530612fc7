using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Breaks;

/// <summary>Breaks from the game, which players take in the settings and can't cut short.</summary>
public sealed class BreaksFeature : Feature
{
    public override void Begin() => _ = SelfExcludeManager.Instance;

    public override IEnumerable<SettingsEntry> InSettings =>
        SelfExcludeManager.IsOffered ? [new("icons/clock", "TAKE_A_BREAK", SelfExcludeManager.Instance.SelfExclude, Cost: Cost)] : [];

    /// <summary>What the break costs. At a table never empty, so that the settings keep a line for it between two hands.</summary>
    private static Text Cost => LeaveQuestion.Describe(GamesController.Instance.LeavingCost, GamesController.Instance.Active?.KeptChips ?? default);

    public override ErrorBox? WordsFor(ErrorMessageObject error) => error.MessageCode != RefusalCodes.ON_BREAK
        ? null
        : new("SELF_EXCLUSION_POPUP_TITLE", "SELF_EXCLUSION_POPUP_DESCRIPTION_NEW") { Open = SelfExcludeManager.ShowSelfExcludePopup };

    public override IReadOnlyList<Exhibit> Exhibits { get; } =
    [
        PopupExhibits.Of("BreakPopup",
            ("While it lasts", static popups => popups.Show(new Break(TimeManager.Instance.GetLongServerTimeSeconds() + 2_549_073))),
            ("Without a known end", static popups => popups.Show(new Break(0))),
            ("Over", static popups => popups.Show(new Break(1)))),
    ];
}
