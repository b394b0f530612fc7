using Quillfern.Engine.Ui;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Levels;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.LuckyDice;

namespace Quillfern.Game.SideGames;

/// <summary>The tent, which contains the small games of other features.</summary>
public sealed class SideGamesFeature : Feature
{
    /// <summary>Whether the tent is in the lobby, too, and not only beside tables.</summary>
    public static bool IsInLobby => DataPairManager.Instance.GetBool(LuckyDiceSettings.SHOWN_IN_LOBBY);

    public override IEnumerable<BaseHUDButton> InLobby => IsInLobby ? Tent(156) : [];
    public override IEnumerable<BaseHUDButton> AtTables => Tent(120);

    public override IEnumerable<Opening> Openings => SideGame.All.Where(static game => game.Value.IsAvailable()).Select(static entry =>
    {
        var game = entry.Value;
        return new Opening(game.Level(), () => PopupManager.Instance.Show(new MinigameUnlock(game.Name, game.Picture, game.Colour))) { Id = entry.Key };
    });

    private static IEnumerable<BaseHUDButton> Tent(float width) =>
        SideGame.All.Count > 0 ? [new SideGamesHUDButton(width) { Place = HudPlace.Tent, Greeting = Text.Key("NEW_TENT"), Scenery = ["dice/table", "tower/night"] }] : [];
}
