using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Game.Wheels;

public sealed class SpinningWheelSliceView : PrizeSlice
{
    private const float GROW_SECONDS = 0.8f;

    /// <summary>The greatest width of an amount, and that on a wheel with four slices. Many slices leave less room.</summary>
    private const float AMOUNT_WIDTH = 120, WIDTH_OF_QUARTER = 380;

    private readonly Label m_Amount;
    private readonly long m_Worth;
    private readonly bool m_IsThing;
    private long m_From;

    public SpinningWheelSliceView(SpinningWheelSliceData slice, SpinningWheelItem wheel) : base(PaintOf(slice, wheel.IsConversion, wheel.Theme))
    {
        var isCommon = slice.WinType == SpinningWheelSliceData.NONE;
        var reward = Reward.Preview(slice.Reward);
        (m_Worth, m_IsThing, IsBest) = (reward.Amount, reward.Type.IsThing, slice.WinType == SpinningWheelSliceData.ULTRA);
        var best = IsBest && wheel.IsForTokens ? wheel.Theme?.BestReward : null;
        Add(new Image(SpinningWheelStage.Own(best, reward.Type.Icon)) { Size = new Vector2(isCommon ? 78 : 92), Y = 282 });
        var width = Math.Min(AMOUNT_WIDTH, WIDTH_OF_QUARTER * MathF.Tan(MathF.PI / Math.Max(4, wheel.Config.Slices.Count)));
        Add(m_Amount = new Label("", isCommon && IsOdd(slice) ? TextLook.DarkBold : TextLook.Title, 40) { Y = 212, MaxWidth = width });
        Write(m_Worth);
    }

    /// <summary>Whether the slice has the wheel's top prize.</summary>
    public bool IsBest { get; }

    /// <summary>Lights the slice, since it has won. The top prize has a celebration of its own instead.</summary>
    public override void Win()
    {
        if (!IsBest) base.Win();
    }

    /// <summary>Shows a smaller amount until <see cref="Grow"/>.</summary>
    public void BeginAt(long less)
    {
        m_From = less;
        Write(less);
    }

    public void Grow() => Tween.Count(m_From, m_Worth, GROW_SECONDS, amount => Write(amount == m_Worth ? amount : Roughly(amount)), Ease.OutQuad).Of(m_Amount);

    private static bool IsOdd(SpinningWheelSliceData slice) => slice.Index % 2 == 1;

    /// <param name="isGolden">Whether the slice belongs to a golden wheel, which has the same colours in all themes.</param>
    private static (Colour, Colour) PaintOf(SpinningWheelSliceData slice, bool isGolden, SpinningWheelThemeData? theme) => slice.WinType switch
    {
        SpinningWheelSliceData.ULTRA when !isGolden && Colour.TryParse(theme?.BestSliceColour, out var best) => (Colour.Mix(best, Colour.White, 0.5f), best),
        SpinningWheelSliceData.ULTRA => ("#FFD27A", "#F2662B"),
        SpinningWheelSliceData.MEGA => ("#C9A0F0", "#7A48B0"),
        SpinningWheelSliceData.BIG => ("#9CCBF7", "#3A7CC4"),
        _ when isGolden => IsOdd(slice) ? ("#FFFFFF", "#FFEBAE") : ("#FFE9A0", "#E0A030"),
        _ when Colour.TryParse(IsOdd(slice) ? theme?.SecondSliceColour : theme?.FirstSliceColour, out var own) => (Colour.Mix(own, Colour.White, 0.5f), own),
        _ => IsOdd(slice) ? ("#FFFFFF", "#FFEDC8") : ("#9BE3BC", "#2E9470"),
    };

    /// <summary>Rounds an amount down to two digits. More digits can't be read while the amount grows.</summary>
    private static long Roughly(long amount)
    {
        var step = 1L;
        while (amount / step >= 100) step *= 10;
        return amount - amount % step;
    }

    private void Write(long amount) => m_Amount.Text = m_IsThing ? $"{Amounts.Written(amount)}×" : Amounts.FormatNumber(amount);
}
