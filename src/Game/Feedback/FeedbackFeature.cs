using Quillfern.Engine.Gallery;
using Quillfern.Game.Bridges;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Hud.Menu;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Feedback;

public sealed class FeedbackFeature : Feature
{
    public override void Begin() => _ = FeedbackManager.Instance;
    public override IEnumerable<SettingsEntry> InSettings => [new("icons/chat", "CONTACT_US", OpenForm)];
    public override IReadOnlyList<Exhibit> Exhibits => FeedbackExhibits.All;

    /// <summary>Opens the form, except on mobile platforms, where a help desk opens a conversation instead.</summary>
    private static void OpenForm()
    {
        APIManager.Instance.ReportAPIAction(APIActionList.HELPSHIFT_SHOW_CONVERSATION);
        if (ApplicationManager.Instance.Config.BuildPlatform is not (BuildPlatform.GooglePlay or BuildPlatform.IOS))
            PopupManager.Instance.Show<ContactPopup>();
    }
}
