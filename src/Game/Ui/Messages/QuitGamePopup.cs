using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Tables;

namespace Quillfern.Game.Ui;

public sealed class QuitGamePopup : BasePopup
{
    public override bool IsUrgent => true;

    protected override IEnumerable<IHeard> Follows => [GamesControllerEvents.OnLeavingCostChanged];

    protected override Node Build() => QuestionPanel.Make(
        Text.Key("STOP_GAME_TITLE"),
        LeaveQuestion.Tell(GamesController.Instance.QuittingCost, Text.Key("STOP_GAME_MESSAGE")),
        Hide,
        new AnswerRow(Text.Key("STAY"), Hide, Text.Key("QUIT"), YesButtonClicked, "ui/btn_red"));

    private void YesButtonClicked()
    {
        Hide();
        ApplicationManager.Instance.QuitGame();
    }
}
