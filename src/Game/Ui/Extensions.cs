using System.Numerics;

namespace Quillfern.Game.Ui;

public static class Extensions
{
    /// <summary>
    /// Returns a random point near the origin, for things that lie about, such as chips. The point is moved roughly along the line from the
    /// centre (0, 0) to the origin: a point on an axis stays on it, and the centre itself isn't moved.
    /// </summary>
    public static Vector2 RandomPointInAnnulus(this Random random, Vector2 origin, float minRadius, float maxRadius)
    {
        var (sine, cosine) = MathF.SinCos(random.NextSingle() * MathF.Tau);
        var direction = origin * new Vector2(cosine, sine) * MathF.Sqrt(random.NextSingle());
        var length = direction.Length();
        if (length <= 0.00001f) return origin;
        return origin + direction / length * (minRadius + random.NextSingle() * (maxRadius - minRadius));
    }
}
