using Quillfern.Engine.Gallery;
using Quillfern.Engine.Particles;
using Quillfern.Engine.Puppets;
using Quillfern.Engine.Ui;
using Quillfern.Game.Hud;
using Quillfern.Game.Hud.Menu;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Lobby.Hub;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Start;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Gallery;

/// <summary>All exhibits of the gallery, which tests use, too.</summary>
public static class Exhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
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
