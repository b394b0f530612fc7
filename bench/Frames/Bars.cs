namespace Quillfern.Frames;

/// <summary>What a figure may be at most. The program fails when one of them was missed.</summary>
internal static class Bars
{
    public static int Missed { get; private set; }

    /// <summary>The bar to write beside its figure.</summary>
    public static string Hold(double figure, double bar)
    {
        if (figure <= bar) return $"(bar: {bar})";
        Missed++;
        return $"(bar: {bar}, MISSED)";
    }
}
