using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Game.Core.Events;

namespace Quillfern.Game.Ui;

/// <summary>Puts a branch of the screen on its layer, lets it be lifted among popups and back, hides it behind what covers all.</summary>
public sealed class CanvasSortingLayer(Layer layer, bool hidesBehindFullScreenPopups = false) : Component
{
    /// <param name="among">Where it is drawn.</param>
    /// <param name="order">Above others of that layer.</param>
    public void SetSortingLayer(Layer among, int order = 0) => Node.Layer = among with { Height = among.Height + order };

    public void ResetSortingLayer() => SetSortingLayer(layer);

    protected override void OnCreate()
    {
        ResetSortingLayer();
        if (!hidesBehindFullScreenPopups) return;
        PopupEvents.OnPopupOpened += HideBehind;
        PopupEvents.OnAllFullScreenPopupsClosed += Show;
    }

    protected override void OnDestroy()
    {
        PopupEvents.OnPopupOpened -= HideBehind;
        PopupEvents.OnAllFullScreenPopupsClosed -= Show;
    }

    private void HideBehind(BasePopup popup)
    {
        if (popup.FullScreenPopup) Node.Alpha = 0;
    }

    private void Show() => Node.Alpha = 1;
}
