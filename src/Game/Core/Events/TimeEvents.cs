namespace Quillfern.Game.Core.Events;

public static class TimeEvents
{
    public static Action? OnSecondPassed;
}
