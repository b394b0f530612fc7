using Quillfern.Game.Ui;

namespace Quillfern.Game.Community;

/// <summary>Opens the right popup for the player's club, and closes all popups about clubs.</summary>
internal static class CommunityPopups
{
    public static bool IsAnyOpen => PopupManager.Instance.IsPopupOpen<CommunityPopup>() || PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>()
        || PopupManager.Instance.IsPopupOpen<CommunitySearchCreateEditPopup>();

    /// <summary>Opens the player's club. For a player without a club, opens the popup in which they can join or found one.</summary>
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
