using Quillfern.Engine;

namespace Quillfern.Game.Social;

public static class SocialLayerEvents
{
    /// <summary>The line has come, gone, or is on its way.</summary>
    public static readonly Event OnServerStatusChanged = new();
}
