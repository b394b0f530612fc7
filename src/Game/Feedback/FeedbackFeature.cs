using Quillfern.Engine.Gallery;
using Quillfern.GameBase;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Feedback;

/// <summary>Asks players whether they like the game, and lets them write to its developers.</summary>
public sealed class FeedbackFeature : Feature
{
    public override void Begin() => _ = FeedbackManager.Instance;
    public override IEnumerable<SettingsEntry> InSettings => [new("icons/chat", "CONTACT_US", OpenForm)];
    public override IReadOnlyList<Exhibit> Exhibits => FeedbackExhibits.All;

    /// <summary>Whether players can write to a help desk, as on mobile platforms. Elsewhere, they fill in a form.</summary>
    public static bool HasHelpDesk => ApplicationManager.Instance.Config.BuildPlatform is BuildPlatform.GooglePlay or BuildPlatform.IOS;

    private static void OpenForm()
    {
        APIManager.Instance.ReportAPIAction(APIActionList.HELPSHIFT_SHOW_CONVERSATION);
        if (!HasHelpDesk) PopupManager.Instance.Show<ContactPopup>();
    }
}
