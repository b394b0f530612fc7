using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>Up to four stars that show how good a table's multiplier is, compared with the best multiplier of all tables.</summary>
public sealed class MultiplierStars : Node
{
    private const int MAX_STARS = 4;
    private const float STAR = 32;
    private const float STEP = 33;

    private readonly Image[] m_Stars = new Image[MAX_STARS];

    public MultiplierStars()
    {
        Size = new Vector2(STEP * (MAX_STARS - 1) + STAR, STAR);
        for (var i = 0; i < MAX_STARS; i++) Add(m_Stars[i] = new Image("ui/star_off", STAR) { X = (i - (MAX_STARS - 1) / 2f) * STEP });
    }

    public void Update(double multiplier, double best)
    {
        var lit = CountOf(multiplier, best);
        for (var i = 0; i < MAX_STARS; i++) m_Stars[i].Show(i < lit ? "ui/star_on" : "ui/star_off");
    }

    /// <summary>
    /// Returns how many stars a table gets: one, and one more for each third of the best multiplier that the table reaches. If even the
    /// best multiplier is below 3, every table gets one star. A negative multiplier gets none.
    /// </summary>
    public static int CountOf(double multiplier, double best)
    {
        if (multiplier < 0) return 0;
        var step = (int)best / 3;
        return step < 1 ? 1 : (int)Math.Min(Math.Floor(multiplier / step) + 1, MAX_STARS);
    }
}
