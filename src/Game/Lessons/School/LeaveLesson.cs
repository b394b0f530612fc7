using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Lessons.School;

/// <summary>
/// Closes a popup of the lessons. At the table of a finished lesson, the player also leaves that table, so they are asked first.
/// </summary>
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
