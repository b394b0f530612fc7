using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Ui;

public sealed record DecisionPopupParams : IPopupArguments<DecisionPopup>
{
    public Text Title { get; init; }
    public Text Message { get; init; }

    /// <summary>"Yes" unless given.</summary>
    public Text YesText { get; init; }

    /// <summary>"No" unless given.</summary>
    public Text NoText { get; init; }
    public string YesPicture { get; init; } = "ui/btn_orange";

    /// <summary>The calm answer as a rule. Where yes gives something away, this one stands out.</summary>
    public string NoPicture { get; init; } = "ui/btn_naked";
    public Action? YesAction { get; init; }

    /// <summary>In place of <see cref="YesAction"/>. The question stays in sight until the task has ended.</summary>
    public Func<Task>? YesTask { get; init; }

    public Action? NoAction { get; init; }

    /// <summary>For the cross and Escape, where they are no answer. Otherwise they mean no.</summary>
    public Action? CloseAction { get; init; }

    /// <summary>Stays open when a scene is loaded.</summary>
    public bool KeepAcrossScenes { get; init; }

    /// <summary>Yes can be pressed only after some seconds, which are counted down on it.</summary>
    public bool LockYes { get; init; }

    /// <summary>After this the message may say something else.</summary>
    public IHeard? Follows { get; init; }

    /// <summary>When this happens there is nothing left to ask.</summary>
    public Event? ClosesWith { get; init; }

    /// <inheritdoc cref="BasePopup.IsUrgent"/>
    public bool IsUrgent { get; init; }

    /// <inheritdoc cref="BasePopup.ShowsPurse"/>
    public bool ShowsPurse { get; init; }
}

/// <summary>A question with two answers. It has closed before the answer's action runs, so that action may ask the next one.</summary>
public sealed class DecisionPopup : BasePopup<DecisionPopupParams>
{
    private const float LOCK_SECONDS = 5;

    public override bool CloseOnSceneSwitch => !Arguments.KeepAcrossScenes;
    public override bool IsUrgent => Arguments.IsUrgent;
    public override bool ShowsPurse => Arguments.ShowsPurse;

    public override bool Dismiss()
    {
        CloseClicked();
        return true;
    }

    protected override IEnumerable<IHeard> Follows => Arguments.Follows is { } happening ? [happening] : [];

    protected override void OnShown()
    {
        if (Arguments.ClosesWith is { } end) Hear(end, Hide);
    }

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
