using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Profiles;

/// <summary>Opens the profile of the player whose face is pressed, in the lobby or at a table.</summary>
public sealed class ProfileOpener : PlayerManager<ProfileOpener>
{
    protected override void OnCreate() => Hear(HUDEvents.OnFacePressed, Open);

    private static void Open(long player, string gameId)
    {
        if (UserManager.Instance.IsUser(player)) PopupManager.Instance.Show(new OwnProfile());
        else PopupManager.Instance.Show(new PlayerToSee(player, gameId));
    }
}
