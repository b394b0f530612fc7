using Quillfern.Engine;

namespace Quillfern.Game.Wheels;

public static class WheelEvents
{
    /// <summary>Raised when the wheels have been loaded, or when the player has turned one.</summary>
    public static readonly Event OnWheelsChanged = new();
}
