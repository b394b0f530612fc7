using Quillfern.Engine.Gallery;
using Quillfern.Game.Items;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Cups;

/// <summary>Tables where players compete for a cup until only one is left.</summary>
public sealed class CupsFeature : Feature
{
    public override void Begin()
    {
        _ = CupTables.Instance;
        ItemAction.Uses[ItemTags.TICKET] = CupTickets.Action;
        TableDestinations.Add(MissionGroupType.SitNGo, static tables => tables[0], static table => CupOffers.ShowExactly(table));
        TableDestinations.Add(MissionGroupType.SpinAndPlay, CupCards.RecommendWheel, static table => CupOffers.ShowExactly(table));
        Destinations.Add("show_current_sitngo_special_tournament", static () => Destinations.To(
            MissionGroupType.SitNGo.Destination,
            [
                .. TournamentManager.Instance.Tournaments
                    .Where(static table => table.Visuals is { TournamentSpecial: true } && TournamentManager.IsOpenNow(table)),
            ]));
    }

    public override IEnumerable<HubCards> BesideCash => [new CupDecks()];
    public override bool HasTicket(Tournament table, long buyIn) => CupTickets.For(table, buyIn) is not null;
    public override IReadOnlyList<Exhibit> Exhibits => CupsExhibits.All;
}
