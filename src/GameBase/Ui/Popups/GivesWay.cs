using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;

namespace Quillfern.GameBase.Ui;

/// <summary>Fades its node out while a popup fills the screen, so that the node isn't partly visible behind the popup.</summary>
/// <param name="figure">
/// The name of a character who is part of the node. The node also fades while this character appears in a popup, so that the player doesn't
/// see the character twice. Empty for none.
/// </param>
public sealed class GivesWay(string figure = "") : Component, IKeepsState
{
    private const float SECONDS = 0.2f;

    /// <summary>The open popups for which the node has faded out.</summary>
    private readonly List<BasePopup> m_To = [];

    protected override void OnCreate()
    {
        Hear(PopupEvents.OnPopupOpened, Leave);
        Hear(PopupEvents.OnPopupClosed, Return);
    }

    void IKeepsState.Succeed(Node before)
    {
        if (before.GetComponent<GivesWay>() is not { m_To: { Count: > 0 } still }) return;
        m_To.AddRange(still);
        Node.Alpha = 0;
    }

    private void Leave(BasePopup popup)
    {
        if (m_To.Contains(popup)
            || popup.Find<GivesWay>().Contains(this) || !popup.FullScreenPopup && !popup.Find<Mascot>().Any(mascot => mascot.Name == figure)) return;
        m_To.Add(popup);
        if (m_To.Count == 1) FadeTo(0);
    }

    private void Return(BasePopup popup)
    {
        if (m_To.Remove(popup) && m_To.Count == 0) FadeTo(1);
    }

    private void FadeTo(float alpha)
    {
        Tween.Kill((Node, nameof(GivesWay)));
        Node.TweenAlpha(alpha, SECONDS, Ease.Linear).Unscaled().Id((Node, nameof(GivesWay)));
    }
}
