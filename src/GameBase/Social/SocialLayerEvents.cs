using Quillfern.Engine;

namespace Quillfern.GameBase.Social;

public static class SocialLayerEvents
{
    /// <summary>Raised when the state of the connection to the social server has changed, and when the player's session ends.</summary>
    public static readonly Event OnServerStatusChanged = new();
}
