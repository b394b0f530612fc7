namespace Quillfern.Frames;

/// <summary>Limits for measured figures. The program fails if one of them was exceeded.</summary>
internal static class Bars
{
    public static int Missed { get; private set; }

    /// <summary>Checks a figure, and returns its limit as text to print beside it.</summary>
    public static string Hold(double figure, double bar)
    {
        if (figure <= bar) return $"(bar: {bar})";
        Missed++;
        return $"(bar: {bar}, MISSED)";
    }
}
