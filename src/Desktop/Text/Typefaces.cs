using Quillfern.Engine.Drawing;

namespace Quillfern.Desktop.Text;

/// <summary>The fonts, which the build puts beside the program. Each is read when it is first needed.</summary>
internal static class Typefaces
{
    private static readonly Lazy<Typeface>[] m_Faces =
        [Read("OpenSans-ExtraBold"), Read("OpenSans-Bold"), Read("OpenSans-SemiBold"), Read("OpenSans_SemiCondensed-ExtraBold")];

    public static Typeface Of(FontFace face) => m_Faces[(int)face].Value;

    private static Lazy<Typeface> Read(string name) =>
        new(() => new Typeface(Path.Combine(AppContext.BaseDirectory, "fonts", name + ".ttf")));
}
