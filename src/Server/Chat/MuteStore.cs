/*
 * Keeps mutes as one-way rows of player and muted player, which PrivateTalk and VillageLetters
 * check before a line goes from the muted one to the other.
 */
using Quillfern.Protocol.Chat;
using Quillfern.Server.Social;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Chat;

/// <summary>Stores which players have muted whom.</summary>
public sealed class MuteStore(Database database, People people)
{
    public static string Storage => "CREATE TABLE mute (player INTEGER NOT NULL, muted INTEGER NOT NULL, PRIMARY KEY (player, muted)) STRICT, WITHOUT ROWID";

    public bool HasMuted(int player, int other) => database.Number($"SELECT 1 FROM mute WHERE player = {player} AND muted = {other}") > 0;

    public void Mute(int player, int other)
    {
        // Muting oneself or an unknown player does nothing; a repeated mute meets the primary key
        // and is ignored.
        if (player == other || people.Find(other) is null) return;
        database.Execute($"INSERT OR IGNORE INTO mute VALUES ({player}, {other})");
    }

    public void Unmute(int player, int other) => database.Execute($"DELETE FROM mute WHERE player = {player} AND muted = {other}");

    /// <summary>
    /// Muted players who can't be found come back as null and are dropped by OfType, though their
    /// rows stay.
    /// </summary>
    public IReadOnlyList<MutedPlayer> Of(int player) =>
    [
        .. database.Query($"SELECT muted FROM mute WHERE player = {player}", static row => row.GetInt32(0)).Select(people.Find).OfType<Person>()
            .Select(static person => new MutedPlayer { UserId = person.Id, Nickname = person.Name, AvatarId = person.Avatar, AvatarUrl = person.Picture }),
    ];
}
