using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

public sealed record DecisionPopupParams : FleetingArguments, IPopupArguments<DecisionPopup>
{
    public Text Title { get; init; }
    public Text Message { get; init; }

    /// <summary>The text of the Yes button. "Yes" if empty.</summary>
    public Text YesText { get; init; }

    /// <summary>The text of the No button. "No" if empty.</summary>
    public Text NoText { get; init; }
    public string YesPicture { get; init; } = "ui/btn_orange";

    /// <summary>
    /// The picture of the No button, which is usually plain. If the player would lose something by Yes, the No button should stand out
    /// instead.
    /// </summary>
    public string NoPicture { get; init; } = "ui/btn_naked";
    public Action? YesAction { get; init; }

    /// <summary>
    /// A task that runs when the player has pressed Yes, before <see cref="YesAction"/>. The question stays open until the task has ended.
    /// </summary>
    public Func<Task>? YesTask { get; init; }

    public Action? NoAction { get; init; }

    /// <summary>Runs when the player closes the question by the cross or Escape. If null, <see cref="NoAction"/> runs instead.</summary>
    public Action? CloseAction { get; init; }

    /// <summary>Whether the question stays open when another scene is loaded.</summary>
    public bool KeepAcrossScenes { get; init; }

    /// <summary>Whether the Yes button is locked for some seconds, which are counted down on the button.</summary>
    public bool LockYes { get; init; }

    /// <summary>An event that may change the message. The popup is then redrawn.</summary>
    public IEvent? Follows { get; init; }

    /// <inheritdoc/>
    public bool IsAboutTable { get; init; }

    /// <inheritdoc cref="BasePopup.StaysOnTop"/>
    public bool StaysOnTop { get; init; }

    /// <inheritdoc cref="BasePopup.ShowsPurse"/>
    public bool ShowsPurse { get; init; }
}

/// <summary>
/// A question with two answers. The popup closes before the action of the chosen answer runs, so that this action can ask the next
/// question.
/// </summary>
public sealed class DecisionPopup : BasePopup<DecisionPopupParams>
{
    private const float LOCK_SECONDS = 5;

    public override bool CloseOnSceneSwitch => !Arguments.KeepAcrossScenes;
    public override bool StaysOnTop => Arguments.StaysOnTop;
    public override bool ShowsPurse => Arguments.ShowsPurse;

    public override bool Dismiss()
    {
        CloseClicked();
        return true;
    }

    protected override IEnumerable<IEvent> Follows => Arguments.Follows is { } happening ? [happening] : [];

    protected override Node Build() => QuestionPanel.Make(
        Arguments.Title,
        Arguments.Message,
        CloseClicked,
        new AnswerRow(Arguments.NoText, NoButtonClicked, Arguments.YesText, YesButtonClicked, Arguments.YesPicture, Arguments.NoPicture)
        {
            LockYes = Arguments.LockYes ? LOCK_SECONDS : 0,
        });

    private async Task YesButtonClicked()
    {
        var answered = Arguments;
        if (answered.YesTask is { } work) await work();
        if (Arguments == answered) Hide();
        answered.YesAction?.Invoke();
    }

    private void NoButtonClicked()
    {
        Hide();
        Arguments.NoAction?.Invoke();
    }

    private void CloseClicked()
    {
        Hide();
        (Arguments.CloseAction ?? Arguments.NoAction)?.Invoke();
    }
}
