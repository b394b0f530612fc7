using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;

namespace Quillfern.Game.Promotions.Boards;

/// <summary>A counter with three digits on flaps, as at a railway station.</summary>
internal sealed class FlipCounter : Node
{
    private const int MOST = 999;
    private const float APART = 178, BETWEEN = 0.067f, UNTIL_SEEN = 0.6f;

    private readonly Flap[] m_Flaps = [new() { X = -APART }, new(), new() { X = APART }];
    private readonly int? m_Before;
    private int? m_Shown;

    /// <param name="before">The number that the player last saw on this counter; null if they see it for the first time.</param>
    public FlipCounter(int? before)
    {
        m_Before = before;
        Add(new Image("flip/frame"));
        Add(m_Flaps);
    }

    /// <summary>
    /// Turns the flaps to another number. At first, they turn from the number that the player last saw, or else from the next higher one.
    /// </summary>
    public void Show(int count)
    {
        count = Math.Clamp(count, 0, MOST);
        if (count == m_Shown) return;
        var delay = m_Shown is null ? UNTIL_SEEN : 0;
        if (m_Shown is null)
            for (var place = 0; place < m_Flaps.Length; place++) m_Flaps[place].Set(DigitOf(Math.Min(MOST, m_Before ?? count + 1), place));
        m_Shown = count;
        for (var place = 0; place < m_Flaps.Length; place++) m_Flaps[place].TurnTo(DigitOf(count, place), delay + (m_Flaps.Length - 1 - place) * BETWEEN);
    }

    private static int DigitOf(int count, int place) => place switch { 0 => count / 100, 1 => count / 10 % 10, _ => count % 10 };

    /// <summary>One digit. The upper half with the old digit falls, then the lower half with the new one unfolds.</summary>
    private sealed class Flap : Node
    {
        private const float SECONDS = 0.1f;

        private readonly Half m_Top = new(true), m_Bottom = new(false), m_Falling = new(true), m_Unfolding = new(false);
        private int m_Digit;

        public Flap()
        {
            Add(m_Top, m_Bottom, m_Unfolding, m_Falling);
        }

        public void Set(int digit)
        {
            m_Digit = m_Top.Digit = m_Bottom.Digit = digit;
            m_Falling.Active = m_Unfolding.Active = false;
        }

        public void TurnTo(int digit, float delay)
        {
            if (digit == m_Digit) return;
            Tween.Complete(m_Falling);
            Tween.Complete(m_Unfolding);
            var before = m_Digit;
            m_Digit = digit;
            m_Falling.Digit = m_Bottom.Digit = before;
            (m_Top.Digit, m_Unfolding.Digit) = (digit, digit);
            (m_Falling.Active, m_Falling.Scale) = (true, Vector2.One);
            (m_Unfolding.Active, m_Unfolding.Scale) = (true, new Vector2(1, 0));
            Fold(m_Falling, 0, Ease.InQuad, delay, () =>
            {
                SoundManager.Instance.PlaySound(SoundNames.TICK);
                Fold(m_Unfolding, 1, Ease.OutQuad, 0, () => Set(digit));
            });
        }

        private static void Fold(Node half, float to, Ease ease, float delay, Action done) =>
            Tween.To(half, static half => half.Scale.Y, static (half, height) => half.Scale = new Vector2(1, height), to, SECONDS, ease).Delay(delay)
                .OnComplete(done);
    }

    private sealed class Half : Node
    {
        private readonly Label m_Digit;

        public Half(bool isTop)
        {
            (Size, Pivot, Clips) = (new Vector2(156, 97), isTop ? Anchors.Bottom : Anchors.Top, true);
            Add(new Image(isTop ? "flip/top" : "flip/bottom") { Anchor = isTop ? Anchors.Top : Anchors.Bottom, Pivot = isTop ? Anchors.Top : Anchors.Bottom });
            Add(m_Digit = new Label("", TextLook.Plain, 176) { Anchor = isTop ? Anchors.Bottom : Anchors.Top, Pivot = Anchors.Centre });
        }

        public int Digit { set => m_Digit.Text = value.ToString(CultureInfo.InvariantCulture); }
    }
}
