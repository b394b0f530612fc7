using Quillfern.Engine;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hints;

/// <summary>Mr Halvestra steps forward and says something. What comes meanwhile waits until he has finished.</summary>
public sealed class TipPopup : BasePopup<TipObject>
{
    private SpeakingHost? m_Host;

    public override bool AnimateMenu => false;
    public override float Dims => Arguments.IsBelow ? 0.25f : Arguments.Gift is null ? 0.7f : 0.5f;
    public override bool IsSpeech => true;
    protected override bool ShowsOneByOne => true;

    /// <summary>Nobody leaves without his gift.</summary>
    public override bool Dismiss()
    {
        GoOn();
        return true;
    }

    protected override Node Build() => m_Host = new SpeakingHost(Arguments, Press, Finish);

    protected override void OnShown() => Hear(PopupEvents.OnPopupClosed, HideWith);

    protected override void OnAppeared()
    {
        // It was left while this waited.
        if (Arguments.Window is { IsOpen: false })
        {
            Hide();
            return;
        }
        Arguments.Begun?.Invoke();
        m_Host?.Begin();
    }

    // Also when it was closed before he could give it.
    protected override void OnHidden() => Arguments.Gift?.Held?.Dispose();

    private void HideWith(BasePopup closed)
    {
        if (closed == Arguments.Window) Hide();
    }

    /// <summary>Who only wants to read on hasn't answered a question.</summary>
    private void Press()
    {
        if (m_Host?.IsSpeaking == true || Arguments.SecondButton is null || Arguments.EndsByPress) GoOn();
    }

    /// <summary>A question is answered by its buttons alone.</summary>
    protected override void ReadOn()
    {
        if (m_Host?.IsSpeaking == true || Arguments.SecondButton is null) GoOn();
    }

    /// <summary>The first time all that Mr Halvestra says is shown, the second time he goes on.</summary>
    private void GoOn()
    {
        if (m_Host?.IsSpeaking == true) m_Host.SayAll();
        else Finish(Arguments.SecondButton);
    }

    private void Finish(TipAnswer? answer)
    {
        var tip = Arguments;
        tip.Gift?.Fly();
        Hide();
        TipEvents.OnTipShown.Raise(tip.Id);
        answer?.Action();
    }
}
