using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Social;

namespace Quillfern.GameBase.Ui;

public sealed class QuitGamePopup : BasePopup
{
    /// <summary>The names of the other players who use the server of this game. The server closes when this game quits.</summary>
    private IReadOnlyList<string> m_Others = [];

    public override PopupKind Kind => PopupKind.Message;

    /// <summary>The question may have been asked while no table was open yet. It says nothing about the bet at the new one.</summary>
    public override bool CloseOnPokerGameDeactivated => true;

    protected override IEnumerable<IEvent> Follows => [PopupEvents.OnLeavingCostChanged];

    protected override Node Build() => QuestionPanel.Make(
        Text.Key("STOP_GAME_TITLE"),
        Text.MarkedBy(Explain),
        Hide,
        new AnswerRow(Text.Key("STAY"), Hide, Text.Key("QUIT"), YesButtonClicked, "ui/btn_red"));

    protected override void OnShown() => AskForOthers();

    protected override void OnHidden() => m_Others = [];

    private string Explain()
    {
        var cost = PopupManager.Instance.QuittingCost();
        var others = m_Others switch
        {
            [] => default,
            [var name] => Text.Key("OTHER_STILL_PLAYS", ("NAME", name)),
            _ => Text.Key("OTHERS_STILL_PLAY", ("NAMES", string.Join(", ", m_Others))),
        };
        if (others.IsEmpty) return LeaveQuestion.Describe(cost, Text.Key("STOP_GAME_MESSAGE")).Value;
        return cost.IsEmpty ? others.Value : $"{LeaveQuestion.Describe(cost).Value}<br>{others.Value}";
    }

    /// <summary>
    /// Asks the server for the names of the other players while the question is already open. The player can quit before the names arrive.
    /// </summary>
    private async void AskForOthers()
    {
        if (!ApplicationManager.Instance.Config.IsHost || !ExternalCommunicationManager.Instance.TokenIsSet) return;
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetOthersHere());
        if (!IsOpen || !reply.IsResult(out var data) || data.Names.Count == 0) return;
        m_Others = data.Names;
        Redraw();
    }

    private void YesButtonClicked()
    {
        Hide();
        ApplicationManager.Instance.QuitGame();
    }
}
