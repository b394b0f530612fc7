using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>Where something can be done for a mission.</summary>
internal static class PlayableLocations
{
    extension(Mission mission)
    {
        /// <summary>Whether the mission advances at a table.</summary>
        public bool CountsAt(Tournament table) => mission.TemplateIds.Count > 0
            ? mission.TemplateIds.Contains(table.Template.WorldTemplateId)
            : ManiaMissions.Instance.SaloonsOf(mission.Keyword).Any(saloon => Tournament.Convert(saloon) == table.Type);

        /// <summary>The tables at which it advances and that are there now. None when it isn't about tables.</summary>
        public IReadOnlyList<Tournament> Tables =>
        [
            .. TournamentManager.Instance.Tournaments.Select(static table => table.Type).Distinct().SelectMany(TournamentManager.Instance.GetTournamentsByType)
                .Where(table => table is { IsActive: true, IsAnnouncing: false } && mission.CountsAt(table)),
        ];
    }
}
