using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>
/// Shows what a tile pays with deluxe dice: chips fly to the purse, the normal amount counts up to the multiplied one, a large win gets its
/// headline, and more chips fly.
/// </summary>
internal sealed class DeluxeWin : Node
{
    private const float IN_SECONDS = 0.5f, COUNT_SECONDS = 0.8f, FLIGHT_SECONDS = 0.8f, OUT_SECONDS = 0.4f;
    private const float RISE = 150;

    /// <summary>The height of the amount above the lower edge, as a share of the canvas. In tall windows, the tiles' factors rise as well.</summary>
    private const float HEIGHT = 0.707f;

    /// <summary>By how much the number is enlarged, for each size of win.</summary>
    private static readonly float[] m_Scales = [1, 1.15f, 1.3f, 1.5f];

    private readonly Reward m_Reward;
    private readonly long m_Before;
    private readonly float m_Pace;
    private readonly WinSize m_Size;
    private readonly Label m_Amount;
    private readonly bool m_IsFirst;
    private readonly BigWinEffect m_Effect;

    /// <param name="reward">The title, if there is one, says what the chips are for.</param>
    /// <param name="before">The amount without the factor.</param>
    /// <param name="pace">The speed of the show; 1 is normal.</param>
    /// <param name="isFirst">Whether this is the first win of its roll. Later wins sound a little higher.</param>
    public DeluxeWin(Reward reward, long before, WinSize size, float pace, bool isFirst)
    {
        (m_Reward, m_Before, m_Size, m_Pace, m_IsFirst) = (reward with { Sound = SoundNames.PAID_ROLL_CHIPS_FLY }, before, size, pace, isFirst);
        Anchor = new Vector2(0.5f, HEIGHT);
        m_Amount = new Label(Amounts.Written(before), TextLook.Hero, 140) { Name = "DeluxeWin", MaxWidth = 1100 };
        Add(m_Effect = new BigWinEffect(WinSize.Normal, m_Scales[(int)size]));
        Add(m_Amount);
        // Narrow enough for the room beside the start's window, which stays lit while the start pays.
        Add(new Label(reward.Title, TextLook.Light, 36)
        {
            Name = "WinReason",
            Y = -54 - 84 * m_Scales[(int)size],
            Size = new Vector2(300, 76),
            Align = Anchors.Centre,
            Wraps = true,
            PrefersOneLine = true,
            LineHeight = 1,
        });
    }

    public IEnumerator Play()
    {
        SoundManager.Instance.PlaySound(SoundNames.PAID_ROLL_CLAPPING, oneShot: true);
        SoundManager.Instance.PlaySound(m_IsFirst ? SoundNames.PAID_ROLL_YOU_WON_1 : SoundNames.PAID_ROLL_YOU_WON_2, oneShot: true);
        Scale = new Vector2(0.2f);
        m_Reward.Fly();
        this.TweenScale(1, IN_SECONDS / m_Pace, Ease.OutBack);
        yield return new Seconds(IN_SECONDS / m_Pace);
        if (m_Reward.Amount > m_Before)
            SoundManager.Instance.PlaySound(m_IsFirst ? SoundNames.PAID_ROLL_COUNT_UP_1 : SoundNames.PAID_ROLL_COUNT_UP_2, oneShot: true);
        m_Amount.TweenScale(m_Scales[(int)m_Size], COUNT_SECONDS / m_Pace, Ease.OutBack);
        m_Amount.CurrencyCountTo(m_Before, m_Reward.Amount, COUNT_SECONDS / m_Pace);
        yield return new Seconds(COUNT_SECONDS / m_Pace);
        if (m_Size > WinSize.Normal)
        {
            m_Effect.Destroy();
            Insert(0, new BigWinEffect(m_Size, m_Scales[(int)m_Size]));
        }
        // The counter has already received the whole amount. These chips follow for the tile's factor.
        (m_Reward with { Held = null }).Fly();
        yield return new Seconds((FLIGHT_SECONDS + 0.5f * (int)m_Size) / m_Pace);
        this.TweenY(Y + RISE, OUT_SECONDS / m_Pace, Ease.InExpo);
        this.TweenAlpha(0, OUT_SECONDS / m_Pace, Ease.Linear);
        yield return new Seconds(OUT_SECONDS / m_Pace);
        Destroy();
    }
}
