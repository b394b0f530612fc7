using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;

namespace Quillfern.GameBase.Ui;

/// <summary>The size of a win, compared with the highest possible win.</summary>
public enum WinSize
{
    Normal,
    Big,
    Mega,
    Ultra,
}

/// <summary>Rays and a headline behind a win. The caller adds the amount.</summary>
public sealed class BigWinEffect : Node
{
    private const float SECONDS_AROUND = 16;
    private const int BIG = 10, MEGA = 30, ULTRA = 60;

    private static readonly (string Headline, string Sound)[] m_Looks =
        [("YOU_WON", ""), ("BIG_WIN", SoundNames.BIG_WIN), ("MEGA_WIN", SoundNames.MEGA_WIN), ("ULTRA_WIN", SoundNames.ULTRA_WIN)];

    private readonly WinSize m_Size;
    private readonly Label m_Headline;

    /// <param name="grown">The final scale of the amount, which determines how high the headline is above it.</param>
    public BigWinEffect(WinSize size, float grown)
    {
        m_Size = size;
        m_Headline = new Label(Text.Key(m_Looks[(int)size].Headline), TextLook.Title, size == WinSize.Normal ? 62 : 84)
        { Name = "WinHeadline", Y = 50 + 84 * grown, MaxWidth = 780 };
        Add(new TurningRays(1500, size == WinSize.Normal ? 0 : SECONDS_AROUND) { Alpha = 0.55f, Tint = "#FFE9A8" });
        if (size > WinSize.Normal) Add(Celebration.Burst(new Vector2(900, 300)));
        Add(m_Headline);
    }

    /// <summary>Compares a win with the highest possible win.</summary>
    /// <param name="most">The jackpot, or another amount that counts as the highest win. If 0, any win counts as the largest.</param>
    public static WinSize SizeOf(long win, long most) => (most > 0 ? 100.0 * win / most : win > 0 ? ULTRA : 0) switch
    {
        >= ULTRA => WinSize.Ultra,
        >= MEGA => WinSize.Mega,
        >= BIG => WinSize.Big,
        _ => WinSize.Normal,
    };

    protected override void OnStart()
    {
        if (m_Size == WinSize.Normal) return;
        SoundManager.Instance.PlaySound(m_Looks[(int)m_Size].Sound, oneShot: true);
        m_Headline.Scale = new Vector2(0.4f);
        m_Headline.TweenScale(1, 0.5f, Ease.OutBack);
    }
}
