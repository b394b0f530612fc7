using Quillfern.Engine;

namespace Quillfern.Game.Wheels;

public static class WheelEvents
{
    /// <summary>Raised when the wheels have been loaded, and after each attempt to turn one.</summary>
    public static readonly Event OnWheelsChanged = new();
}
