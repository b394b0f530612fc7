using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hints;

/// <summary>Shows Mr Halvestra, who says something. Further tips wait until he has finished.</summary>
public sealed class TipPopup : BasePopup<TipObject>
{
    /// <summary>Seconds after the tip has appeared in which presses are ignored, since they were meant for something else.</summary>
    private const float DEAF_SECONDS = 0.2f;

    private SpeakingHost? m_Host;
    private Seconds m_Deaf = new(DEAF_SECONDS);

    /// <summary>The gift that the player has taken. It reaches its counter only after the popup has closed.</summary>
    private Reward? m_Taken;

    /// <summary>What Mr Halvestra is talking about.</summary>
    public TipId Tip => Arguments.Id;

    public override PopupKind Kind => PopupKind.Scene;
    public override float Dims => Arguments.ShowsSomething ? 0.25f : Arguments.Gift is null ? 0.7f : 0.5f;
    public override bool PausesAfter => true;
    protected override bool ShowsOneByOne => true;

    /// <summary>Escape continues the text, too. When it has ended, Escape gives the second answer, which changes nothing.</summary>
    public override bool Dismiss()
    {
        if (Active && m_Deaf.IsOver()) GoOn();
        return true;
    }

    protected override Node Build() => m_Host = new SpeakingHost(Arguments, Press, Finish);

    protected override void OnShown() => Hear(PopupEvents.OnPopupClosed, HideWith);

    protected override void OnAppeared()
    {
        m_Deaf = new(DEAF_SECONDS);
        Arguments.Begun?.Invoke();
        m_Host?.Begin();
    }

    // If the popup closes before the player has taken the gift, the counter must show the gift now.
    protected override void OnHidden()
    {
        if (Arguments.Gift != m_Taken) Arguments.Gift?.Held?.Dispose();
    }

    private void HideWith(BasePopup closed)
    {
        if (closed == Arguments.Window) Hide();
    }

    /// <summary>
    /// Handles a press beside the answers. It can continue the text, but never answers a question. If it is on the button that the tip names, it
    /// reaches that button.
    /// </summary>
    private void Press(Vector2 at)
    {
        if (!m_Deaf.IsOver()) return;
        if (Arguments.Button is { } name && Stage.Current.Root.Find<Pressable>().FirstOrDefault(button =>
            button.Name == name && button is { IsActiveInTree: true, IsReady: true } && button.Covers(button.ToLocal(at))) is { } named)
        {
            Finish(null);
            named.Press();
        }
        else if ((m_Host?.IsSpeaking == true || Arguments.FirstButton is null || Arguments.EndsByPress)) GoOn();
    }

    /// <summary>Handles Enter and Space. They can continue the text, but never choose between two answers.</summary>
    protected override void ReadOn()
    {
        if (m_Host?.IsSpeaking == true || Arguments.SecondButton is null) GoOn();
    }

    /// <summary>Shows the rest of the text if Mr Halvestra is still speaking. Otherwise ends the tip.</summary>
    private void GoOn()
    {
        if (m_Host?.IsSpeaking == true) m_Host.SayAll();
        else Finish(Arguments.SecondButton ?? Arguments.FirstButton);
    }

    private void Finish(TipAnswer? answer)
    {
        var tip = Arguments;
        m_Taken = tip.Gift;
        Hide();
        tip.Gift?.Fly();
        TipEvents.OnTipShown.Raise(tip.Id);
        answer?.Action();
    }
}
