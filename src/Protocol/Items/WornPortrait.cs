using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Items;

/// <summary>The part of the game data or of a profile with the portrait that the player wears.</summary>
public sealed class WornPortrait : HttpRecord
{
    public string Address = "";

    /// <summary>The item that is the portrait; -1 for none.</summary>
    public int Item = -1;

    protected override void Fields(JsonKeys keys) => keys.Inside(OwnPlayer.KEY, user =>
    {
        Address = user.Text("avatar", Address);
        user.Inside("looks", looks => Item = looks.Int("avatarId", Item));
        Address = Portraits.AddressOf(Address, Item);
    });
}
