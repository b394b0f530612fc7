using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>Finds the tables at which a mission advances.</summary>
internal static class PlayableLocations
{
    extension(Mission mission)
    {
        /// <summary>Whether the mission advances at this table.</summary>
        public bool CountsAt(Tournament table) => mission.TemplateIds.Count > 0
            ? mission.TemplateIds.Contains(table.Template.WorldTemplateId)
            : ManiaMissions.Instance.SaloonsOf(mission.Keyword).Any(saloon => Tournament.Convert(saloon) == table.Type);

        /// <summary>The open tables at which the mission advances. Empty if it isn't about tables.</summary>
        public IReadOnlyList<Tournament> Tables => mission.Find(static table => table is { IsActive: true, IsAnnouncing: false });

        /// <summary>The tables at which the mission will advance when they open.</summary>
        public IReadOnlyList<Tournament> AnnouncedTables => mission.Find(static table => table.IsAnnouncing);

        private IReadOnlyList<Tournament> Find(Func<Tournament, bool> isWanted)
        {
            var all = TournamentManager.Instance.Tournaments;
            Tournament[] found = [.. all.Select(static table => table.Type).Distinct().SelectMany(TournamentManager.Instance.GetTournamentsByType).Where(IsFound)];
            // While an event's table takes a table's place in the lobby, the player can still sit down there.
            return found.Length > 0 || mission.TemplateIds.Count == 0 ? found : [.. all.Where(table => IsReplaced(table) && IsFound(table))];

            bool IsFound(Tournament table) => isWanted(table) && mission.CountsAt(table);
        }

        private static bool IsReplaced(Tournament table) => !table.Template.IsGameEvent && TournamentManager.Instance.GetGameEventTournament(table) != table;
    }
}
