using Quillfern.Engine;

namespace Quillfern.Game.Wheels;

public static class WheelEvents
{
    /// <summary>The wheels have come, or one has been turned.</summary>
    public static readonly Event OnWheelsChanged = new();
}
