using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Storage;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>A popup that shows a place of the village from inside.</summary>
public interface IInsidePlace
{
    HudPlace Inside { get; }
}

/// <summary>
/// Remembers which places of the village the player has visited, by a button in the lobby or at a table, or in another way, such as the news.
/// </summary>
public sealed class VisitedPlaces : Singleton<VisitedPlaces>
{
    public static bool Contains(HudPlace place) => SaveAndLoadProxy.Instance.LoadBool(KeyOf(place));

    protected override void OnCreate()
    {
        Hear(Pressable.AnyPressed, static pressed =>
        {
            if (pressed is BaseHUDButton button) Add(button.Place);
        });
        Hear(PopupEvents.OnPopupOpened, static popup =>
        {
            if (popup is IInsidePlace { Inside: var place }) Add(place);
        });
    }

    private static string KeyOf(HudPlace place) => $"visited{place}";
    private static void Add(HudPlace place) => SaveAndLoadProxy.Instance.SaveBool(KeyOf(place), true);
}
