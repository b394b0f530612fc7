using Quillfern.Engine;

namespace Quillfern.GameBase.Core.Events;

public static class TimeEvents
{
    public static readonly Event OnSecondPassed = new();
}
