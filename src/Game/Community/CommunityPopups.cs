using Quillfern.Game.Ui;

namespace Quillfern.Game.Community;

/// <summary>The way into a club, and out of all that is open of it.</summary>
internal static class CommunityPopups
{
    /// <summary>The player's club, or the lane with all others.</summary>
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
