using Quillfern.Game.Ui;

namespace Quillfern.Game.Community;

/// <summary>Opens the popups of clubs, and closes all of them.</summary>
internal static class CommunityPopups
{
    /// <summary>Opens the player's club. Without one, opens the popup that leads to all clubs.</summary>
    public static void Open()
    {
        if (CommunityManager.Instance.CommunityID > 0) PopupManager.Instance.Show(new CommunityToSee());
        else PopupManager.Instance.Show<CommunityPopup>();
    }

    public static void HideAll()
    {
        var popups = PopupManager.Instance;
        popups.Hide<CommunityPopup>();
        popups.Hide<CommunityProfilePopup>();
        popups.Hide<CommunitySearchCreateEditPopup>();
        popups.Hide<CommunityLocationSelectorPopup>();
    }
}
