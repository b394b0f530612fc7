using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Game.Core.Events;

namespace Quillfern.Game.Ui;

/// <summary>Fades its node while a popup fills the screen, from behind which it would look out.</summary>
public sealed class GivesWay : Component
{
    private const float SECONDS = 0.2f;

    private bool m_IsAway;

    protected override void OnCreate()
    {
        PopupEvents.OnPopupOpened += Leave;
        PopupEvents.OnAllFullScreenPopupsClosed += Return;
    }

    protected override void OnDestroy()
    {
        PopupEvents.OnPopupOpened -= Leave;
        PopupEvents.OnAllFullScreenPopupsClosed -= Return;
    }

    private void Leave(BasePopup popup)
    {
        if (popup.FullScreenPopup) Go(away: true);
    }

    private void Return() => Go(away: false);

    private void Go(bool away)
    {
        if (away == m_IsAway) return;
        m_IsAway = away;
        Tween.Kill((Node, nameof(GivesWay)));
        Node.TweenAlpha(away ? 0 : 1, SECONDS, Ease.Linear).Unscaled().Id((Node, nameof(GivesWay)));
    }
}
