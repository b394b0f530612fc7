using Quillfern.Engine.Drawing;

namespace Quillfern.Game.LuckyDice;

/// <summary>The six signs of the village, in the order of their fields on the table.</summary>
internal static class DiceSigns
{
    private static readonly (string Name, Colour Colour)[] m_All =
        [("leaf", "#8FE0A0"), ("house", "#FF9C82"), ("feather", "#9CCBF7"), ("lantern", "#FFC25E"), ("acorn", "#E8B078"), ("moon", "#D3B5FF")];

    public static int Count => m_All.Length;
    public static string PictureOf(int sign) => $"signs/{m_All[sign % Count].Name}";
    public static Colour ColourOf(int sign) => m_All[sign % Count].Colour;
}
