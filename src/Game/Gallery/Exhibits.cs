using Quillfern.Engine.Gallery;
using Quillfern.Engine.Particles;
using Quillfern.Engine.Puppets;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Start;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Gallery;

/// <summary>All exhibits of the gallery, which tests use, too.</summary>
public static class Exhibits
{
    public static IReadOnlyList<Exhibit> All { get; } = Collect();

    private static Exhibit[] Collect()
    {
        GameFeatures.Join();
        return
        [
            .. DrawingExhibits.All,
            .. WidgetExhibits.All,
            .. LoadingExhibits.All,
            .. LoginExhibits.All,
            .. PopupExhibits.All,
            .. UiExhibits.All,
            .. HudExhibits.All,
            .. PlacesExhibits.All,
            .. MenuExhibits.All,
            .. Features.Bring(static feature => feature.Exhibits),
            .. LobbyExhibits.All,
            .. VillageExhibits.All,
            .. TablesExhibits.All,
            .. TableExhibits.All,
            .. TableHudExhibits.All,
            .. PuppetExhibits.All,
            .. ParticleExhibits.All,
        ];
    }
}
