using System.Numerics;

namespace Quillfern.Game.Ui;

public static class Extensions
{
    /// <summary>
    /// A place near another, to scatter things that lie about. It is moved in the direction of the origin, bent by chance: what lies on
    /// an axis stays on it, and the middle of all stays as it is.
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
