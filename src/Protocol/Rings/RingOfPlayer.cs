using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Rings;

/// <summary>The ring that a player wears, a part of the game data and of profiles.</summary>
public sealed class RingOfPlayer : HttpRecord
{
    /// <summary>The item number of the ring; -1 if the player wears none.</summary>
    public int Item = -1;

    protected override void Fields(JsonKeys keys) => keys.Inside(OwnPlayer.KEY, user => user.Inside("looks", looks => Item = looks.Int("ringId", Item)));
}
