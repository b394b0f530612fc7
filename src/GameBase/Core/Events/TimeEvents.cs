using Quillfern.Engine;

namespace Quillfern.Game.Core.Events;

public static class TimeEvents
{
    public static readonly Event OnSecondPassed = new();
}
