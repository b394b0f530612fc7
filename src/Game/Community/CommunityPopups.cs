using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Community;

/// <summary>Opens the right popup for the player's club, and closes all popups about clubs.</summary>
internal static class CommunityPopups
{
    public static bool IsAnyOpen => PopupManager.Instance.IsPopupOpen<CommunityPopup>() || PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>()
        || PopupManager.Instance.IsPopupOpen<CommunitySearchCreateEditPopup>();

    /// <summary>
    /// Opens the player's club. For a player without a club, opens the popup in which they can join or found one. Without a connection to the
    /// clubs, they could do neither, so the game says this.
    /// </summary>
    public static void Open()
    {
        if (CommunityManager.Instance.CommunityID > 0) PopupManager.Instance.Show(new CommunityToSee());
        else if (CommunityManager.Instance.CommunityAvailable) PopupManager.Instance.Show<CommunityPopup>();
        else PopupManager.Instance.ShowMessage(Text.Key("UNAVAILABLE"), Text.Key("COMMUNITY_UNAVAILABLE"));
    }

    /// <summary>
    /// Closes all popups about clubs because a week is over, so that its result can appear. Unsaved changes to a club would be lost, so a player
    /// who is making some can go on.
    /// </summary>
    public static void MakeWayForResult()
    {
        if (PopupManager.Instance.TableOnScreen is null && !Stage.Current.Root.Find<CreateEditSection>().Any(static section => section.HasUnsavedChanges))
            HideAll();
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
