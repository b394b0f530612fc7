using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Boardwalk.Rolls;

/// <summary>Shows dice that fly in from below, turn, bounce and stop with the numbers that the server has rolled.</summary>
internal sealed class DiceThrow : Node
{
    public const float SECONDS = 1.2f;

    private const float SIZE = 210;
    private const float TURNS = 3;
    private const float SECONDS_BETWEEN = 0.08f;

    private const float MOST_ASIDE = 396;

    private static readonly Vector2[] m_Places = [new(-356, 66), new(352, 40)];

    /// <summary>The end of each leap as a share of the duration, and its height.</summary>
    private static readonly (float End, float Height)[] m_Leaps = [(0.5f, 300), (0.8f, 120), (1, 34)];

    /// <param name="width">The width of the street that is visible.</param>
    public DiceThrow(IReadOnlyList<int> eyes, string kind, float width)
    {
        var aside = Math.Min(1, (width - SIZE) / 2 / MOST_ASIDE);
        for (var i = 0; i < eyes.Count; i++)
        {
            var rest = m_Places[i % m_Places.Length] + new Vector2(Random.Shared.Next(-40, 40), Random.Shared.Next(-30, 30));
            rest.X *= aside;
            var lying = Die.Lying(eyes[i], Random.Shared.Next(20, 70));
            var axis = Vector3.Normalize(new Vector3(1, 0.4f * Random.Shared.NextSingle(), i == 0 ? -0.6f : 0.6f));
            var shadow = new Image("fx/glow", 330) { Scale = new Vector2(1, 0.42f), Tint = "#0B1526", Alpha = 0 };
            var die = new Die(kind, SIZE);
            Add(shadow);
            Add(die);
            Tween.Between(0f, 1f, SECONDS - SECONDS_BETWEEN, Move, Ease.Linear).Delay(i * SECONDS_BETWEEN).Of(die);
            Move(0);

            void Move(float part)
            {
                var ground = Vector2.Lerp(rest with { X = rest.X * 0.5f, Y = -760 }, rest, Ease.OutQuad.At(part));
                die.Position = ground + new Vector2(0, HeightAt(part));
                shadow.Position = ground + new Vector2(16, -64);
                shadow.Alpha = 0.9f / (1 + HeightAt(part) / 90);
                die.Turn = Quaternion.CreateFromAxisAngle(axis, MathF.Tau * TURNS * (1 - Ease.OutQuad.At(part))) * lying;
            }
        }
    }

    private static float HeightAt(float part)
    {
        var start = 0f;
        foreach (var (end, height) in m_Leaps)
        {
            if (part <= end) return height * 4 * ((part - start) / (end - start)) * (1 - (part - start) / (end - start));
            start = end;
        }
        return 0;
    }
}
