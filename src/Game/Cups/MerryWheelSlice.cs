using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Cups;

internal sealed class MerryWheelSlice : PrizeSlice
{
    private static readonly (Colour, Colour) m_Pale = ("#FFFFFF", "#FFE9BE");

    /// <summary>The colours of the large prizes, the largest first.</summary>
    private static readonly (Colour, Colour)[] m_Strong = [("#FFB46A", "#EE5E2C"), ("#CDA6F2", "#7443AE"), ("#9CCBF7", "#2F6FB8"), ("#8CD8AE", "#23805F")];

    /// <summary>The greatest width of the text on a wheel with four slices. More slices leave less room.</summary>
    private const float TEXT_WIDTH = 400;

    /// <param name="rank">The prize's rank among those that are painted in colours, 0 for the largest. Null for the others.</param>
    /// <param name="slices">The number of slices on the wheel.</param>
    public MerryWheelSlice(long prize, int? rank, int slices) : base(rank is { } place ? m_Strong[Math.Min(place, m_Strong.Length - 1)] : m_Pale)
    {
        Prize = prize;
        Add(new Label(Amounts.ShortFormatNumber(prize, 1_000), rank is null ? TextLook.DarkBold : TextLook.Title, rank is null ? 58 : 69)
        { Y = 270, MaxWidth = TEXT_WIDTH * MathF.Tan(MathF.PI / slices) });
        Add(new Image("icons/chips", 72) { Y = 185 });
    }

    public long Prize { get; }
}
