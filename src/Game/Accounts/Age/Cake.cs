using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Accounts.Age;

/// <summary>A cake with a candle for every ten years of age. The last candle grows with each year.</summary>
internal sealed class Cake : Node
{
    private const int CANDLES = 6;
    private const float TALLEST = 100;
    private const float FOOT = 52;

    private readonly Node[] m_Candles = new Node[CANDLES];
    private readonly Image[] m_Flames = new Image[CANDLES];

    public Cake()
    {
        for (var i = 0; i < CANDLES; i++)
            Add(new Node
            {
                Position = new Vector2((i - 2.5f) * 57, FOOT),
                Content = { (
                    m_Candles[i] = new Node { Pivot = Anchors.Bottom, Clips = true, Content = { new Image("account/candle", 40) { Anchor = Anchors.Top } } }) },
            });
        Add(new Image("account/cake", 520));
        for (var i = 0; i < CANDLES; i++) Add(m_Flames[i] = new Image("account/flame", 84) { X = (i - 2.5f) * 57 });
        Show(0);
    }

    public void Show(int age)
    {
        for (var i = 0; i < CANDLES; i++)
        {
            var part = Math.Clamp(age / 10f - i, 0, 1);
            var height = TALLEST * (0.3f + 0.7f * part);
            (m_Candles[i].Active, m_Candles[i].Size) = (part > 0, new Vector2(40, height));
            (m_Flames[i].Active, m_Flames[i].Y) = (part == 1, FOOT + height + 22);
        }
    }

    /// <summary>Blows the candles out one by one, from left to right.</summary>
    public void BlowOut()
    {
        for (var i = 0; i < CANDLES; i++) m_Flames[i].TweenAlpha(0, 0.1f, Ease.Linear).Delay(i * 0.05f);
    }
}
