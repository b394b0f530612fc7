using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lessons.School;

/// <summary>The list of lessons can be closed; at a table that leads away from it.</summary>
internal static class LeaveLesson
{
    public static void Ask(Action close)
    {
        if (TutorialManager.Running is not { IsFinished: true } finished)
        {
            close();
            return;
        }
        PopupManager.Instance.Show(new DecisionPopupParams
        {
            Title = Text.Key("LEAVE_TUTORIAL"),
            Message = Text.Key("LEAVE_TUTORIAL_SURE"),
            YesAction = () =>
            {
                close();
                finished.RequestLeave();
            },
        });
    }
}
