namespace Quillfern.Server.Core;

/// <summary>Lengths of time in seconds.</summary>
public static class SecondsIn
{
    public const int HOUR = 60 * 60, DAY = 24 * HOUR, WEEK = 7 * DAY;
}
