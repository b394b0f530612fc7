using System.Numerics;

namespace Quillfern.GameBase.Ui;

public static class Extensions
{
    /// <summary>
    /// Returns a random point near <paramref name="origin"/>, for scattered things such as chips. Its distance from the origin is between
    /// the two radii. If the origin is far to the side, most points lie to its left and right; if it is far up or down, most lie above and
    /// below it. If the origin is on an axis, the point is on the same axis. If the origin is (0, 0), it is returned unchanged.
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
