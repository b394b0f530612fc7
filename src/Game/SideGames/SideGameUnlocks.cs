using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Ui;

namespace Quillfern.Game.SideGames;

/// <summary>Shows a small game that has just been opened by a level, when the player is back in the lobby.</summary>
public sealed class SideGameUnlocks : PlayerManager<SideGameUnlocks>
{
    protected override void OnCreate() => Hear(UserEvents.OnLevelChanged, Announce);

    private static void Announce(int level, int before)
    {
        foreach (var game in SideGame.All.Values.Where(game => game.IsAvailable() && game.Level() > before && game.Level() <= level))
            PopupManager.Instance.EnqueuePopup(Reward.Unlocked(game.Picture, game.Name));
    }
}
