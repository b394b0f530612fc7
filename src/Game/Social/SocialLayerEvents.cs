using Quillfern.Engine;

namespace Quillfern.Game.Social;

public static class SocialLayerEvents
{
    /// <summary>Raised when the connection to the social server has been established or lost, or is being restored.</summary>
    public static readonly Event OnServerStatusChanged = new();
}
